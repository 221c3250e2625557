import { memo, useRef, useState } from 'react'
import type { TextInput } from 'react-native'
import { strings } from '@/app/strings'
import { showProblem } from '@/app/toast'
import { Button } from '@/app/widgets/Buttons'
import { SingleTag } from '@/app/widgets/DropDown'
import { EditField, Labelled } from '@/app/widgets/Fields'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, TopNavigationBar } from '@/app/widgets/Frame'
import { FullSheet } from '@/app/widgets/Overlay'
import type { BrandRegistration } from '@/services/brand'
import { change, emptyForm, fieldsOf, problemOf, toRegistration, type BrandField, type BrandKind } from './fields'

const titles = { company: 'Company Registration', owner: 'Sole Proprietor Registration' }

type Props = { kind: BrandKind; ein: string; onClose: () => void; onSubmit: (brand: BrandRegistration) => void }

/** Collects what the telecom registration wants to know. It stays open until its caller closes it. */
export function BrandForm({ kind, ein, onClose, onSubmit }: Props) {
  const [form, setForm] = useState(() => emptyForm(kind, ein))
  const [refused, setRefused] = useState<(keyof BrandRegistration)[]>([])

  const inputs = useRef<Partial<Record<keyof BrandRegistration, TextInput | null>>>({})

  const onInput: InputProps['onInput'] = (field, input) => {
    inputs.current[field] = input
  }

  const onChange = (field: keyof BrandRegistration, text: string) => {
    setForm((old) => change(old, field, text))
    setRefused((old) => (old.includes(field) ? old.filter((other) => other !== field) : old))
  }

  const onPressNext = () => {
    const problem = problemOf(kind, form)
    setRefused(problem?.fields ?? [])
    if (!problem) return onSubmit(toRegistration(kind, form))
    showProblem(problem.message)
    // Brings it into sight as well.
    inputs.current[problem.fields[0]]?.focus()
  }

  return (
    <FullSheet title={titles[kind]} onClose={onClose}>
      <TopNavigationBar
        title={titles[kind]}
        left={<BackButton onPress={onClose} />}
        right={<Button title={strings.Next} onPress={onPressNext} />}
      />
      <FormBody>
        {fieldsOf(kind, form).map((row) => (
          <BrandInput
            key={row.field}
            row={row}
            value={form[row.field]}
            isRefused={refused.includes(row.field)}
            onChange={onChange}
            onInput={onInput}
          />
        ))}
      </FormBody>
    </FullSheet>
  )
}

type InputProps = {
  row: BrandField
  value: string
  isRefused: boolean
  onChange: (field: keyof BrandRegistration, text: string) => void
  onInput: (field: keyof BrandRegistration, input: TextInput | null) => void
}

/** One field. Typing draws no other: in a form of this size that can be felt. */
const BrandInput = memo(function BrandInput({ row, value, isRefused, onChange, onInput }: InputProps) {
  const { field, label, isOptional, list, prompt = '', hint = label, ...input } = row
  const title = isOptional ? label : `${label}*`
  return list ? (
    <Labelled title={title}>
      <SingleTag
        label={label}
        data={list}
        labelOf={(choice) => choice.title}
        isChosen={(choice) => choice.value === value}
        onChoose={(choice) => onChange(field, choice.value)}
        placeholder={prompt}
        isRefused={isRefused}
      />
    </Labelled>
  ) : (
    <EditField
      ref={(element) => onInput(field, element)}
      title={title}
      accessibilityLabel={label}
      kind={input.kind}
      maxLength={input.maxLength}
      autoComplete={input.autoComplete}
      placeholder={hint}
      value={value}
      onChange={(text) => onChange(field, text)}
      isRefused={isRefused}
    />
  )
})
