import { ScrollView, StyleSheet, View } from 'react-native'
import { showRange } from '@/admin/reports/FilterView'
import { useFiltered } from '@/admin/reports/useFiltered'
import { useOnReturn } from '@/app/navigation/useOnReturn'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { officeChoices } from '@/app/widgets/choices'
import { ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { MayBeOutdated, NotLoaded } from '@/app/widgets/ListFaces'
import { Text } from '@/app/widgets/Text'
import { useOffices } from '@/calls/lists'
import { silently } from '@/calls/queries'
import { useFilter } from '@/frames/form'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { getSystemActivityData, type SystemActivityReport } from '@/services/systemActivity'
import {
  activitiesOf,
  ALL_OFFICES,
  filledRows,
  lastDays,
  manageChartData,
  toQuery,
  type DashboardActivity,
  type DashboardFilter,
} from './activity'
import { ActivityChart } from './ActivityChart'
import { ActivityTable, useRowsInView } from './ActivityTable'
import { DashboardFilterView } from './DashboardFilterView'
import { KeyFigures } from './KeyFigures'

/** Shows what the account has sent and received: key figures, and a chart and a table by day. */
export function Dashboard() {
  const { user } = useStore('user')
  const activities = activitiesOf(user)
  const offices = useOffices()
  const form = useFilter<DashboardFilter>(() => ({
    office: ALL_OFFICES,
    timeFrame: '30',
    ...lastDays(30),
    metrics: activities.map(({ code }) => code),
  }))
  const { query, applied, reload, apply } = useFiltered(['systemActivity'], form, (filter) =>
    getSystemActivityData(toQuery(filter, activities)),
  )

  // Also refetches the offices, because the chosen one may have been renamed or closed meanwhile.
  useOnReturn(async () => {
    const fresh = await offices.refetch(silently)
    if (fresh.isError) return
    for (const filter of [form, applied]) {
      filter.set({ office: officeChoices(fresh).data?.find(({ id }) => id === filter.get().office.id) ?? ALL_OFFICES })
    }
    await reload(silently)
  })

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={strings.Dashboard}
        left={<HeaderMenu />}
        right={
          <DashboardFilterView
            form={form}
            offices={officeChoices(offices)}
            activities={activities}
            onPressApply={apply}
          />
        }
      />
      {query.data ? (
        <Figures {...query.data} activities={activities} />
      ) : (
        <NotLoaded
          what="The figures"
          query={{ isError: query.isError, isFetching: query.isFetching, refetch: reload }}
        />
      )}
      <MayBeOutdated query={query} />
    </ContainerComponent>
  )
}

type FiguresProps = { filter: DashboardFilter; result: SystemActivityReport; activities: DashboardActivity[] }

/** Shows one report, with the office and the dates for which it was requested. */
function Figures({ filter, result, activities }: FiguresProps) {
  const rows = filledRows(result.systemActivityTable)
  const inView = useRowsInView()
  return (
    <ScrollView
      tabIndex={0}
      onScroll={inView.onScroll}
      scrollEventThrottle={16}
      style={styles.ground}
      contentContainerStyle={styles.page}
    >
      <View style={[styles.card, styles.padded]}>
        <Heading title={filter.office.title} detail={showRange(filter)} />
        <KeyFigures kpiData={result.kpiData ?? {}} />
      </View>
      <View style={[styles.card, styles.padded]}>
        <Heading title={`Daily Activity for ${filter.office.title}`} />
        <ActivityChart key={showRange(filter)} {...manageChartData(result.systemActivityTable, activities)} />
      </View>
      {rows.length > 0 && (
        <View onLayout={inView.onTableLayout} style={styles.card}>
          <ActivityTable rows={rows} inView={inView} />
        </View>
      )}
    </ScrollView>
  )
}

const Heading = ({ title, detail }: { title: string; detail?: string }) => (
  <View style={styles.heading}>
    <Text as="strongName" accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    {detail ? (
      <Text as="small" style={styles.range}>
        {detail}
      </Text>
    ) : null}
  </View>
)

const styles = StyleSheet.create({
  ground: { backgroundColor: color.themeLightGray },
  page: { gap: space.m, padding: space.l },
  card: {
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.hairline,
    backgroundColor: color.white,
    overflow: 'hidden',
  },
  padded: { gap: space.l, padding: space.l },
  heading: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    columnGap: space.m,
  },
  title: { flexShrink: 1 },
  range: { color: color.hint },
})
