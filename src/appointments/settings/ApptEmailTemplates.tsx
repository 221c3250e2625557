import { createContext, useContext, useRef, useState, type Ref } from 'react'
import { View } from 'react-native'
import { useKeyboardState } from 'react-native-keyboard-controller'
import { strings } from '@/app/strings'
import { textOf } from '@/app/values'
import { Labelled } from '@/app/widgets/Fields'
import { Segments } from '@/app/widgets/Segments'
import { RichText, type RichTextHandle } from '@/appointments/richText/RichText'
import { textRow } from './rows'
import { trimmed, type Control, type Setting } from './setting'
import { SettingField, SettingsScreen } from './SettingsScreen'

/** Passes the screen's ref to the rich text editor, which `SettingField` renders. */
const ShownEditor = createContext<Ref<RichTextHandle>>(null)

const Content = ({ title, ...text }: Control<string>) => (
  <Labelled title={title}>
    <RichText {...text} ref={useContext(ShownEditor)} />
  </Labelled>
)

const emailOf = (event: string) => ({
  subject: textRow(`email_${event}_confirmation_subject`, strings.Subject, { isRequired: true }),
  content: {
    name: `email_${event}_confirmation_content`,
    label: strings.Content,
    control: Content,
    read: textOf,
    write: trimmed,
  } satisfies Setting<string>,
})

const emails = {
  added: emailOf('added'),
  updated: emailOf('updated'),
  deleted: emailOf('deleted'),
}

const tabs = [
  { value: 'added', title: strings.Added },
  { value: 'updated', title: strings.Updated },
  { value: 'deleted', title: strings.Deleted },
] as const

const rows = [
  ...Object.values(emails).map(({ subject }) => subject),
  ...Object.values(emails).map(({ content }) => content),
]

/**
 * Edits the emails that customers get when an appointment is added, updated or deleted. Each tab mounts a new editor, so
 * that "Undo" can't bring back the text of another email.
 */
export function ApptEmailTemplates() {
  const [tab, setTab] = useState<keyof typeof emails>('added')
  const shown = emails[tab]
  const editor = useRef<RichTextHandle>(null)
  const finishTyping = async () => editor.current?.finish()

  return (
    <SettingsScreen title={strings.EmailTemplates} rows={rows} beforeSave={finishTyping} footer={<RoomForKeyboard />}>
      {(form) => (
        <ShownEditor value={editor}>
          <Segments options={tabs} value={tab} onChange={(chosen) => void finishTyping().then(() => setTab(chosen))} />
          <SettingField key={shown.subject.name} form={form} of={shown.subject} />
          <SettingField key={shown.content.name} form={form} of={shown.content} />
        </ShownEditor>
      )}
    </SettingsScreen>
  )
}

/** Keeps space for the keyboard. The form does that only for native fields, and the rich text editor is a web page. */
const RoomForKeyboard = () => <View style={{ height: useKeyboardState(({ height }) => height) }} />
