import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useState } from 'react'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { Tabs } from '@/app/widgets/Tabs'
import { useBlastActions } from '@/blasts/actions'
import { BLAST_FAMILIES, type Family } from '@/blasts/families'
import { FundsBand } from '@/blasts/funds/FundsBand'
import { useBlasts } from '@/blasts/queries'
import type { Blast } from '@/blasts/readBlast'
import { useAllTags } from '@/calls/lists'
import { usePickClient } from '@/calls/usePickClient'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { AddButton, ListBody } from '@/frames/ListScreen'
import { TitleMenu, useListMenu } from '@/frames/TitleMenu'
import { useSearch } from '@/frames/useSearch'
import { BlastIcon, BlastView } from './BlastView'
import { useMetrics } from './MetricsView'

export const BlastDashboard = () => <Dashboard family="oneTime" />
export const RecurringBlast = () => <Dashboard family="recurring" />
export const DripCampaign = () => <Dashboard family="drip" />

const dashboards = {
  BlastDashboard: BLAST_FAMILIES.oneTime,
  RecurringBlast: BLAST_FAMILIES.recurring,
  DripCampaign: BLAST_FAMILIES.drip,
}

/** The main screen of a blast family: the account's balance, and a tab each for blasts and templates. */
function Dashboard({ family }: { family: Family }) {
  const { title, tab, noun, icon, purpose, routes } = BLAST_FAMILIES[family]
  const { open } = useGo()
  const [shown, setShown] = useState<Blast['from']>('BLAST')
  const blasts = useBlasts(family)
  const templates = useBlasts(family, 'TEMPLATE')
  const tags = useAllTags()
  const search = useSearch('Search Templates')
  const { performanceOf, metricsSheet } = useMetrics()
  const { pickClient, clientSheet } = usePickClient()
  const actionsOf = useBlastActions('row', pickClient)

  // `useCallback` is needed: `useFocusEffect` runs again whenever it gets a new function.
  useFocusEffect(useCallback(() => setShown('BLAST'), []))

  const add = () => pickClient((clientId) => open(routes.editor, { clientId }))
  const sisters = useListMenu(dashboards, routes.dashboard)
  const lists = {
    BLAST: {
      list: blasts,
      empty: {
        icon,
        title: `No ${title.toLowerCase()} yet`,
        text: purpose,
        button: { title: strings.AddNew, onPress: add },
      },
    },
    TEMPLATE: {
      list: templates,
      search,
      searchIn: ({ name }: Blast) => [name],
      empty: {
        icon: 'file-alt',
        title: strings.NoTemplatesYet,
        text: strings.TemplatesSaveYouTimeLaterWhenReusingFrequentlyUsedTextBlasts,
      },
    },
  } as const

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={<TitleMenu title={title} subject={strings.MyCampaigns} options={sisters} />}
        left={<HeaderMenu />}
        right={<AddButton label={`New ${noun}`} onPress={add} />}
      />
      <FundsBand />
      <Tabs
        options={[
          { value: 'BLAST', title: tab },
          { value: 'TEMPLATE', title: strings.Templates },
        ]}
        value={shown}
        onChange={(chosen) => {
          search.onChange('')
          setShown(chosen)
        }}
      />
      <ListBody
        key={shown}
        {...lists[shown]}
        idOf={({ key }) => key}
        nameOf={({ name }) => name}
        leading={(blast) => <BlastIcon blast={blast} />}
        row={(blast) => <BlastView blast={blast} accountTags={tags.data} />}
        onPress={(data) => open(routes.detail, { data })}
        onLongPress="actions"
        actions={(blast) => [...actionsOf(blast), performanceOf(blast)]}
        refetchesBeforeEdit
      />
      {metricsSheet}
      {clientSheet}
    </ContainerComponent>
  )
}
