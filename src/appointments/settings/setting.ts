import type { ComponentType } from 'react'
import { isRecord, listIn } from '@/app/values'
import type { BookingSiteSettings } from '@/services/appointments'
import type { SettingEntry } from '@/services/bookingSite'

export type Control<V> = {
  label: string
  /** The label, with its star where it has one */
  title: string
  value: V
  onChange: (value: V) => void
}

/** How one setting of the booking site is read and written. */
export type Stored<V = unknown> = {
  name: string
  /** Gets `undefined` where the server has no such setting, and `null` for an empty one. */
  read(stored: unknown): V
  /** Without it the setting is never sent. */
  write?(value: V): unknown
  /** Nothing can be saved while it is blank. */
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

/** In the order of the rows */
export const writeSettings = (rows: readonly Stored[], values: Values, client_id: SettingEntry['client_id']) =>
  rows.flatMap(({ name, write }): SettingEntry[] => (write ? [{ name, value: write(values[name]), client_id }] : []))

export const isComplete = (rows: readonly Stored[], values: Values) =>
  rows.every(({ name, isRequired }) => !isRequired || String(values[name]).trim() !== '')

/** What a row has read, or its control has set since, is of the row's own type. */
export const valueOf = <V>(row: Stored<V>, values: Values) => values[row.name] as V

export const trimmed = (text: string) => text.trim()

/** The records of a list that arrives as such, or as JSON text. */
export const recordsIn = <T extends object>(stored: unknown) => listIn<T>(stored).filter((each) => isRecord(each))
