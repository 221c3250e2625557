import { strings } from '@/app/strings'
import { isEmail } from '@/app/stringUtils'
import { isOn } from '@/app/values'
import { check, required, type Check } from '@/frames/form'
import { isValidPassword } from '@/lib/strong-password/PasswordRules'
import type { CustomerTag } from '@/services/records'
import type { UserAccount, UserSaveRequest } from '@/services/users'

/** Stands for the appointment role "None" in the form. Not a number, so that it can't be the id of a real role. */
export const NONE = 'none'

const LONGEST_SIGNATURE = 250

/** Without `user`, returns the values for a new user. */
export const toValues = (user?: UserAccount) => ({
  firstName: user?.firstName ?? '',
  lastName: user?.lastName ?? '',
  phone: user?.phone ?? '',
  emailAddress: user?.emailAddress ?? '',
  username: user?.username ?? '',
  setsPassword: !user,
  password: '',
  confirmPassword: '',
  roleId: String(user?.roleId ?? ''),
  appointmentRoleId: user ? String(user.appointmentRoleId ?? '') || NONE : '',
  tagIds: user?.customerTags?.map(({ id }) => String(id)) ?? [],
  customSignatureStatus: isOn(user?.customSignatureStatus),
  customSignature: user?.customSignature ?? '',
})

export type Values = ReturnType<typeof toValues>

const ofPassword = (field: keyof Values, message: string, holds: (values: Values) => boolean) =>
  check<Values>(field, message, (values) => !values.setsPassword || holds(values))

export const checksOf = (user?: UserAccount): Check<Values>[] => [
  required('firstName', strings.PleaseEnterFirstName),
  required('lastName', strings.PleaseEnterLastName),
  required('emailAddress', strings.PleaseEnterEmail),
  check('emailAddress', strings.PleaseEnterValidEmail, ({ emailAddress }) => isEmail(emailAddress)),
  ofPassword('password', strings.PleaseEnterPassword, ({ password }) => password !== ''),
  ofPassword('confirmPassword', strings.PleaseEnterConfirmPassword, ({ confirmPassword }) => confirmPassword !== ''),
  ofPassword('password', strings.PleaseEnterValidPasword, (typed) =>
    isValidPassword(typed.password, typed.confirmPassword),
  ),
  // An existing user without a role can be saved without one.
  check('roleId', strings.PleaseSelectRole, ({ roleId }) => roleId !== '' || (user !== undefined && !user.roleId)),
  required('appointmentRoleId', strings.PleaseSelectAppointmentRole),
  check(
    'customSignature',
    `Please enter no more than ${LONGEST_SIGNATURE} characters.`,
    ({ customSignature }) => customSignature.length <= LONGEST_SIGNATURE,
  ),
]

const detailsOf = (values: Values) => ({
  firstName: values.firstName.trim(),
  lastName: values.lastName.trim(),
  phone: values.phone.trim(),
  emailAddress: values.emailAddress.trim(),
  username: values.username.trim(),
})

const rolesOf = ({ roleId, appointmentRoleId }: Values) => ({
  roleId,
  appointmentRoleId: appointmentRoleId === NONE ? '' : appointmentRoleId,
})

const signatureOf = ({ customSignatureStatus, customSignature }: Values) => ({ customSignatureStatus, customSignature })

export const toRequest = (values: Values, user?: UserAccount): UserSaveRequest => ({
  ...detailsOf(values),
  ...(values.setsPassword && { password: values.password, confirmPassword: values.confirmPassword }),
  ...rolesOf(values),
  ...(user ? { id: user.userId, userId: user.userId, ...signatureOf(values) } : { id: '0' }),
  tagIds: values.tagIds.join(',') || undefined,
})

/** The user's record after a save. The names of the chosen tags come from `tags`. */
export const toRecord = (values: Values, user: UserAccount, tags: CustomerTag[] = []): UserAccount => ({
  ...user,
  ...detailsOf(values),
  ...rolesOf(values),
  ...signatureOf(values),
  customerTags: values.tagIds.map(
    (id) => [...tags, ...(user.customerTags ?? [])].find((tag) => String(tag.id) === id) ?? { id },
  ),
})
