import type { ComponentType } from 'react'
import { isRecord, listIn } from '@/app/values'
import type { BookingSiteSettings } from '@/services/appointments'
import type { SettingEntry } from '@/services/bookingSite'

export type Control<V> = {
  label: string
  /** The label, with a star if the setting is required */
  title: string
  value: V
  onChange: (value: V) => void
}

/** How one setting of the booking site is read from the server's reply and written into the request. */
export type Stored<V = unknown> = {
  name: string
  /** `stored` is undefined if the server doesn't have the setting, and null if the setting is empty. */
  read(stored: unknown): V
  /**
   * If missing, or if it returns undefined, the setting isn't sent with the others. The logo, for example, has an upload
   * of its own.
   */
  write?(value: V): unknown
  /** Whether "Save" is disabled while the setting is blank */
  isRequired?: boolean
}

export type Setting<V> = Stored<V> & { label: string; control: ComponentType<Control<V>>; caption?: string }

export type Values = Record<string, unknown>

export function readSettings(rows: readonly Stored[], { system_settings }: BookingSiteSettings): Values {
  const storedFor = (name: string) => {
    const entry = system_settings?.find((each) => each.name === name)
    return entry && (entry.value ?? null)
  }
  return Object.fromEntries(rows.map((row) => [row.name, row.read(storedFor(row.name))]))
}

export const writeSettings = (rows: readonly Stored[], values: Values, client_id: SettingEntry['client_id']) =>
  rows.flatMap(({ name, write }): SettingEntry[] => {
    const value = write?.(values[name])
    return value === undefined ? [] : [{ name, value, client_id }]
  })

export const isComplete = (rows: readonly Stored[], values: Values) =>
  rows.every(({ name, isRequired }) => !isRequired || String(values[name]).trim() !== '')

/** The cast is safe, because a row's value comes either from its own `read` or from its own control. */
export const valueOf = <V>(row: Stored<V>, values: Values) => values[row.name] as V

export const trimmed = (text: string) => text.trim()

/** The records of a stored list, which the server sends as an array or as JSON text. */
export const recordsIn = <T extends object>(stored: unknown) => listIn<T>(stored).filter((each) => isRecord(each))
