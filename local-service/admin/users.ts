import { diaryOf } from '../appointments/diary'
import { tagRecord } from '../content/tags'
import { filled, flag, ids, oneOf, optional, text, tokenId, whole, type Values } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal, WrongRequest } from '../core/refusals'
import { endSessionsOf, renameSessions } from '../core/sessions'
import { accountOf, nextId, state, type Client, type User } from '../core/state'
import { isStrong } from '../session/passwords'
import { roles, userOf } from '../session/sample'
import { assertMay, tagIdsIn } from './checks'

/** The roles that an account can give to its users. Partner and support roles can't be given in the app. */
const accountRoles = [roles.owner, roles.manager, roles.staff]

const PROVIDER = '2'

const appointmentRoles = [
  { roleId: 1, roleName: 'Administrator' },
  { roleId: 2, roleName: 'Provider' },
  { roleId: 3, roleName: 'Secretary' },
]

/** User details that only the screens for managing users show */
interface Duties {
  appointmentRoleId: string
  tagIds: number[]
  /** The id of the user's calendar on the appointment server */
  providerId?: string
}

const sampleDuties: Record<string, Partial<Duties>> = {
  owner: { tagIds: [3, 8] },
  staff: { tagIds: [2, 5, 7] },
  // 9 is a role that no longer exists, so that the app is tried with one.
  mfa: { appointmentRoleId: '9' },
}

const duties = new WeakMap<User, Duties>()

function dutiesOf(user: User, client: Client): Duties {
  const provider = diaryOf(client).providers.find(
    ({ first_name, last_name }) => first_name === user.firstName && last_name === user.lastName,
  )
  const known = duties.get(user) ?? {
    appointmentRoleId: provider ? PROVIDER : '',
    tagIds: [],
    providerId: provider?.id,
    ...sampleDuties[user.username],
  }
  duties.set(user, known)
  return known
}

/** The account's users. Leaves out the "mfa-…" twins, which exist only for trying out one-time codes. */
const peopleOf = ({ id }: Client) =>
  [...state.users.values()].filter(
    (user) => !user.isSupport && user.clientIds.includes(id) && !(user.asksForCode && user.username.startsWith('mfa-')),
  )

function personOf(client: Client, userId: number) {
  const person = peopleOf(client).find((user) => user.userId === userId)
  if (!person) throw new Refusal('This user no longer exists.')
  return person
}

function userRecord(user: User, client: Client) {
  const { appointmentRoleId, tagIds } = dutiesOf(user, client)
  return {
    userId: user.userId,
    firstName: user.firstName,
    lastName: user.lastName,
    phone: user.phone,
    emailAddress: user.email,
    username: user.username,
    roleId: Number(user.role.roleId),
    appointmentRoleId,
    customerTags: client.tags.filter(({ id }) => tagIds.includes(id)).map((tag) => tagRecord(client, tag)),
    customSignatureStatus: user.hasSignatureOn,
    customSignature: user.signature,
  }
}

function deleteAppointments(user: User, client: Client) {
  const diary = diaryOf(client)
  const { providerId } = dutiesOf(user, client)
  diary.appointments = diary.appointments.filter(({ provider }) => provider.id !== providerId)
}

const common = {
  tokenId,
  firstName: filled,
  lastName: filled,
  phone: text,
  emailAddress: filled,
  username: text,
  password: optional(text),
  confirmPassword: optional(text),
  roleId: text,
  appointmentRoleId: text,
  tagIds: optional(ids),
}

const update = { ...common, id: whole, userId: whole, customSignatureStatus: flag, customSignature: text }

/** Checks all fields before it changes any. Users may keep a role that can no longer be given. */
function save(person: User, client: Client, sent: Values<typeof common>) {
  const own = dutiesOf(person, client)
  const { password, appointmentRoleId } = sent
  const username = sent.username.trim().toLowerCase()
  const role = [person.role, ...accountRoles].find(({ roleId }) => roleId === sent.roleId)
  const allowed = ['', own.appointmentRoleId, ...appointmentRoles.map(({ roleId }) => String(roleId))]
  if (!username) throw new Refusal('Please enter a username.')
  if ((state.users.get(username) ?? person) !== person) throw new Refusal('This username is already taken.')
  if (!role || !allowed.includes(appointmentRoleId)) throw new Refusal('This role doesn’t exist.')
  if (password !== sent.confirmPassword) throw new Refusal('The passwords don’t match.')
  if (password && !isStrong(password)) throw new Refusal('The password must follow the rules shown.')
  const tagIds = tagIdsIn(client, sent.tagIds)

  if (appointmentRoleId === '') deleteAppointments(person, client)
  Object.assign(own, { appointmentRoleId, tagIds })
  if (username !== person.username) {
    state.users.delete(person.username)
    renameSessions(person.username, username)
  }
  const { firstName, lastName, phone, emailAddress: email } = sent
  state.users.set(username, Object.assign(person, { username, firstName, lastName, phone, email, role }))
  if (password) {
    Object.assign(person, { password, passwordExpired: false })
    endSessionsOf(username)
  }
  return {}
}

function saveChanges(person: User, client: Client, sent: Values<typeof update>) {
  if (sent.id !== person.userId || sent.userId !== person.userId)
    throw new WrongRequest('id and userId must both name the user who is saved.')
  if (sent.customSignature.length > 250) throw new Refusal('This signature is too long.')
  save(person, client, sent)
  Object.assign(person, { signature: sent.customSignature, hasSignatureOn: sent.customSignatureStatus })
  return {}
}

export const userEndpoints = [
  endpoint('GET mossgate/getRoles.json', {
    query: { tokenId },
    answer: () => ({ roleList: accountRoles.map(({ roleId, roleName }) => ({ roleId, roleName })) }),
  }),

  endpoint('GET mossgate/appointment/getAllAppointmentUserRoles.json', {
    query: { tokenId },
    answer: () => ({ data: appointmentRoles }),
  }),

  endpoint('GET mossgate/getUsers.json', {
    query: { tokenId },
    answer({ clients, user }) {
      assertMay(user, 'Users')
      const client = accountOf(clients)
      // Partners work on the account too, but aren't the business's own users.
      const people = peopleOf(client)
        .filter(({ role }) => accountRoles.includes(role))
        .sort((one, other) => one.userId - other.userId)
      return { userList: people.map((person) => userRecord(person, client)) }
    },
  }),

  endpoint('GET mossgate/getUser.json', {
    answer: ({ clients, user }) => ({ data: userRecord(user, accountOf(clients)) }),
  }),

  endpoint('POST mossgate/createUser.json', {
    query: { ...common, password: filled, confirmPassword: filled, id: oneOf('0') },
    answer({ clients, user, query }) {
      assertMay(user, 'Users')
      const client = accountOf(clients)
      const person = userOf('', { name: ['', ''], role: 'staff', clientIds: [client.id] }, nextId())
      return save({ ...person, signature: '', hasSignatureOn: false }, client, query)
    },
  }),

  endpoint('POST mossgate/updateUser.json', {
    query: update,
    answer({ clients, user, query }) {
      assertMay(user, 'Users')
      const client = accountOf(clients)
      return saveChanges(personOf(client, query.userId), client, query)
    },
  }),

  endpoint('POST mossgate/updateUserProfile.json', {
    query: update,
    answer({ clients, user, query }) {
      if (query.roleId !== user.role.roleId) assertMay(user, 'Users')
      return saveChanges(user, accountOf(clients), query)
    },
  }),

  endpoint('POST mossgate/deleteUser.json', {
    query: { tokenId, userId: whole },
    answer({ clients, user, query }) {
      assertMay(user, 'Users')
      const client = accountOf(clients)
      const person = personOf(client, query.userId)
      if (person === user) throw new Refusal('You can’t delete yourself.')
      deleteAppointments(person, client)
      state.users.delete(person.username)
      endSessionsOf(person.username)
      return {}
    },
  }),
]
