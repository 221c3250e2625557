import { useState } from 'react'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { ContainerComponent } from '@/app/widgets/Frame'
import { Tabs } from '@/app/widgets/Tabs'
import { AppointmentHeader } from '@/appointments/AppointmentHeader'
import { nameOf } from '@/appointments/names'
import { useProviderPages, useSecretaryPages } from '@/appointments/queries'
import { RowHead } from '@/frames/ListRow'
import { ListBody } from '@/frames/ListScreen'
import { editAction } from '@/frames/rowActions'
import { useSearch } from '@/frames/useSearch'
import type { Secretory } from '@/services/bookingSite'

const kinds = {
  providers: { title: strings.Providers, editor: 'AddProvider', none: 'No providers yet' },
  secretaries: { title: strings.Secretaries, editor: 'AddSecretory', none: 'No secretaries yet' },
} as const

const tabs = (['providers', 'secretaries'] as const).map((value) => ({ value, title: kinds[value].title }))

/** Lists the providers, and the secretaries who manage their calendars. Each tab keeps its own search and rows. */
export function ApptUsers() {
  const { open } = useGo()
  const [tab, setTab] = useState<keyof typeof kinds>('providers')
  const searches = { providers: useSearch(strings.SearchProvider), secretaries: useSearch(strings.SearchSecretaries) }
  const lists = {
    providers: useProviderPages(searches.providers.settledText.trim()),
    secretaries: useSecretaryPages(searches.secretaries.settledText.trim()),
  }
  const { editor, none } = kinds[tab]

  return (
    <ContainerComponent>
      <AppointmentHeader of="ApptUsers" />
      <Tabs options={tabs} value={tab} onChange={setTab} />
      <ListBody<Secretory>
        key={tab}
        list={lists[tab]}
        search={searches[tab]}
        idOf={({ id }) => id}
        row={(user) => <RowHead title={nameOf(user)} subtitle={user.email} />}
        onPress={(data) => open(editor, { forWhat: 'VIEW', data })}
        actions={(data) => [editAction(() => open(editor, { forWhat: 'EDIT', data }))]}
        empty={{ icon: 'users', title: none }}
      />
    </ContainerComponent>
  )
}
