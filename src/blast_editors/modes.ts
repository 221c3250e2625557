import type { Blast } from '@/blasts/readBlast'

/** Without `forWhat`, the editor starts a new blast. `clientId` is the client that a support user has picked for it. */
export type BlastEditorParams = { forWhat?: ForWhat; data?: Blast; clientId?: string }

export type ForWhat = keyof typeof BLAST_EDITOR_MODES

/**
 * What each `forWhat` does. `changes`: saving replaces the blast or template in `data`, instead of creating a new one.
 * `isTemplate`: the result is a template. `suffix` is added to the name.
 */
export const BLAST_EDITOR_MODES = {
  '': { changes: false, isTemplate: false, suffix: '' },
  EDIT: { changes: true, isTemplate: false, suffix: '' },
  COPY: { changes: false, isTemplate: false, suffix: '-copy' },
  NEW_TEMPLATE: { changes: false, isTemplate: false, suffix: '' },
  COPY_TEMPLATE: { changes: false, isTemplate: true, suffix: '-copy' },
  EDIT_TEMPLATE: { changes: true, isTemplate: true, suffix: '' },
}
