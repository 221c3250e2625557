import { useContext, useEffect, useEffectEvent, useRef, type ComponentProps, type ReactNode } from 'react'
import { View, type TextInput } from 'react-native'
import { strings } from '@/app/strings'
import { CheckBox } from '@/app/widgets/Buttons'
import { MultiTag, SingleTag, type ChooserProps } from '@/app/widgets/Choosers'
import { EditField, Labelled } from '@/app/widgets/Fields'
import { useReveal } from '@/app/widgets/Form'
import { KeepParentClear } from '@/app/widgets/KeepClear'
import { ReadOnly, useField, useIsRefused, type Form, type NameOf } from './form'

type Place<F extends object, V> = {
  form: Form<F>
  /** Best the name on the wire: then the values are the request. */
  name: NameOf<F, V>
  label: string
  star?: boolean
}

/** A form that is only looked at asks for nothing, and has no stars. */
const useTitle = (label: string, star?: boolean) => (!useContext(ReadOnly) && star ? `${label} *` : label)

/** `NameOf` lets only fields of this type in, which the compiler can't follow. */
const useFieldOf = <F extends object, V>(form: Form<F>, name: NameOf<F, V>) =>
  useField(form as unknown as Form<{ field: V }>, name as 'field')

/** Runs whenever the checks stop at this field. */
export function useOnRefused<F extends object>({ state }: Form<F>, name: keyof F, run: () => void) {
  const onRefused = useEffectEvent(run)
  useEffect(() => {
    let seen = state.get().refusals
    return state.subscribe(() => {
      const { refused, refusals } = state.get()
      if (refusals !== seen && refused[0] === name) onRefused()
      seen = refusals
    })
  }, [state, name])
}

/** A label above a control of the editor's own. It scrolls into sight when a check stops at it. */
export function Field<F extends object>({
  form,
  name,
  label,
  star,
  children,
}: Place<F, unknown> & { children: ReactNode }) {
  const frame = useRef<View>(null)
  const title = useTitle(label, star)
  const reveal = useReveal()
  const isRefused = useIsRefused(form, name)
  useOnRefused(form, name, () => frame.current && reveal(frame.current))
  return (
    <View ref={frame} collapsable={false}>
      <Labelled title={title}>{children}</Labelled>
      {isRefused && <KeepParentClear />}
    </View>
  )
}

type TextProps<F extends object> = Place<F, string> &
  Omit<ComponentProps<typeof EditField>, 'value' | 'onChange' | 'title' | 'isRefused' | 'ref'> & {
    /** Turns what was typed into what the field holds. */
    format?: (typed: string, before: string) => string
  }

export function TextField<F extends object>({
  form,
  name,
  label,
  star,
  format,
  editable = true,
  ...input
}: TextProps<F>) {
  const { value, onChange, isRefused, disabled } = useFieldOf<F, string>(form, name)
  const title = useTitle(label, star)
  const ref = useRef<TextInput>(null)
  useOnRefused(form, name, () => ref.current?.focus())
  return (
    <EditField
      {...input}
      ref={ref}
      title={title}
      accessibilityLabel={label}
      placeholder={input.placeholder ?? label}
      value={value}
      onChange={(typed) => onChange(format ? format(typed, value) : typed)}
      isRefused={isRefused}
      editable={editable && !disabled}
    />
  )
}

type ChoosingProps<F extends object, V> = Place<F, V> &
  Pick<ChooserProps, 'choices'> &
  Partial<Pick<ChooserProps, 'placeholder' | 'known' | 'search' | 'onSearch' | 'disabled'>> & {
    /** After another choice was made: for fields that depend on it. */
    onChanged?: (value: V) => void
  }

/** Holds one id; '' is none. */
export function ChoiceField<F extends object>({
  form,
  name,
  label,
  star,
  onChanged,
  ...chooser
}: ChoosingProps<F, string>) {
  const field = useFieldOf<F, string>(form, name)
  return (
    <Field form={form} name={name as NameOf<F>} label={label} star={star}>
      <SingleTag
        {...chooser}
        {...field}
        label={label}
        placeholder={chooser.placeholder ?? strings.SelectAnOption}
        disabled={field.disabled || chooser.disabled}
        onChange={(id) => {
          field.onChange(id)
          if (id !== field.value) onChanged?.(id)
        }}
      />
    </Field>
  )
}

/** Holds any number of ids. */
export function MultiChoiceField<F extends object>(props: ChoosingProps<F, readonly string[]>) {
  const { form, name, label, star, onChanged, ...chooser } = props
  const field = useFieldOf<F, readonly string[]>(form, name)
  return (
    <Field form={form} name={name as NameOf<F>} label={label} star={star}>
      <MultiTag
        {...chooser}
        {...field}
        label={label}
        placeholder={chooser.placeholder ?? strings.SelectAnOption}
        disabled={field.disabled || chooser.disabled}
        onChange={(ids) => {
          field.onChange(ids)
          onChanged?.(ids)
        }}
      />
    </Field>
  )
}

export function CheckField<F extends object>({ form, name, label }: Omit<Place<F, boolean>, 'star'>) {
  const { value, onChange, disabled } = useFieldOf<F, boolean>(form, name)
  return <CheckBox label={label} checked={value} onChange={onChange} disabled={disabled} />
}

/** A line of a table of fields: a text, or a choice where it has `choices`. */
export type FieldRow<F extends object> = Omit<TextProps<F>, 'form'> | Omit<ChoosingProps<F, string>, 'form'>

/** The fields of a table, in its order. */
export const Fields = <F extends object>({ form, rows }: { form: Form<F>; rows: readonly FieldRow<F>[] }) =>
  rows.map((row) =>
    'choices' in row ? (
      <ChoiceField key={row.name} form={form} {...row} />
    ) : (
      <TextField key={row.name} form={form} {...row} />
    ),
  )
