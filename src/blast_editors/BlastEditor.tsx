import type { ReactNode } from 'react'
import { useMediaLibrary } from '@/app/calls/content'
import { usePickClient } from '@/app/calls/usePickClient'
import { Editor } from '@/app/frames/Editor'
import { useValue } from '@/app/frames/form'
import { perform } from '@/app/frames/perform'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { BLAST_FAMILIES } from '@/blasts/families'
import { blastsChanged } from '@/blasts/queries'
import { acceptsFiles } from '@/conversations/composer/attachments'
import { createNewCampaignTemplate, updateCampaignTemplate } from '@/services/blastTemplates'
import type { BlastForm } from './blastForm'
import { templateRequest } from './requests'
import type { EditorProps } from './useBlastEditor'

type Props = EditorProps & {
  /** "Next", once the checks have passed */
  onPreview: (values: BlastForm) => Promise<unknown>
  /** In place of "Back" and of "Save as a Template", as long as it is a blast that is edited */
  left?: ReactNode
  keepButton?: ReactNode
  children: ReactNode
}

/** The frame of the three editors. It leads to the preview of a blast, or saves a template. */
export function BlastEditor({ editor, onPreview, left, keepButton, children }: Props) {
  const { family, forWhat, form, checks, clientIds, owner } = editor
  const { backToFirst } = useGo()
  const { pickClient, clientSheet } = usePickClient()
  // It tells the sizes of the files.
  useMediaLibrary(clientIds)
  const isTemplate = useValue(form, (values) => values.isTemplate)
  const isUpdate = forWhat === 'EDIT_TEMPLATE'

  async function saveTemplate(values: BlastForm, clientId?: string) {
    const { query, body } = templateRequest(family, values, { ...editor.setting(), clientId })
    const isSaved = await perform({
      send: () => (isUpdate ? updateCampaignTemplate : createNewCampaignTemplate)(query, body),
      changed: () => blastsChanged(family),
      done: isUpdate ? strings.TamplateUpdateSuccessfully : strings.TamplateCreatedSuccessfully,
    })
    if (isSaved) backToFirst()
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
      // A blast that becomes a template is shown from its top again, where the permission is asked for.
      key={String(isTemplate)}
      form={form}
      checks={checks}
      mode={{ title: strings.Compose, ...(isTemplate && asTemplate), next }}
      left={isTemplate ? undefined : left}
    >
      {children}
      {!isTemplate &&
        (keepButton ?? (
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
