import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { fullName, isSameId } from '@/app/values'
import { TagWrap } from '@/app/widgets/Tags'
import { RowHead, RowLine } from '@/frames/ListRow'
import { AddButton, ListScreen, withQuery } from '@/frames/ListScreen'
import { deleteAction, editAction, type RowAction } from '@/frames/rowActions'
import type { Id } from '@/services/records'
import { deleteUser, type UserAccount, type UserRole } from '@/services/users'
import { useAppointmentRoles, useRoles, usersChanged, useUsers } from './queries'
import { useDeleteQuestion } from './useDeleteQuestion'

const roleName = (roles: UserRole[] | undefined, id?: Id | null) =>
  roles?.find(({ roleId }) => isSameId(roleId, id))?.roleName

/** Lists the account's users and their roles. */
export function Users() {
  const { open } = useGo()
  const users = useUsers()
  const roles = useRoles()
  const appointmentRoles = useAppointmentRoles()
  const { agreesToDelete, deleteDialog } = useDeleteQuestion()
  const add = () => open('AddUser', { forWhat: 'ADD' })

  const deleting = ({ userId, username }: UserAccount): RowAction => {
    const action = deleteAction({
      question: undefined,
      send: () => deleteUser({ userId }),
      changed: usersChanged,
      done: 'User deleted successfully',
    })
    return { ...action, run: async () => (await agreesToDelete(username ?? '')) && action.run() }
  }

  return (
    <ListScreen
      title={strings.Users}
      right={<AddButton label={strings.NewUser} onPress={add} />}
      list={withQuery(withQuery(users, roles), appointmentRoles)}
      idOf={({ userId }) => userId}
      nameOf={fullName}
      row={(user) => (
        <UsersView
          name={fullName(user)}
          username={user.username}
          role={roleName(roles.data, user.roleId)}
          adminRole={roleName(appointmentRoles.data, user.appointmentRoleId)}
          tags={user.customerTags}
        />
      )}
      onPress={(data) => open('AddUser', { forWhat: 'VIEW', data })}
      actions={(data) => [editAction(() => open('AddUser', { forWhat: 'EDIT', data })), deleting(data)]}
      empty={{ icon: 'users', title: 'No users yet', button: { title: strings.NewUser, onPress: add } }}
    >
      {deleteDialog}
    </ListScreen>
  )
}

type RowProps = Partial<Record<'name' | 'username' | 'role' | 'adminRole', string | null>> & {
  tags: UserAccount['customerTags']
}

const UsersView = ({ name, username, role, adminRole, tags }: RowProps) => (
  <>
    <RowHead title={name} subtitle={username} />
    <RowLine label={strings.Role}>{role}</RowLine>
    <RowLine label={strings.AppointmentsRole}>{adminRole}</RowLine>
    <TagWrap label={`${strings.Tags}:`} tags={tags} />
  </>
)
