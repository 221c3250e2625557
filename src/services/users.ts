import type { CustomerTag, Flag, Id, Sparse } from './records'
import { dataList, get, post, type Reply, unconfirmedWarning } from './send'

/** A member of the account's staff. */
export type UserAccount = { userId: Id } & Sparse<{
  firstName: string
  lastName: string
  phone: string
  emailAddress: string
  username: string
  roleId: Id
  appointmentRoleId: Id
  /** The user is notified of conversations with these tags. */
  customerTags: CustomerTag[]
  customSignatureStatus: Flag
  customSignature: string
}>

export type UserRole = { roleId: Id } & Sparse<{ roleName: string }>

export type UserSaveRequest = {
  firstName: string
  lastName: string
  phone: string
  emailAddress: string
  username: string
  password?: string
  confirmPassword?: string
  roleId: string
  /** An empty value deletes all of the user's appointments. */
  appointmentRoleId: string
  id: Id
  userId?: Id
  customSignatureStatus?: boolean
  customSignature?: string
  /** Without `tagIds` the server removes all of the user's tags. */
  tagIds?: string
}

/**
 * Loads the signed-in user's record. A reply without it is a failure: otherwise saving an empty form would overwrite
 * the real record.
 */
export const getUser = () =>
  get(
    'getUser',
    {},
    {
      tokenIn: 'header',
      succeeded: ({ status, data }: Reply & { data: UserAccount }) => status === 'success' && data?.userId != null,
      data: ({ data }) => data,
    },
  )

export const getAllUsersList = () =>
  get('getAllUsers', {}, { data: (reply: Sparse<{ userList: UserAccount[] }>) => reply.userList ?? [] })

export const getAllRoleList = () =>
  get('getRoles', {}, { data: (reply: Sparse<{ roleList: UserRole[] }>) => reply.roleList ?? [] })

/** The roles for the appointment calendar */
export const getAllUsersRoleList = () => get('getAllAppointmentUserRoles', {}, { data: dataList<UserRole> })

export const createNewUser = (fields: UserSaveRequest) =>
  post('createUser', fields, { onceOnly: unconfirmedWarning('user', 'the list of users') })

export const updateUser = (fields: UserSaveRequest) => post('updateUser', fields)

export const updateUserProfile = (fields: UserSaveRequest) => post('updateUserProfile', fields)

export const deleteUser = (fields: { userId: Id }) => post('deleteUser', fields)
