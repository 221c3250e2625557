import { useGo } from '@/app/navigation/go'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { joinWords } from '@/app/values'
import { ownAccount, useOfficeDetails } from '@/calls/lists'
import { RowHead, RowLine } from '@/frames/ListRow'
import { ListScreen } from '@/frames/ListScreen'
import { officesTitle } from '@/frames/menuBuilder'
import { editAction } from '@/frames/rowActions'
import type { OfficeDetail } from '@/services/offices'

/** Lists the account's offices. The app can change offices, but not add or delete them. */
export function Offices() {
  const { open } = useGo()
  const offices = useOfficeDetails(ownAccount)
  const title = officesTitle(useStore('user').user.terminology)

  return (
    <ListScreen
      title={title}
      list={offices}
      idOf={({ officeId }) => officeId}
      row={(office) => <OfficeView office={office} />}
      onPress={(data) => open('AddOffice', { forWhat: 'VIEW', data })}
      actions={(data) => [editAction(() => open('AddOffice', { forWhat: 'EDIT', data }))]}
      empty={{ icon: 'building', title: `No ${title.toLowerCase()} yet` }}
    />
  )
}

const OfficeView = ({ office }: { office: OfficeDetail }) => (
  <>
    <RowHead title={office.name} />
    <RowLine label={strings.Manager}>{joinWords(office.managerFirstName, office.managerLastName)}</RowLine>
    <RowLine label={strings.ManagerCell}>{office.managerCellPhoneNumber}</RowLine>
    <RowLine label={strings.OfficePhone}>{office.officePhoneNumber}</RowLine>
    <RowLine label={strings.VerdaloNumber}>{office.mossgatePhoneNumber}</RowLine>
  </>
)
