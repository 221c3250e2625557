import type { ComponentType, ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { space } from '@/app/theme'
import { Note } from '@/app/widgets/Layout'
import { settingsChanged, useSettingsToEdit } from '@/appointments/queries'
import { Editor, WithRecord } from '@/frames/Editor'
import { useForm, useValue, type Form } from '@/frames/form'
import type { BookingSiteSettings } from '@/services/appointments'
import { saveApptSetting } from '@/services/bookingSite'
import type { Id } from '@/services/records'
import type { ServiceResult } from '@/services/send'
import {
  isComplete,
  readSettings,
  valueOf,
  writeSettings,
  type Control,
  type Setting,
  type Stored,
  type Values,
} from './setting'

export type SettingsForm = Form<Values>

type Props = {
  title: string
  /** The settings that the screen edits, in the order in which they are sent. No others are sent. */
  rows: readonly Stored[]
  /** Runs before the save. If the server refuses it, nothing is saved. Its message is shown above that of the save. */
  beforeSave?: (values: Values, clientId: Id) => Promise<ServiceResult | void> | undefined
  footer?: ReactNode
  /** The layout: a `SettingField` for each row */
  children: (form: SettingsForm) => ReactNode
}

/** The frame of the screens for the booking site's settings. The form appears only when the settings are loaded. */
export const SettingsScreen = (props: Props) => (
  <WithRecord title={props.title} record={useSettingsToEdit()}>
    {(stored) => <SettingsEditor {...props} stored={stored} />}
  </WithRecord>
)

function SettingsEditor({
  title,
  rows,
  beforeSave,
  footer,
  children,
  stored,
}: Props & { stored: BookingSiteSettings }) {
  const form = useForm(() => readSettings(rows, stored))
  const clientId = stored.client_id ?? ''

  async function save() {
    const step = await beforeSave?.(form.get(), clientId)
    if (step && !step.status) return step
    const saved = await saveApptSetting(writeSettings(rows, form.get(), clientId))
    return saved.status && step?.message ? { ...saved, message: `${step.message}\n${saved.message}` } : saved
  }

  return (
    <Editor
      form={form}
      mode={{ title, save, stays: true }}
      canSave={(values) => isComplete(rows, values)}
      onSaved={settingsChanged}
      footer={footer}
    >
      {children(form)}
    </Editor>
  )
}

const useSetting = <V,>(form: SettingsForm, row: Setting<V>): Control<V> => ({
  label: row.label,
  title: row.isRequired ? `${row.label} *` : row.label,
  value: useValue(form, (values) => valueOf(row, values)),
  onChange: (value) => form.set({ [row.name]: value }),
})

type FieldProps<V> = {
  form: SettingsForm
  of: Setting<V>
  /** Replaces the setting's own control, for a setting that is edited in two places */
  control?: ComponentType<Control<V>>
}

export function SettingField<V>({ form, of, control }: FieldProps<V>) {
  const Shown = control ?? of.control
  return (
    <View style={styles.field}>
      <Shown {...useSetting(form, of)} />
      {of.caption ? <Note>{of.caption}</Note> : null}
    </View>
  )
}

const styles = StyleSheet.create({ field: { gap: space.xs } })
