import { useState } from 'react'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { isOn, isSameId } from '@/app/values'
import { choicesOf, officeChoices, withFirst, type QueryState, type Choice } from '@/app/widgets/choices'
import { ColorField } from '@/app/widgets/ColorModal'
import { SheetField } from '@/app/widgets/DropDown'
import { CancelButton } from '@/app/widgets/Frame'
import { useKeywords } from '@/calls/accountLists'
import { useOfficeDetails } from '@/calls/lists'
import { useHasSeveralClients, usePickClient } from '@/calls/usePickClient'
import { deviceFiles } from '@/composer/attachments'
import { MessageField } from '@/composer/MessageField'
import { saveWithFiles } from '@/content/saveWithFiles'
import { Editor, type Mode } from '@/frames/Editor'
import { check, required, useField, useForm, useValue, type Check, type Form } from '@/frames/form'
import { CheckField, ChoiceField, Field, InputField } from '@/frames/FormFields'
import type { Id } from '@/services/records'
import type { ServiceResult } from '@/services/send'
import { addNewTag, updateTag, type TagSaveBody } from '@/services/tags'
import { tagsChanged } from './queries'
import { toBody, toForm, type TagForm } from './tagForm'

type FormProps = { form: Form<TagForm> }

/** Adds, shows, edits and duplicates a tag, with the confirmation text for customers who get the tag. */
export function AddTag() {
  const { forWhat, tagData } = useParams<'AddTag'>()
  const { open } = useGo()
  const { user } = useStore('user')
  const form = useForm(() => ({ ...toForm(tagData), hasConsent: forWhat === 'COPY_TAG' }))
  const isViewing = forWhat === 'VIEW_TAG'
  const hasSeveralClients = useHasSeveralClients()
  const asksForClient = hasSeveralClients && (forWhat === 'ADD_TAG' || forWhat === 'COPY_TAG')
  const owner = useValue(form, ({ clientId }) => clientId) || tagData?.clientId

  const checks: Check<TagForm>[] = [
    required('tag', strings.PleaseEnterTagName),
    check('clientId', strings.PleaseSelectClient, ({ clientId }) => !asksForClient || clientId !== ''),
  ]

  /** Uploads the confirmation's files only if the confirmation is switched on. */
  const saveBy = (send: (body: TagSaveBody, values: TagForm) => Promise<ServiceResult>) => (values: TagForm) =>
    values.sendsText ? saveWithFiles(form, (ids) => send(toBody(values, ids), values)) : send(toBody(values), values)

  function modeOf(): Mode<TagForm> {
    if (forWhat === 'VIEW_TAG') {
      // Only partners can change a tag that was published to all clients of a partner.
      const mayEdit = !isOn(tagData.published) || isOn(user.isPartner)
      const edit = mayEdit ? () => open('AddTag', { forWhat: 'EDIT_TAG', tagData }) : undefined
      return { title: strings.Tag, edit }
    }
    if (forWhat === 'EDIT_TAG') {
      const save = saveBy((body) => updateTag(tagData, body))
      return {
        title: `${strings.Edit} ${strings.Tag}`,
        button: strings.Update,
        question: strings.AreYouSureWantToUpdate,
        save,
      }
    }
    const save = saveBy((body, { clientId }) => addNewTag(body, clientId ? { clientId } : {}))
    return {
      title: strings.NewTag,
      button: tagData ? strings.Duplicate : strings.Save,
      question: strings.AreYouSureWantToSave,
      save,
    }
  }

  return (
    <Editor
      form={form}
      mode={modeOf()}
      checks={checks}
      canSave={({ hasConsent }) => isViewing || hasConsent}
      onSaved={tagsChanged}
      left={<CancelButton />}
    >
      <InputField form={form} name="tag" label={strings.TagName} />
      <InputField form={form} name="signUpKeyword" label={strings.SignupKeyword} autoCorrect={false} />
      <Keyword form={form} />
      <Color form={form} />
      {asksForClient && <Client form={form} owner={owner} />}
      {!isViewing && (
        <Field form={form} name="sendsText" label={strings.SendConfimationText}>
          <CheckField form={form} name="sendsText" label={strings.Yes} />
        </Field>
      )}
      <Confirmation
        form={form}
        title={isViewing ? strings.SendConfimationText : undefined}
        clientIds={hasSeveralClients && owner ? String(owner) : undefined}
      />
      {!isViewing && <CheckField form={form} name="hasConsent" label={strings.ICertifyThat} />}
    </Editor>
  )
}

/** Adds a first row that clears the selection. */
const withNone = (title: string, list: QueryState<Choice[]>) => withFirst({ id: '', title }, list)

function Keyword({ form }: FormProps) {
  const keywords = useKeywords()
  const hasKeyword = useValue(form, ({ shortCodeKeyword }) => shortCodeKeyword !== '')
  // Decided once, when the screen opens, so that the fields below don't move when the list arrives.
  const [hasNone] = useState(keywords.data?.length === 0)
  if (!hasKeyword && hasNone) return null

  const choices = choicesOf(keywords, ({ keyword }) => ({ id: keyword ?? '', title: keyword }))
  return (
    <ChoiceField
      form={form}
      name="shortCodeKeyword"
      label={strings.ShortCodeKeywords}
      placeholder={strings.SelectShortCodeKeywords}
      choices={withNone(strings.SelectShortCodeKeywords, choices)}
    />
  )
}

const Color = ({ form }: FormProps) => <ColorField title={strings.TagColor} {...useField(form, 'colorCode')} />

function Client({ form, owner }: FormProps & { owner?: Id | null }) {
  const { clients } = useStore('clients')
  const { value, isRefused } = useField(form, 'clientId')
  const { pickClient, clientSheet } = usePickClient()
  const chosen = clients.find(({ clientId }) => isSameId(clientId, value))

  function choose(clientId = '') {
    if (isSameId(clientId, owner)) return form.set({ clientId })
    // An office can only send the texts of its own client, so choosing another client clears the office.
    form.set({ clientId, sendFrom: '' })
    // The same goes for the keyword and the library files of the client before, if there was one.
    if (owner) form.set({ shortCodeKeyword: '', media: deviceFiles(form.get().media) })
  }

  return (
    <Field form={form} name="clientId" label={strings.SelectClient}>
      <SheetField
        label={strings.SelectClient}
        header={chosen ? chosen.clientName || value : strings.SelectClient}
        isHint={!chosen}
        isRefused={isRefused}
        onPress={() => pickClient(choose)}
      />
      {clientSheet}
    </Field>
  )
}

function Confirmation({ form, title, clientIds }: FormProps & { title?: string; clientIds?: string }) {
  const offices = useOfficeDetails({ clientIds })
  if (!useValue(form, ({ sendsText }) => sendsText)) return null

  const choices = officeChoices(offices)
  return (
    <>
      <MessageField
        form={form}
        kind="tag"
        text="confirmationText"
        media="media"
        title={title}
        label={strings.ConfirmationText}
      />
      <ChoiceField
        form={form}
        name="sendFrom"
        label="Send From"
        placeholder={strings.SelectOffice}
        choices={withNone(strings.SelectOffice, choices)}
      />
    </>
  )
}
