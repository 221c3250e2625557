import type { ComponentProps } from 'react'
import { useField, type Form, type NameOf } from '@/frames/form'
import { MessageSlot, type SlotValue } from './MessageSlot'
import type { SlotKind } from './slotKinds'

type Props<F extends object, Kind extends SlotKind> = {
  form: Form<F>
  /** The names of the form's fields that hold the two */
  text: NameOf<F, string>
  media: NameOf<F, SlotValue<Kind>['media']>
} & Omit<ComponentProps<typeof MessageSlot<Kind>>, 'text' | 'media' | 'onChange'>

/** A message slot that stands for two fields of an editor's form. */
export function MessageField<F extends object, Kind extends SlotKind>({ form, text, media, ...slot }: Props<F, Kind>) {
  const words = useField(form, text)
  const files = useField(form, media)

  // The names are checked to hold these types; TypeScript doesn't carry that over to the values.
  return (
    <MessageSlot
      isRefused={words.isRefused || files.isRefused}
      readOnly={words.disabled}
      {...slot}
      text={words.value as string}
      media={files.value as SlotValue<Kind>['media']}
      onChange={(value) => form.set({ [text]: value.text, [media]: value.media } as Partial<F>)}
    />
  )
}
