import { set1600CharacterMax } from '@/app/stringUtils'
import { SELECT_OPTIONS, UPLOAD_OPTIONS, type FileOption } from './fileOptions'

export type SlotRules = {
  /** How far typing goes */
  limit: number
  /** Where a placeholder goes. Only after a blank does it keep to the limit. */
  placeholder: 'afterBlank' | 'atEnd' | 'inFront'
  options: readonly FileOption[]
  uploadJoins?: boolean
  repeatsFiles?: boolean
  /** What stands at the end of the tools: what the text will cost, or how much of the limit is left */
  counts: 'segments' | 'characters'
}

const onlyFromLibrary = { limit: 1600, placeholder: 'afterBlank', options: UPLOAD_OPTIONS, counts: 'segments' } as const
const withDeviceFiles = { ...onlyFromLibrary, options: [...SELECT_OPTIONS, ...UPLOAD_OPTIONS] } as const

/** How the editors of a message differ. */
export const SLOT_KINDS = {
  campaign: onlyFromLibrary,
  blast: { ...onlyFromLibrary, uploadJoins: true },
  dripStep: { ...onlyFromLibrary, uploadJoins: true, repeatsFiles: true },
  tag: { ...withDeviceFiles, placeholder: 'atEnd' },
  canned: { ...withDeviceFiles, placeholder: 'atEnd', limit: 100, counts: 'characters' },
  groupText: { ...withDeviceFiles, placeholder: 'inFront' },
} satisfies Record<string, SlotRules>

export type SlotKind = keyof typeof SLOT_KINDS

/** A text that is past the limit already, through a placeholder or as it was stored, is kept but grows no further. */
export const limitFor = (text: string, { limit }: SlotRules) => Math.max(limit, text.length)

/** What is kept of a typed or pasted change. */
export const typed = (before: string, after: string, rules: SlotRules) =>
  set1600CharacterMax(after, limitFor(before, rules))

export function withPlaceholder(text: string, token: string, { placeholder, limit }: SlotRules) {
  if (placeholder === 'inFront') return token + text
  if (placeholder === 'atEnd') return text + token
  const longer = `${text} ${token}`
  return longer.length > limit ? text : longer
}
