import { useState } from 'react'
import { strings } from '@/app/strings'
import { withFirst, type QueryState, type Choice } from '@/app/widgets/choices'
import { MultiInputTag } from '@/app/widgets/Choosers'
import { EditField, Labelled } from '@/app/widgets/Fields'
import type { Secretory } from '@/services/bookingSite'

/** The name and email address of a provider or secretary. Read-only here: they are edited under the account's users. */
export const Identity = ({ of }: { of: Secretory }) =>
  [
    { title: strings.FirstName, value: of.first_name },
    { title: strings.LastName, value: of.last_name },
    { title: strings.Email, value: of.email },
  ].map(({ title, value }) => (
    <EditField key={title} title={title} value={value ?? ''} editable={false} onChange={() => undefined} />
  ))

const kinds = {
  services: {
    label: strings.Services,
    noun: strings.Service,
    placeholder: strings.SelectService,
    search: strings.SearchService,
  },
  providers: {
    label: 'Can Access Calendars for:',
    noun: strings.Provider,
    placeholder: strings.SelectProvider,
    search: strings.SearchProvider,
  },
}

const all: Choice = { id: '0', title: `- ${strings.SelectAll} -` }

type Props = {
  of: keyof typeof kinds
  choices: QueryState<Choice[]>
  value: readonly string[]
  onChange: (ids: string[]) => void
  disabled: boolean
}

/**
 * A chooser for any number of services or providers. "Select All" also selects the ones that a search hides, and never
 * deselects any.
 */
export function ManyChoices({ of, choices, value, onChange, disabled }: Props) {
  const { noun, ...texts } = kinds[of]
  const [isAll, setAll] = useState(false)

  function choose(ids: string[]) {
    const isAllPressed = ids.includes(all.id) !== isAll
    const chosen = isAllPressed ? [...value, ...(choices.data ?? []).map(({ id }) => id)] : ids
    setAll(isAllPressed)
    onChange([...new Set(chosen)].filter((id) => id !== all.id))
  }

  return (
    <Labelled title={texts.label}>
      <MultiInputTag
        {...texts}
        choices={withFirst(all, choices)}
        value={isAll ? [all.id, ...value] : value}
        onChange={choose}
        summary={`${value.length} ${noun} Selected`}
        disabled={disabled}
      />
    </Labelled>
  )
}
