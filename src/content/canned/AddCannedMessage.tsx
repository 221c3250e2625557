import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { splitIds } from '@/app/values'
import { cannedMessagesChanged } from '@/calls/content'
import type { Media } from '@/composer/attachments'
import { MessageField } from '@/composer/MessageField'
import { saveWithFiles } from '@/content/saveWithFiles'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useForm, type Check } from '@/frames/form'
import { ChoiceField, InputField } from '@/frames/FormFields'
import {
  addCannedMessage,
  updateCannedMessage,
  type CannedMessageRecord,
  type CannedMessageSaveBody,
} from '@/services/cannedMessages'

type Values = { message: string; media: Media[]; name: string; permission: string }

const permissions = [
  { id: '', title: strings.SelectPermissions },
  { id: 'Private', title: strings.Private },
  { id: 'Public', title: strings.Public },
]

const toValues = (data?: CannedMessageRecord): Values => ({
  message: data?.message ?? '',
  media: splitIds(data?.mediaFieldIds),
  name: data?.name ?? '',
  permission: permissions.find(({ id }) => id === data?.cannedMessagesPermission)?.id ?? '',
})

const toBody = ({ name, message, permission }: Values, mediaFileIds: string): CannedMessageSaveBody => ({
  mediaFileIds,
  name: name.trim(),
  message: message.trim(),
  duplicateCannedMsg: 'false',
  cannedMessagesPermission: permission,
})

// No check for the length: the message field stops typing at its limit, and a stored text that is longer is kept.
const checks: Check<Values>[] = [
  required('message', strings.PleaseEnterMessage),
  required('name', strings.PleaseEnterTitle),
  required('permission', strings.PleaseSelectPermission),
]

/** Adds a canned message, either empty or as a copy of another, or edits one. */
export function AddCannedMessage() {
  const params = useParams<'AddCannedMessage'>()
  const form = useForm(() => toValues(params?.data))

  const mode: Mode<Values> =
    params?.forWhat === 'EDIT'
      ? {
          title: strings.EditTemplate,
          button: strings.Update,
          save: (values) => saveWithFiles(form, (ids) => updateCannedMessage(params.data, toBody(values, ids))),
          done: strings.SuccessfullyUpdatedCannedMessage,
        }
      : {
          title: strings.AddTemplate,
          save: (values) => saveWithFiles(form, (ids) => addCannedMessage(toBody(values, ids))),
          done: strings.SuccessfullyAddedCannedMessage,
        }

  return (
    <Editor form={form} mode={mode} checks={checks} onSaved={cannedMessagesChanged}>
      <MessageField form={form} kind="canned" text="message" media="media" title={strings.Message} />
      <InputField form={form} name="name" label={strings.Title} />
      <ChoiceField
        form={form}
        name="permission"
        label={strings.Permissions}
        placeholder={strings.SelectPermissions}
        choices={permissions}
      />
    </Editor>
  )
}
