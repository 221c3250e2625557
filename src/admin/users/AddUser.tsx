import { RequiredNote } from '@/admin/RequiredNote'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { fullName, isSameId } from '@/app/values'
import { tagChoice, tagChoices } from '@/app/widgets/choices'
import { ownAccount, useClientTags } from '@/calls/lists'
import { leaveSession } from '@/calls/runCall'
import { Editor, WithRecord, type Mode } from '@/frames/Editor'
import { useForm, useValue } from '@/frames/form'
import { Fields, MultiChoiceField, type FieldRow } from '@/frames/FormFields'
import { updateSignatureDetails } from '@/services/auth'
import type { ServiceResult } from '@/services/send'
import { createNewUser, updateUser, updateUserProfile, type UserAccount, type UserSaveRequest } from '@/services/users'
import { useOwnUser, usersChanged } from './queries'
import { AppointmentRole, PasswordChange, Passwords, Role, Signature } from './UserFields'
import { checksOf, toRecord, toRequest, toValues, type Values } from './userForm'

type FormType = {
  parts: readonly ('note' | 'passwordChange' | 'passwords' | 'signature')[]
  /** Without `saving`, the form is read-only. */
  saving?: { title: string; button: string; send: (fields: UserSaveRequest) => Promise<ServiceResult>; done: string }
}

const formTypes = {
  ADD: {
    parts: ['note', 'passwords'],
    saving: { title: strings.NewUser, button: strings.Save, send: createNewUser, done: 'User created successfully' },
  },
  VIEW: { parts: ['signature'] },
  EDIT: {
    parts: ['note', 'passwordChange', 'passwords', 'signature'],
    saving: { title: strings.Edit, button: strings.Update, send: updateUser, done: 'User updated successfully' },
  },
  PROFILE: {
    parts: ['passwordChange', 'passwords', 'signature'],
    saving: {
      title: strings.UserProfile,
      button: strings.Update,
      send: updateUserProfile,
      done: 'User profile updated successfully',
    },
  },
} satisfies Record<string, FormType>

const details: FieldRow<Values>[] = [
  { name: 'firstName', label: strings.FirstName, kind: 'name', star: true },
  { name: 'lastName', label: strings.LastName, kind: 'name', star: true },
  { name: 'phone', label: strings.Mobile, kind: 'digits' },
  { name: 'emailAddress', label: strings.Email, kind: 'email', star: true },
  { name: 'username', label: strings.Username, kind: 'username', star: true },
]

const SIGN_OUT_QUESTION = 'Changing the password will logout the user from all the devices. Do you wish to continue?'

/** Adds, shows and changes a user of the account, or the signed-in user's own profile. */
export function AddUser() {
  const params = useParams<'AddUser'>()
  if (params.forLogin) return <OwnProfile />
  return <UserForm type={formTypes[params.forWhat]} user={params.data} />
}

const OwnProfile = () => (
  <WithRecord title={strings.UserProfile} record={useOwnUser()}>
    {(user) => <UserForm type={formTypes.PROFILE} user={user} />}
  </WithRecord>
)

function UserForm({ type: { parts, saving }, user }: { type: FormType; user?: UserAccount }) {
  const { open, updateView } = useGo()
  const form = useForm(() => toValues(user))
  const tags = useClientTags(ownAccount)
  const isOneself = isSameId(useStore('user').user.userDetail?.userId, user?.userId)
  const setsPassword = useValue(form, (values) => values.setsPassword)

  const mode: Mode<Values> = saving
    ? {
        ...saving,
        question: user && setsPassword ? SIGN_OUT_QUESTION : undefined,
        save: (values) => saving.send(toRequest(values, user)),
        keepsView: true,
        // Users who change their own account are signed out, which closes this screen.
        stays: isOneself,
      }
    : {
        title: fullName(user),
        edit: () => user && open('AddUser', { forWhat: 'EDIT', data: user }),
      }

  const onSaved = () => {
    if (isOneself) return signInAgain(form.get())
    if (user) updateView('AddUser', { data: toRecord(form.get(), user, tags.data) })
    return usersChanged()
  }

  return (
    <Editor form={form} mode={mode} checks={checksOf(user)} onSaved={onSaved}>
      {parts.includes('note') && <RequiredNote more={strings.PleaseCommunicate} />}
      <Fields form={form} rows={details} />
      {parts.includes('passwordChange') && <PasswordChange form={form} />}
      {parts.includes('passwords') && <Passwords form={form} />}
      <Role form={form} />
      <AppointmentRole form={form} user={user} />
      <MultiChoiceField
        form={form}
        name="tagIds"
        label={strings.NotifyForTag}
        placeholder={strings.SelectTag}
        choices={tagChoices(tags)}
        known={user?.customerTags?.map(tagChoice)}
      />
      {parts.includes('signature') && <Signature form={form} />}
    </Editor>
  )
}

/** Signs the user out, because the session's name, rights and signature are only updated at a sign-in. */
const signInAgain = ({ customSignature, customSignatureStatus }: Values) =>
  updateSignatureDetails({ signature: customSignature, isSignature: customSignatureStatus }).finally(leaveSession)
