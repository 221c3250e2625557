import type { Blast } from '@/blasts/readBlast'

/** Without `forWhat` the editor starts a new blast, for `clientId` where a support user has picked one. */
export type BlastEditorParams = { forWhat?: ForWhat; data?: Blast; clientId?: string }

export type ForWhat = keyof typeof BLAST_EDITOR_MODES

/** `changes`: what is saved takes the place of `data`. `isTemplate`: it is saved as a template. */
export const BLAST_EDITOR_MODES = {
  '': { changes: false, isTemplate: false, suffix: '' },
  EDIT: { changes: true, isTemplate: false, suffix: '' },
  COPY: { changes: false, isTemplate: false, suffix: '-copy' },
  NEW_TEMPLATE: { changes: false, isTemplate: false, suffix: '' },
  COPY_TEMPLATE: { changes: false, isTemplate: true, suffix: '-copy' },
  EDIT_TEMPLATE: { changes: true, isTemplate: true, suffix: '' },
}
