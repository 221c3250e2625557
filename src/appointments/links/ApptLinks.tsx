import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { capitalizeFirstLetter } from '@/app/stringUtils'
import { joinWords } from '@/app/values'
import { AppointmentHeader } from '@/appointments/AppointmentHeader'
import { linksChanged, useLinks } from '@/appointments/queries'
import { RowHead } from '@/frames/ListRow'
import { ListScreen, withRows } from '@/frames/ListScreen'
import { deleteAction, editAction } from '@/frames/rowActions'
import { useSearch } from '@/frames/useSearch'
import { deleteLink, type BookingLink } from '@/services/bookingSite'
import { Address } from './Address'

/** Lists the links under which customers can book appointments. */
export function ApptLinks() {
  const { open } = useGo()
  const search = useSearch(strings.SearchLink)
  const links = useLinks(search.settledText.trim())
  const add = () => open('AddLinks')

  return (
    <ListScreen
      header={<AppointmentHeader of="ApptLinks" onPressAdd={add} />}
      list={{ ...withRows(links, (found) => found), isSearching: links.isPlaceholderData }}
      search={search}
      idOf={({ id }) => id}
      row={(link) => <LinkView {...link} />}
      nameOf={({ identifier }) => String(identifier ?? '')}
      onPress={(data) => open('AddLinks', { forWhat: 'VIEW', data })}
      actions={(data) => [
        editAction(() => open('AddLinks', { forWhat: 'EDIT', data })),
        deleteAction({ send: () => deleteLink(data.id), changed: linksChanged }),
      ]}
      empty={{ icon: 'link', title: 'No booking links yet', button: { title: strings.NewLink, onPress: add } }}
    />
  )
}

const LinkView = ({ identifier, language, service_name, booking_link }: BookingLink) => (
  <>
    <RowHead
      title={joinWords(identifier, language && `(${capitalizeFirstLetter(language)})`)}
      subtitle={service_name}
    />
    {booking_link ? <Address url={booking_link} isInRow /> : null}
  </>
)
