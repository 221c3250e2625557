import { getDefaultRuleLabel, getValidation, isValidPassword, passwordRules } from './PasswordRules'

const missing = (password: string, confirmation = password) =>
  passwordRules.filter((rule) => !getValidation(rule, password, confirmation)).map(({ key }) => key)

it.each([
  ['Harbor-7', []],
  ['arbor7-', ['MIN_LENGTH', 'UPPERCASE_LETTER']],
  ['HARBOR-7', ['LOWERCASE_LETTER']],
  ['Harbor-x', ['NUMERIC']],
  ['Harbor"7', ['SPECIAL_CHARS']],
  ["Harbor'\\ 7", ['SPECIAL_CHARS']],
  ['Ärger-é٣', ['UPPERCASE_LETTER', 'NUMERIC']],
  ['         ', ['LOWERCASE_LETTER', 'UPPERCASE_LETTER', 'NUMERIC', 'SPECIAL_CHARS', 'PASSWORDS_MATCH']],
])('says what "%s" lacks', (password, keys) => {
  expect(missing(password)).toEqual(keys)
})

it('requires that both passwords are equal, including spaces', () => {
  expect(isValidPassword('Harbor-7', 'Harbor-7')).toBe(true)
  expect(missing('Harbor-7', 'Harbor-7 ')).toEqual(['PASSWORDS_MATCH'])
})

it('accepts the same special characters as the server', () => {
  const printable = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index))
  expect(printable.filter((character) => getValidation({ key: 'SPECIAL_CHARS' }, character, '')).join('')).toBe(
    '!#$%&()*+,-./:;<=>?@[]^_`{|}~',
  )
  expect(getDefaultRuleLabel({ key: 'MIN_LENGTH', ruleValue: 8 })).toBe('Password contains more than 8 characters')
})
