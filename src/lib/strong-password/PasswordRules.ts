type Check = {
  label: (ruleValue: number) => string
  passes: (password: string, confirmation: string, ruleValue: number) => boolean
}

const lengthOf = (text: string) => Array.from(text).length

const checks = {
  MIN_LENGTH: {
    label: (length) => `Password contains more than ${length} characters`,
    passes: (password, _confirmation, length) => lengthOf(password) >= length,
  },
  MAX_LENGTH: {
    label: (length) => `Password does not contain more than ${length} characters`,
    passes: (password, _confirmation, length) => password !== '' && lengthOf(password) <= length,
  },
  LOWERCASE_LETTER: {
    label: () => 'Password contains at least one lowercase letter',
    passes: (password) => /[a-z]/.test(password),
  },
  UPPERCASE_LETTER: {
    label: () => 'Password contains at least one uppercase letter',
    passes: (password) => /[A-Z]/.test(password),
  },
  NUMERIC: {
    label: () => 'Password contains at least one numeric',
    passes: (password) => /[0-9]/.test(password),
  },
  SPECIAL_CHARS: {
    label: () => 'Password contains at least one special character',
    // The server doesn't accept quotes and the backslash as special characters.
    passes: (password) => /[!#$%&()*+,\-./:;<=>?@[\]^_`{|}~]/.test(password),
  },
  PASSWORDS_MATCH: {
    label: () => 'Entered passwords are matching',
    passes: (password, confirmation) => password.trim() !== '' && password === confirmation,
  },
} satisfies Record<string, Check>

/** `ruleValue` is the length for the rules on length; `label` replaces the rule's default text. */
export type PasswordRule = { key: keyof typeof checks; ruleValue?: number; label?: string }

/** The default rules for new passwords. */
export const passwordRules: PasswordRule[] = [
  { key: 'MIN_LENGTH', ruleValue: 8 },
  { key: 'LOWERCASE_LETTER' },
  { key: 'UPPERCASE_LETTER' },
  { key: 'NUMERIC' },
  { key: 'SPECIAL_CHARS' },
  { key: 'PASSWORDS_MATCH' },
]

export const getDefaultRuleLabel = ({ key, ruleValue = 0 }: PasswordRule) => checks[key].label(ruleValue)

export const getValidation = ({ key, ruleValue = 0 }: PasswordRule, password: string, confirmation: string) =>
  checks[key].passes(password, confirmation, ruleValue)

/** Whether a new password passes all rules. */
export const isValidPassword = (password: string, confirmation: string, rules = passwordRules) =>
  rules.every((rule) => getValidation(rule, password, confirmation))
