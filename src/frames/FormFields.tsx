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
  /**
   * The field's name in the form. If forms use the names of the request's fields, their values can be sent as they are.
   */
  name: NameOf<F, V>
  label: string
  /** Marks the label of a required field with a star. The check itself is `required` in form.ts. */
  star?: boolean
}

/** The label with its star. A read-only form has no stars, because it requires no input. */
const useTitle = (label: string, star?: boolean) => (!useContext(ReadOnly) && star ? `${label} *` : label)

/** The cast is safe: `NameOf<F, V>` admits only names of fields that hold a `V`, which TypeScript can't infer here. */
const useFieldOf = <F extends object, V>(form: Form<F>, name: NameOf<F, V>) =>
  useField(form as unknown as Form<{ field: V }>, name as 'field')

/** Runs each time the form is submitted and this is the first field that fails a check. */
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

/** A label above any control. The form scrolls to it if it is the first field that fails a check. */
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
    /** Converts the typed text to the field's value, for example to format a phone number */
    format?: (typed: string, before: string) => string
  }

export function InputField<F extends object>({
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
    /** Called after the user has changed the choice, to update fields that depend on it */
    onChanged?: (value: V) => void
  }

/** A control to choose one option. Its value is the option's id, or '' if none is chosen. */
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

/** A control to choose several options. Its value is the list of their ids. */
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

/** The props of a field in a `Fields` table: a `ChoiceField` if it has `choices`, otherwise an `InputField` */
export type FieldRow<F extends object> = Omit<TextProps<F>, 'form'> | Omit<ChoosingProps<F, string>, 'form'>

/** Renders a form's fields from a table. */
export const Fields = <F extends object>({ form, rows }: { form: Form<F>; rows: readonly FieldRow<F>[] }) =>
  rows.map((row) =>
    'choices' in row ? (
      <ChoiceField key={row.name} form={form} {...row} />
    ) : (
      <InputField key={row.name} form={form} {...row} />
    ),
  )
