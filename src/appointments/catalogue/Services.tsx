/*
 * Shows services and categories through one list component, with the differences between them kept
 * in the `kinds` table. The chosen tab picks the entry of that table, the search and the list that
 * are passed on. A row opens the editor of its kind to view or edit the record, and deleting goes
 * through the kind's own call. The add button in the header first asks for the kind, while the
 * button of an empty list adds to the current tab.
 */
import { useState } from 'react'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { ContainerComponent } from '@/app/widgets/Frame'
import { Options } from '@/app/widgets/Options'
import { Tabs } from '@/app/widgets/Tabs'
import { AppointmentHeader } from '@/appointments/AppointmentHeader'
import { categoriesChanged, servicesChanged, useCategoryPages, useServicePages } from '@/appointments/queries'
import { RowHead } from '@/frames/ListRow'
import { ListBody } from '@/frames/ListScreen'
import { deleteAction, editAction } from '@/frames/rowActions'
import { useSearch } from '@/frames/useSearch'
import { deleteService, deleteServiceCategory, type AppointmentService } from '@/services/serviceCatalog'

/**
 * `as const` keeps the editor names as literals, so that `open` receives exact route names instead
 * of any string. Both kinds need the same keys, because the screen reads them without knowing the
 * tab.
 */
const kinds = {
  services: {
    title: strings.Services,
    editor: 'AddService',
    add: strings.NewService,
    icon: 'concierge-bell',
    none: 'No services yet',
    remove: deleteService,
    changed: servicesChanged,
    // A service without a duration is shown with 0 minutes.
    subtitle: ({ duration }: AppointmentService) => `${duration ?? 0} ${strings.Minutes}`,
  },
  categories: {
    title: strings.Categories,
    editor: 'AddCategory',
    add: strings.NewCategories,
    icon: 'folder',
    none: 'No categories yet',
    remove: deleteServiceCategory,
    changed: categoriesChanged,
    subtitle: undefined,
  },
} as const

type Kind = keyof typeof kinds

/**
 * Sets the order of the tabs, and of the choices in the add menu.
 */
const tabs = (['services', 'categories'] as const).map((value) => ({ value, title: kinds[value].title }))

/** Lists the services that can be booked, and their categories. Each tab keeps its own search and rows. */
export function Services() {
  const { open } = useGo()
  // Also the key of the list body, so a switch mounts a new one. The searches and lists survive it
  // because they are held in this component.
  const [tab, setTab] = useState<Kind>('services')
  const [isAdding, setAdding] = useState(false)
  // Hooks have to run in the same order on every render, so both searches and both lists are set
  // up whichever tab is open.
  const searches = { services: useSearch(strings.SearchService), categories: useSearch(strings.SearchCategory) }
  const lists = {
    services: useServicePages(searches.services.settledText.trim()),
    categories: useCategoryPages(searches.categories.settledText.trim()),
  }
  const { editor, icon, none, remove, changed, subtitle } = kinds[tab]

  const adding = (kind: Kind) => ({
    title: kinds[kind].add,
    // The add menu offers both kinds on either tab. Switching first means that the user comes back
    // to the list that the new record belongs to.
    run() {
      setTab(kind)
      open(kinds[kind].editor, { forWhat: 'ADD' })
    },
  })
  const { title: addTitle, run: add } = adding(tab)

  return (
    <ContainerComponent>
      <AppointmentHeader of="Services" onPressAdd={() => setAdding(true)} />
      <Tabs options={tabs} value={tab} onChange={setTab} />
      <ListBody<AppointmentService>
        key={tab}
        list={lists[tab]}
        search={searches[tab]}
        idOf={({ id }) => id}
        row={(record) => <RowHead title={record.name} subtitle={subtitle?.(record)} />}
        nameOf={({ name }) => name ?? ''}
        onPress={(data) => open(editor, { forWhat: 'VIEW', data })}
        actions={(data) => [
          editAction(() => open(editor, { forWhat: 'EDIT', data })),
          deleteAction({ send: () => remove(data.id), changed }),
        ]}
        empty={{ icon, title: none, button: { title: addTitle, onPress: add } }}
      />
      <Options
        open={isAdding}
        title={strings.Services}
        options={tabs.map(({ value }) => ({ ...adding(value), icon: kinds[value].icon }))}
        onClosed={() => setAdding(false)}
      />
    </ContainerComponent>
  )
}
