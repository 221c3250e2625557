import { useEffect, type ReactNode } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import type { QueryState } from '@/app/widgets/choices'
import { ChoicesState } from '@/app/widgets/Choosers'
import { EditField, NO_VALUE } from '@/app/widgets/Fields'
import { Note } from '@/app/widgets/Layout'
import { TwoButtonSheet } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'
import type { ServerAction } from '@/frames/perform'
import { addFundForTextBlast, purchaseCreditsByClient, type CreditRate, type CreditRateTable } from '@/services/funds'
import { canAddFunds, MIN_PURCHASE_AMOUNT, priceCredits } from './purchase'

type Props = {
  typed: string
  onChange: (typed: string) => void
  onPressClose: () => void
  /** Returns the press handler of "Make Payment", which runs `send`. */
  pay: (send: ServerAction['send']) => () => void
}

export const AddFundView = ({ typed, onChange, onPressClose, pay }: Props) => (
  <PurchaseSheet
    title={strings.AddFunds}
    canPay={canAddFunds(typed)}
    onPay={pay(() => addFundForTextBlast({ amount: typed }))}
    onClose={onPressClose}
  >
    <EditField
      title={`${strings.Amount} ($)`}
      placeholder="0.00"
      inputMode="decimal"
      value={typed}
      onChange={onChange}
    />
    <Text as="name">{`${strings.Minimum}: $${MIN_PURCHASE_AMOUNT}`}</Text>
  </PurchaseSheet>
)

/** Prices are shown once they have been refetched, because they may have changed since the dashboard was opened. */
export function AddCreditView({
  typed,
  onChange,
  onPressClose,
  pay,
  rates,
}: Props & { rates: QueryState<CreditRateTable> }) {
  const { data: table = {}, isFetching, isError, refetch } = rates
  const tiers = table.creditRateDetails ?? []
  const { rate, minimum, canPay, expiresOn, request } = priceCredits(typed, table)
  const isCurrent = !isFetching && !isError
  const ifCurrent = <T,>(price: T) => (isCurrent ? price : NO_VALUE)
  useEffect(() => void refetch(), [refetch])

  return (
    <PurchaseSheet
      title={strings.BuyCreditsForMyCampaigns}
      canPay={isCurrent && canPay}
      onPay={pay(() => purchaseCreditsByClient(request))}
      onClose={onPressClose}
    >
      <ChoicesState list={isError ? { ...rates, data: undefined } : rates} isEmpty={false} />
      {tiers.length > 1 && (
        <>
          <Tiers tiers={tiers.map((tier) => ({ ...tier, amount: ifCurrent(tier.amount) }))} />
          <Note>{`Expiration: ${table.expirationDays ?? 0} ${strings.Days}`}</Note>
        </>
      )}
      <EditField title={strings.Credits} placeholder="0" kind="digits" value={typed} onChange={onChange} />
      <View>
        <Text as="title">{`${strings.Amount}: ${ifCurrent(`$${request.amount}`)}`}</Text>
        <Note>
          {`(${strings.Rate}: ${ifCurrent(`$${rate}`)} per Credit. ${strings.Minimum}: ${ifCurrent(minimum)} ${strings.Credits})`}
        </Note>
        {expiresOn !== '' && <Note>{`${strings.UnusedCreditsWillExpireOn} ${expiresOn}`}</Note>}
      </View>
    </PurchaseSheet>
  )
}

type SheetProps = { title: string; canPay: boolean; onPay: () => void; onClose: () => void; children: ReactNode }

const PurchaseSheet = ({ title, canPay, onPay, onClose, children }: SheetProps) => (
  <TwoButtonSheet
    isLow
    title={title}
    cancel={{ title: strings.Cancel, onPress: onClose }}
    submit={{ title: strings.MakePayment, onPress: onPay, disabled: !canPay }}
  >
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
      {children}
      <Note>Note: The above amount will be charged to the payment profile on file</Note>
    </ScrollView>
  </TwoButtonSheet>
)

function Tiers({ tiers }: { tiers: CreditRate[] }) {
  const rows = [
    [strings.Credits, 'Rate per Credit', strings.ExpirationDate],
    ...tiers.map(({ credits, amount, expiryDate }) => [credits, amount, expiryDate]),
  ]
  return (
    <View role="table" style={styles.table}>
      {rows.map((cells, row) => (
        <View key={row} role="row" style={[styles.row, row === 0 ? styles.head : styles.line]}>
          {cells.map((cell, column) => (
            <Text
              key={column}
              role={row === 0 ? 'columnheader' : 'cell'}
              as={row === 0 ? 'smallStrong' : 'preview'}
              style={{ flex: column === 0 ? 2 : 3 }}
            >
              {cell}
            </Text>
          ))}
        </View>
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  body: { gap: space.m, paddingHorizontal: space.xl, paddingTop: space.l },
  table: { borderRadius: radius.m, borderWidth: 1, borderColor: color.hairline, overflow: 'hidden' },
  row: { flexDirection: 'row', gap: space.s, paddingHorizontal: space.m, paddingVertical: space.s },
  head: { backgroundColor: color.themeLightBlue2 },
  line: { borderTopWidth: 1, borderTopColor: color.hairline },
})
