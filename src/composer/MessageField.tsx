import type { ComponentProps } from 'react'
import { useField, type Form, type NameOf } from '@/frames/form'
import { MessageSlot, type SlotValue } from './MessageSlot'
import type { SlotKind } from './slotKinds'

type Props<F extends object, Kind extends SlotKind> = {
  form: Form<F>
  /** The names of the form fields for the text and the files */
  text: NameOf<F, string>
  media: NameOf<F, SlotValue<Kind>['media']>
} & Omit<ComponentProps<typeof MessageSlot<Kind>>, 'text' | 'media' | 'onChange'>

/** A `MessageSlot` that is bound to two fields of a form: the text and the files. */
export function MessageField<F extends object, Kind extends SlotKind>({ form, text, media, ...slot }: Props<F, Kind>) {
  const textField = useField(form, text)
  const mediaField = useField(form, media)

  // The casts are safe: `NameOf` only allows names of fields with these types, but TypeScript can't infer that here.
  return (
    <MessageSlot
      isRefused={textField.isRefused || mediaField.isRefused}
      readOnly={textField.disabled}
      {...slot}
      text={textField.value as string}
      media={mediaField.value as SlotValue<Kind>['media']}
      onChange={(value) => form.set({ [text]: value.text, [media]: value.media } as Partial<F>)}
    />
  )
}
