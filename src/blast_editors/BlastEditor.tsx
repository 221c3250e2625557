import type { ReactNode } from 'react'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { Text } from '@/app/widgets/Text'
import { BLAST_FAMILIES } from '@/blasts/families'
import { blastsChanged } from '@/blasts/queries'
import { useMediaLibrary } from '@/calls/content'
import { usePickClient } from '@/calls/usePickClient'
import { acceptsFiles } from '@/composer/attachments'
import { Editor } from '@/frames/Editor'
import { useValue } from '@/frames/form'
import { perform } from '@/frames/perform'
import { createNewCampaignTemplate, updateCampaignTemplate } from '@/services/blastTemplates'
import type { BlastForm } from './blastForm'
import { lostLists } from './checks'
import { templateRequest } from './requests'
import type { EditorProps } from './useBlastEditor'

type Props = EditorProps & {
  /** Called by "Next" after the form has passed its checks, but not for templates */
  onPreview: (values: BlastForm) => Promise<unknown>
  /** Replaces the back button. Not shown for templates. */
  left?: ReactNode
  /** Replaces "Save as a Template". Not shown for templates. */
  saveButton?: ReactNode
  children: ReactNode
}

/** The screen that the three blast editors share. "Next" previews a blast; a template is saved right away. */
export function BlastEditor({ editor, onPreview, left, saveButton, children }: Props) {
  const { family, forWhat, form, checks, clientIds, owner, timeZones } = editor
  const { leave } = useGo()
  const { pickClient, clientSheet } = usePickClient()
  // Loads the library into the cache, where `acceptsFiles` looks up the sizes of the files.
  useMediaLibrary(clientIds)
  const isTemplate = useValue(form, (values) => values.isTemplate)
  const isUpdate = forWhat === 'EDIT_TEMPLATE'
  // A blast has this warning in its preview.
  const warning = useValue(form, (values) => (values.isTemplate ? lostLists(values, editor.setting()) : undefined))

  async function saveTemplate(values: BlastForm, clientId?: string) {
    const { query, body } = templateRequest(family, values, { ...editor.setting(), clientId })
    const isSaved = await perform({
      send: () => (isUpdate ? updateCampaignTemplate : createNewCampaignTemplate)(query, body),
      changed: () => blastsChanged(family),
      done: isUpdate ? strings.TamplateUpdateSuccessfully : strings.TamplateCreatedSuccessfully,
    })
    if (isSaved) leave()
  }

  function next(values: BlastForm) {
    if (!acceptsFiles(values.mediaIds)) return
    if (!isTemplate) return onPreview(values)
    return isUpdate
      ? saveTemplate(values)
      : pickClient((clientId) => saveTemplate(values, clientId), { clientId: owner })
  }

  const asTemplate = { title: BLAST_FAMILIES[family].templateTitle, button: isUpdate ? strings.Update : strings.Save }
  return (
    <Editor
      // Remounts the form when a blast becomes a template: it scrolls back to the top, where the permission is chosen.
      key={String(isTemplate)}
      form={form}
      checks={checks}
      // A new schedule waits for its time zone, which comes from the server's list.
      canSave={({ isSchedule, timeZone }) => !isSchedule || timeZone !== '' || !timeZones.isFetching}
      mode={{ title: strings.Compose, ...(isTemplate && asTemplate), next }}
      left={isTemplate ? undefined : left}
    >
      {warning && <Text as="name">{warning}</Text>}
      {children}
      {!isTemplate &&
        (saveButton ?? (
          <BottomFlatButton
            kind="second"
            title={strings.SaveAsATemplate}
            onPress={() => form.set({ isTemplate: true })}
          />
        ))}
      {clientSheet}
    </Editor>
  )
}
