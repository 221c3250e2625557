import { useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Fact, ReportList } from '@/admin/reports/ReportList'
import { history, type Pair } from '@/admin/reports/reports'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { color, listColumn, radius, space } from '@/app/theme'
import { AppIcon, type IconName } from '@/app/widgets/AppIcon'
import { IconButton } from '@/app/widgets/IconButton'
import { Text } from '@/app/widgets/Text'
import { currentData } from '@/calls/useQuery'
import { FailedLine, PayNow } from './PayNow'
import { billingChanged, useActiveCredits, useCards, useNextBill } from './queries'

/** Shows what is due, how the account pays, and what it has paid so far. */
export function BillingHistory() {
  const [isCollapsed, setCollapsed] = useState(false)

  const renderAbove = (exportButton: ReactNode) => (
    <>
      <View style={styles.band}>
        <View style={styles.cards}>
          <View style={styles.card}>
            <Heading icon="money-check-alt" title={strings.CurrentPayment} />
            <PayNow />
          </View>
          <View style={styles.card}>
            <Heading icon="file-invoice-dollar" title={strings.BillingInformation} />
            <BillingInformation />
          </View>
        </View>
      </View>
      <View style={styles.history}>
        <Heading icon="history" title={strings.History}>
          {exportButton}
          <IconButton
            icon={isCollapsed ? 'chevron-right' : 'chevron-down'}
            size={16}
            label={isCollapsed ? 'Show history' : 'Hide history'}
            onPress={() => setCollapsed(!isCollapsed)}
          />
        </Heading>
      </View>
    </>
  )

  return <ReportList report={history} page={{ renderAbove, isCollapsed, refresh: billingChanged }} />
}

function BillingInformation() {
  const { open } = useGo()
  const [nextBill, cards, credits] = [useNextBill(), useCards(), useActiveCredits()]
  const failed = [nextBill, cards, credits].filter(({ data, isError, isFetching }) => !data && isError && !isFetching)
  const nextBillingDate = nextBill.data?.nextBillingDate
  const cardNumber = cards.isPending ? undefined : cards.data?.[0]?.cardNumber

  return (
    <View>
      <Line pair={[strings.BillingCycle, nextBillingDate && '1st of every month']} />
      <Line pair={[strings.NextBillDate, nextBillingDate]} />
      <Line pair={[strings.PaymentMethod, cardNumber]}>
        {cardNumber ? (
          <IconButton
            icon="pen"
            size={15}
            color={color.themeBlue}
            label="Change payment method"
            onPress={() => open('PaymentInfo')}
            style={styles.pen}
          />
        ) : null}
      </Line>
      <Line pair={[strings.TextingCredits, currentData(credits)?.totalCreditBalance || '']} />
      {failed.length > 0 && <FailedLine what="Some of this" onRetry={() => failed.map(({ refetch }) => refetch())} />}
    </View>
  )
}

const Line = ({ pair, children }: { pair: Pair; children?: ReactNode }) => (
  <View style={styles.line}>
    <Fact pair={pair} isFirst />
    {children}
  </View>
)

const Heading = ({ icon, title, children }: { icon: IconName; title: string; children?: ReactNode }) => (
  <View style={styles.heading}>
    <AppIcon name={icon} size={16} color={color.themeBlue} style={styles.icon} />
    <Text as="strongName" accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    {children}
  </View>
)

const styles = StyleSheet.create({
  band: { borderBottomWidth: 1, borderColor: color.hairline, backgroundColor: color.themeLightGray },
  cards: { ...listColumn, flexDirection: 'row', flexWrap: 'wrap', gap: space.m, padding: space.l },
  card: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 320,
    gap: space.m,
    padding: space.l,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.hairline,
    backgroundColor: color.white,
  },
  history: {
    ...listColumn,
    paddingLeft: space.l,
    paddingVertical: space.xs,
    borderBottomWidth: 1,
    borderColor: color.hairline,
  },
  heading: { flexDirection: 'row', alignItems: 'center' },
  icon: { width: 20, marginRight: space.s, textAlign: 'center' },
  title: { flex: 1 },
  line: { minHeight: 28, flexDirection: 'row', alignItems: 'center' },
  pen: { marginVertical: -space.s, marginRight: -space.m },
})
