import { StyleSheet, View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { color, listColumn, radius, space } from '@/app/theme'
import { fullName } from '@/app/values'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Avatar } from '@/app/widgets/Avatar'
import { SectionTitle } from '@/app/widgets/Layout'
import { TagChips } from '@/app/widgets/Tags'
import { keys } from '@/calls/keys'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { ContactView } from '@/contacts/ContactView'
import { ListScreen } from '@/frames/ListScreen'
import { getGroupContacts } from '@/services/groupTexts'
import type { ContactRecord } from '@/services/records'
import { Portrait, PORTRAIT_SIZE } from './ContactWidgets'

/** The screen with the members of a group conversation. */
export function GroupInfo() {
  const { customerPhoneNumber: groupId, officeId, clientId, tags } = useParams<'GroupInfo'>().user
  const { open } = useGo()
  const members = useQuery({
    queryKey: [...keys.contacts, 'group', groupId],
    queryFn: () => dataOf(getGroupContacts(groupId)),
  })
  const count = members.data?.length ?? 0

  const view = (member: ContactRecord) =>
    open('UserInfo', {
      user: { officeId, clientId, customerPhoneNumber: member.mobile ?? '', customerFullName: fullName(member) },
    })

  return (
    <ListScreen
      title={strings.GroupDetails}
      list={members}
      idOf={(member) => `${member.mobile} ${fullName(member)}`}
      above={
        count > 0 && (
          <View style={styles.above}>
            <Portrait title={`${count} ${strings.Contacts}`}>
              <View style={styles.circle}>
                <AppIcon name="users" size={34} />
              </View>
            </Portrait>
            <TagChips tags={tags} />
            <SectionTitle>{strings.Contacts}</SectionTitle>
          </View>
        )
      }
      leading={(member) => <Avatar name={fullName(member)} phone={member.mobile ?? ''} />}
      row={(member) => <ContactSummaryRow title={fullName(member)} mobile={member.mobile ?? ''} />}
      onPress={view}
      empty={{ icon: 'users', title: 'This group has no members' }}
    />
  )
}

const ContactSummaryRow = ({ title, mobile }: { title: string; mobile: string }) => (
  <View style={styles.member}>
    <View style={styles.who}>
      <ContactView name={title} phone={mobile} />
    </View>
    <AppIcon name="chevron-right" size={14} />
  </View>
)

const styles = StyleSheet.create({
  above: { ...listColumn, gap: space.m, padding: space.l, paddingBottom: space.xs },
  circle: {
    width: PORTRAIT_SIZE,
    height: PORTRAIT_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.themeIconBg,
  },
  member: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  who: { flex: 1 },
})
