import { required, type Check } from '@/app/frames/form'
import { strings } from '@/app/strings'
import type { QueryState } from '@/app/widgets/choices'
import type { FieldKind } from '@/app/widgets/Fields'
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

/** Whether the tags can be saved. A name without a tag counts as deleted only if the list of tags is up to date. */
function canFindIds({ data, isError, isFetching }: QueryState<readonly CustomerTag[]>, names: readonly string[]) {
  if (data && !isError && !isFetching) return true
  return names.every((name) => tagsNamed([name], data).length > 0)
}

export const checksOf = (tags: QueryState<readonly CustomerTag[]>): Check<Values>[] => [
  ...fields.map(({ name, missing }) => required<Values>(name, missing)),
  ({ tagNames }) =>
    canFindIds(tags, tagNames)
      ? undefined
      : { message: 'The tags haven’t been loaded yet. Please try again.', fields: ['tagNames'] },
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
