import { set1600CharacterMax } from '@/app/stringUtils'
import { SELECT_OPTIONS, UPLOAD_OPTIONS, type FileOption } from './fileOptions'

export type SlotRules = {
  /** The maximum length for typed text */
  limit: number
  /** Where a placeholder is inserted. Only `afterBlank` respects the limit. */
  placeholder: 'afterBlank' | 'atEnd' | 'inFront'
  options: readonly FileOption[]
  /** See `MediaSource` */
  attachesUploads?: boolean
  /** See `MediaSource` */
  allowsDuplicates?: boolean
  /** What the counter shows: how many segments the text takes, or how many characters are left */
  counts: 'segments' | 'characters'
}

const onlyFromLibrary = { limit: 1600, placeholder: 'afterBlank', options: UPLOAD_OPTIONS, counts: 'segments' } as const
const withDeviceFiles = { ...onlyFromLibrary, options: [...SELECT_OPTIONS, ...UPLOAD_OPTIONS] } as const

/** The rules of the message fields in the different editors */
export const SLOT_KINDS = {
  campaign: onlyFromLibrary,
  blast: { ...onlyFromLibrary, attachesUploads: true },
  dripStep: { ...onlyFromLibrary, attachesUploads: true, allowsDuplicates: true },
  tag: { ...withDeviceFiles, placeholder: 'atEnd' },
  canned: { ...withDeviceFiles, placeholder: 'atEnd', limit: 100, counts: 'characters' },
  groupText: { ...withDeviceFiles, placeholder: 'inFront' },
} satisfies Record<string, SlotRules>

export type SlotKind = keyof typeof SLOT_KINDS

/** A text can already exceed the limit, through a placeholder or as it was saved. It is kept, but can't get longer. */
export const limitFor = (text: string, { limit }: SlotRules) => Math.max(limit, text.length)

/** Cuts a typed or pasted change to the allowed length. */
export const withinLimit = (before: string, after: string, rules: SlotRules) =>
  set1600CharacterMax(after, limitFor(before, rules))

export function withPlaceholder(text: string, token: string, { placeholder, limit }: SlotRules) {
  if (placeholder === 'inFront') return token + text
  if (placeholder === 'atEnd') return text + token
  const longer = `${text} ${token}`
  return longer.length > limit ? text : longer
}
