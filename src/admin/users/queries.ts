import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { getAllRoleList, getAllUsersList, getAllUsersRoleList, getUser } from '@/services/users'

export const useUsers = () => useQuery({ queryKey: keys.users, queryFn: () => dataOf(getAllUsersList()) })

export const useOwnUser = () => useQuery({ queryKey: ['ownUser'], queryFn: () => dataOf(getUser()), gcTime: 0 })

export const useRoles = () => useQuery({ queryKey: ['roles', 'account'], queryFn: () => dataOf(getAllRoleList()) })

export const useAppointmentRoles = () =>
  useQuery({ queryKey: ['roles', 'appointments'], queryFn: () => dataOf(getAllUsersRoleList()) })

/** Also refetches the calendar: deleting a user, or removing their appointment role, deletes their appointments. */
export const usersChanged = () => Promise.all([changed(keys.users), changed(keys.schedule), changed(keys.providers)])
