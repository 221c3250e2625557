import { StyleSheet } from 'react-native'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { textOf } from '@/app/values'
import { AppIcon } from '@/app/widgets/AppIcon'
import { choicesOf, toChoice, type QueryState } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { Switch } from '@/app/widgets/Switch'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { useField, useValue, type Form } from '@/frames/form'
import { ChoiceField, Field, InputField } from '@/frames/FormFields'
import { PasswordChecklist } from '@/lib/strong-password/PasswordChecklist'
import { useScreenPrivacy } from '@/platform/screenPrivacy'
import type { UserAccount, UserRole } from '@/services/users'
import { useAppointmentRoles, useRoles } from './queries'
import { useDeleteQuestion } from './useDeleteQuestion'
import { NONE, type Values } from './userForm'

type Props = { form: Form<Values> }

/** Enables and disables the password fields of a user who already has a password. */
export function PasswordChange({ form }: Props) {
  const { value: isOn, onChange } = useField(form, 'setsPassword')
  return (
    <Touchable
      accessibilityRole="switch"
      aria-checked={isOn}
      onPress={() => onChange(!isOn)}
      style={styles.change}
      pressed={styles.pressed}
    >
      <AppIcon name="pen" size={16} color={color.blueText} />
      <Text as="label" style={styles.changeText}>
        {strings.ClickEditPassword}
      </Text>
    </Touchable>
  )
}

export function Passwords({ form }: Props) {
  const isOn = useValue(form, ({ setsPassword }) => setsPassword)
  const password = useValue(form, (values) => values.password)
  const confirmation = useValue(form, ({ confirmPassword }) => confirmPassword)
  useScreenPrivacy()
  const both = { form, kind: 'newPassword', star: true, editable: isOn } as const
  return (
    <>
      <InputField {...both} name="password" label={strings.Password} />
      <InputField {...both} name="confirmPassword" label={strings.ConfirmPassword} />
      {isOn && <PasswordChecklist newPassword={password} confirmPassword={confirmation} />}
    </>
  )
}

const roleChoice = ({ roleId, roleName }: UserRole) => ({ id: roleId, title: roleName })

/** The choice for a role that isn't in the list. There is none while the list is loading. */
const unlistedRole = (id: string, { data, isFetching }: QueryState<unknown>) =>
  isFetching && !data ? [] : [{ id, title: `${strings.Role} ${id}` }]

export function Role({ form }: Props) {
  const roleId = useValue(form, (values) => values.roleId)
  const roles = choicesOf(useRoles(), roleChoice)
  // Partners and support users have a role that isn't in the account's list.
  const { role } = useStore('user').user
  const own = toChoice({ id: role?.roleId ?? '', title: role?.roleName })
  return (
    <ChoiceField
      form={form}
      name="roleId"
      label={strings.Role}
      star
      choices={roles}
      known={[own, ...unlistedRole(roleId, roles)]}
    />
  )
}

const none = { id: NONE, title: strings.None }

/** A record may have this id for "None". If the server lists a role with this id, the record means that role. */
const ID_OF_NONE = '4'

/** `user` is the saved record, if there is one. Taking away its appointment role deletes the user's appointments. */
export function AppointmentRole({ form, user }: Props & { user?: UserAccount }) {
  const { value, onChange, ...field } = useField(form, 'appointmentRoleId')
  const roles = choicesOf(useAppointmentRoles(), roleChoice)
  const { agreesToDelete, deleteDialog } = useDeleteQuestion()
  const isNone = (role: string) => role === ID_OF_NONE && roles.data?.every(({ id }) => id !== ID_OF_NONE)

  const onChoose = async (id: string) => {
    const savedRole = textOf(user?.appointmentRoleId)
    const deletes = id === NONE && savedRole !== '' && !isNone(savedRole)
    if (!deletes || (await agreesToDelete(form.get().username))) onChange(id)
  }

  return (
    <Field form={form} name="appointmentRoleId" label={strings.AppointmentsRole}>
      <SingleTag
        {...field}
        label={strings.AppointmentsRole}
        placeholder={strings.SelectAnOption}
        choices={{ ...roles, data: roles.data?.length ? [none, ...roles.data] : roles.data }}
        known={[none, ...unlistedRole(value, roles)]}
        value={isNone(value) ? NONE : value}
        onChange={(id) => void onChoose(id)}
      />
      {deleteDialog}
    </Field>
  )
}

export function Signature({ form }: Props) {
  const { value, onChange, disabled } = useField(form, 'customSignatureStatus')
  return (
    <InputField
      form={form}
      name="customSignature"
      label={strings.Signature}
      beside={!disabled && <Switch label={strings.Signature} value={value} onChange={onChange} />}
    />
  )
}

const styles = StyleSheet.create({
  change: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: space.m },
  changeText: { flex: 1, color: color.blueText },
  pressed: { opacity: 0.5 },
})
