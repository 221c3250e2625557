import { WrongRequest } from './refusals'

/** One field of a query or a JSON body. `is` completes the error message "messageId must be …". */
export interface Field<T> {
  is: string
  read: (value: unknown) => T | undefined
  isOptional?: boolean
}

export type Fields = Record<string, Field<unknown>>
export type NoFields = Record<never, never>
export type Values<F extends Fields> = { [Name in keyof F]: F[Name] extends Field<infer T> ? T : never }

export const matching = (is: string, pattern: RegExp): Field<string> => ({
  is,
  read: (value) => (typeof value === 'string' && pattern.test(value) ? value : undefined),
})

export const text = matching('a text', /^/)
export const filled = matching('a text that is not empty', /\S/)
export const day: Field<string> = {
  is: 'a date like 2026-03-07',
  read: (value) => (/^\d{4}-\d\d-\d\d$/.test(String(value)) && Date.parse(String(value)) ? String(value) : undefined),
}
export const ids = matching('ids with commas between them', /^[\w-]+(,[\w-]+)*$/)
export const idsIn = (joined = '') => joined.split(',').filter(Boolean)
export const weekDays = matching('days from 1 to 7 with commas between them', /^[1-7](,[1-7])*$/)
export const anything: Field<unknown> = { is: 'a value', read: (value) => value }
export const whole: Field<number> = {
  is: 'a whole number',
  read: (value) => (/^\d+$/.test(String(value)) ? Number(value) : undefined),
}
export const flag: Field<boolean> = {
  is: 'true or false',
  read: (value) => (/^(true|false)$/.test(String(value)) ? String(value) === 'true' : undefined),
}
export const list: Field<unknown[]> = {
  is: 'a list',
  read: (value) => (Array.isArray(value) ? value : undefined),
}
export const oneOf = <T extends string>(...choices: T[]): Field<T> => ({
  is: `one of ${choices.join(', ')}`,
  read: (value) => choices.find((choice) => choice === value),
})

/** The access token. The app sends it both as this field and in the Authorization header. */
export const tokenId = matching('the access token of the Authorization header', /^\S+$/)

/** Makes a field optional: it may be missing or empty. */
export const optional = <T>(field: Field<T>): Field<T | undefined> => ({ ...field, isOptional: true })

/** The query of a list that support users may request for several accounts at once. */
export const ofClients = { tokenId, clientIds: optional(ids) }

/** A field that the app sends, but has always left empty so far. */
export const blank = optional<never>({ is: 'empty', read: () => undefined })

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Error messages for the sent fields. They are logged, so they never contain a sent value. */
export function problemsIn(sent: Record<string, unknown>, fields: Fields, place: string, elsewhere: Fields = {}) {
  const unknownNames = Object.keys(sent).filter((name) => !Object.hasOwn(fields, name))
  return [
    ...unknownNames.map(
      (name) => `${name} ${Object.hasOwn(elsewhere, name) ? 'does not belong' : 'is unknown'} in the ${place}`,
    ),
    ...Object.entries(fields).flatMap(([name, field]) => {
      if (isAbsent(sent[name], field)) return field.isOptional ? [] : [`${name} is missing in the ${place}`]
      return field.read(sent[name]) === undefined ? [`${name} must be ${field.is}`] : []
    }),
  ]
}

export const valuesIn = <F extends Fields>(sent: Record<string, unknown>, fields: F) =>
  Object.fromEntries(
    Object.entries(fields).map(([name, field]) => [
      name,
      isAbsent(sent[name], field) ? undefined : field.read(sent[name]),
    ]),
  ) as Values<F>

export function assertShape(sent: unknown, fields: Fields, place: string): asserts sent is Record<string, unknown> {
  const problems = isRecord(sent) ? problemsIn(sent, fields, place) : [`the ${place} must be a record`]
  if (problems.length) throw new WrongRequest(`${problems.join('; ')}.`)
}

/** An object inside a body. As in the body itself, unknown fields are an error. */
export const record = <F extends Fields>(fields: F): Field<Values<F>> => ({
  is: 'a record',
  read(value) {
    if (!isRecord(value)) return undefined
    assertShape(value, fields, 'inner record')
    return valuesIn(value, fields)
  },
})

export const listOf = <T>(field: Field<T>, { least = 0 } = {}): Field<T[]> => ({
  is: `a list${least ? ` of at least ${least}` : ''} whose members are each ${field.is}`,
  read(value) {
    const members = list.read(value)?.map(field.read)
    return members?.every((member) => member !== undefined) && members.length >= least ? members : undefined
  },
})

const isAbsent = (value: unknown, { isOptional }: Field<unknown>) => value === undefined || (isOptional && value === '')
