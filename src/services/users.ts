import type { CustomerTag, Flag, Id, Sparse } from './records'
import { dataList, get, mayBeDone, post, type Reply } from './send'

/** Somebody who works in the account. */
export type UserAccount = { userId: Id } & Sparse<{
  firstName: string
  lastName: string
  phone: string
  emailAddress: string
  username: string
  roleId: Id
  appointmentRoleId: Id
  /** The tags whose conversations notify them */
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
  /** An empty one deletes all of the user's appointments. */
  appointmentRoleId: string
  id: Id
  userId?: Id
  customSignatureStatus?: boolean
  customSignature?: string
  /** Without them the user has no tags. */
  tagIds?: string
}

/** The signed-in user's own record. A reply without one is no success: saving an empty form would wipe the real one. */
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

/** The roles in the appointment calendar */
export const getAllUsersRoleList = () => get('getAllAppointmentUserRoles', {}, { data: dataList<UserRole> })

export const createNewUser = (fields: UserSaveRequest) =>
  post('createUser', fields, { onceOnly: mayBeDone('user', 'the list of users') })

export const updateUser = (fields: UserSaveRequest) => post('updateUser', fields)

export const updateUserProfile = (fields: UserSaveRequest) => post('updateUserProfile', fields)

export const deleteUser = (fields: { userId: Id }) => post('deleteUser', fields)
