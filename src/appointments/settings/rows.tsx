import type { ComponentProps } from 'react'
import { isOn, textOf } from '@/app/values'
import { EditField } from '@/app/widgets/Fields'
import { SwitchRow } from '@/app/widgets/Switch'
import { trimmed, type Setting } from './setting'

type Rest = Pick<Setting<unknown>, 'caption' | 'isRequired'>
type Input = Pick<ComponentProps<typeof EditField>, 'kind' | 'multiline' | 'placeholder'>

export const textRow = (
  name: string,
  label: string,
  { caption, isRequired, ...input }: Rest & Input = {},
): Setting<string> => ({
  name,
  label,
  caption,
  isRequired,
  control: ({ title, value, onChange }) => (
    <EditField accessibilityLabel={label} placeholder={label} {...input} {...{ title, value, onChange }} />
  ),
  read: textOf,
  write: trimmed,
})

export const switchRow = (name: string, label: string, caption: string): Setting<boolean> => ({
  name,
  label,
  caption,
  control: SwitchRow,
  read: (stored) => isOn(textOf(stored)),
  write: (on) => (on ? '1' : '0'),
})
