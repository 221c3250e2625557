import { strings } from '@/app/strings'
import type { QueryState } from '@/app/widgets/choices'
import type { FieldKind } from '@/app/widgets/Fields'
import { required, type Check } from '@/frames/form'
import type { OfficeDetail, OfficeUpdateRequest } from '@/services/offices'
import type { CustomerTag } from '@/services/records'

type Row = { label: string; missing: string; kind?: FieldKind; sentAs?: string }

/** The text fields by their names in the record, in the order in which the form shows and checks them */
const table = {
  name: { label: strings.OfficeName, missing: strings.PleaseEnterOfficeName },
  address: { label: strings.Address, missing: strings.PleaseEnterAddress },
  city: { label: strings.City, missing: strings.PleaseEnterCity },
  state: { label: strings.State, missing: strings.PleaseEnterState },
  zip: { label: strings.ZipCode, missing: strings.PleaseEnterZipcode, kind: 'digits' },
  managerFirstName: {
    label: strings.ManagerFirstName,
    missing: strings.PleaseEnterFirstName,
    kind: 'name',
    sentAs: 'managerFirstNname',
  },
  managerLastName: { label: strings.ManagerLastName, missing: strings.PleaseEnterLastName, kind: 'name' },
  managerCellPhoneNumber: { label: strings.ManagerCell, missing: strings.PleaseEnterManagerCell, kind: 'digits' },
  officePhoneNumber: { label: strings.OfficePhone, missing: strings.PleaseEnterOfficePhone, kind: 'digits' },
} satisfies Partial<Record<keyof OfficeDetail, Row>>

type Name = keyof typeof table

/** The server returns an office's tags without their ids, so the form holds names. */
export type Values = Record<Name, string> & { tagNames: readonly string[] }

export const fields = Object.entries<Row>(table).map(([name, row]) => ({ ...row, name: name as Name }))

const texts = (textOf: (name: Name) => string) =>
  Object.fromEntries(fields.map(({ name }) => [name, textOf(name)])) as Record<Name, string>

export const toValues = (office: OfficeDetail): Values => ({
  ...texts((name) => String(office[name] ?? '')),
  tagNames: office.customerTags?.flatMap(({ tag }) => tag ?? []) ?? [],
})

const tagsNamed = (names: readonly string[], tags: readonly CustomerTag[] = []) =>
  tags.filter(({ tagName }) => names.includes(tagName ?? ''))

/**
 * The server takes the ids of an office's tags, and drops every tag that a save doesn't name. A tag that the list lacks
 * has no id here, so nothing is saved until the list has it or the user has removed it.
 */
function checkTags({ data, isError, isFetching }: QueryState<readonly CustomerTag[]>, names: readonly string[]) {
  const missing = names.find((name) => tagsNamed([name], data).length === 0)
  if (missing === undefined) return undefined
  return data && !isError && !isFetching
    ? `The tag “${missing}” wasn’t found. Please remove it or try again.`
    : 'The tags haven’t been loaded yet. Please try again.'
}

export const checksOf = (tags: QueryState<readonly CustomerTag[]>): Check<Values>[] => [
  ...fields.map(({ name, missing }) => required<Values>(name, missing)),
  ({ tagNames }) => {
    const message = checkTags(tags, tagNames)
    return message ? { message, fields: ['tagNames'] } : undefined
  },
]

export const toRequest = (values: Values, office: OfficeDetail, tags?: CustomerTag[]): OfficeUpdateRequest => ({
  ...Object.fromEntries(fields.map(({ name, sentAs = name }) => [sentAs, values[name].trim()])),
  officeNumber: office.key ?? '',
  officeId: office.officeIdPk ?? '',
  tagIds:
    tagsNamed(values.tagNames, tags)
      .map(({ id }) => id)
      .join(',') || undefined,
})

/** The office's record after a save */
export const toRecord = (values: Values, office: OfficeDetail): OfficeDetail => ({
  ...office,
  ...texts((name) => values[name].trim()),
  customerTags: values.tagNames.map((tag) => ({ tag })),
})
