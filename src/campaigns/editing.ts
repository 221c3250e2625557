import { createContext, useContext } from 'react'
import { useValue, type Form } from '@/frames/form'
import type { CampaignInfo } from '@/services/campaigns'
import type { Id } from '@/services/records'
import { slotAt, withEntry, withSlot, type CampaignForm, type Entry, type Slot, type SlotPosition } from './form'

type OpenEditor = {
  form: Form<CampaignForm>
  /** The campaign as last received from the server. It names ids that the loaded lists may no longer contain. */
  record: CampaignInfo
  /** The client that a support user has picked */
  clientId?: Id
}

/** Gives the fields of a campaign access to its form and record. */
export const Editing = createContext<OpenEditor | undefined>(undefined)

export function useEditing() {
  const editing = useContext(Editing)
  if (!editing) throw new Error('Campaign fields must be rendered inside `CampaignEditor`.')
  return editing
}

/** Subscribes a field to its own part of the form, so that typing in one of forty messages renders only that one. */
export const useFormPart = <T>(partOf: (values: CampaignForm) => T) => useValue(useEditing().form, partOf)

export function useFormField<Name extends keyof CampaignForm>(name: Name) {
  const { form } = useEditing()
  const value = useFormPart((values) => values[name])
  return [value, (next: CampaignForm[Name]) => form.set({ [name]: next })] as const
}

export function useEntryField<Name extends keyof Entry>(entry: number, name: Name) {
  const { form } = useEditing()
  const value = useFormPart(({ entries }) => entries[entry]?.[name])
  return [value, (next: Entry[Name]) => form.set(withEntry(form.get(), entry, { [name]: next }))] as const
}

export function useSlotField<Name extends keyof Slot>(at: SlotPosition, name: Name) {
  const { form } = useEditing()
  const value = useFormPart((values) => slotAt(values, at)[name])
  return [value, (next: Slot[Name]) => form.set(withSlot(form.get(), at, { [name]: next }))] as const
}
