import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ask } from '@/app/ask'
import { money } from '@/app/figures'
import { strings } from '@/app/strings'
import { color, fontSize, space } from '@/app/theme'
import { showToast } from '@/app/toast'
import { BottomFlatButton, ImageTextButton } from '@/app/widgets/Buttons'
import { DialogInput } from '@/app/widgets/DialogInput'
import { NO_VALUE } from '@/app/widgets/Fields'
import { Spinner } from '@/app/widgets/Spinner'
import { Text } from '@/app/widgets/Text'
import { runCall, unlessBusy } from '@/calls/runCall'
import { currentData } from '@/calls/useQuery'
import { chargeCard } from '@/services/payments'
import { payable } from './amount'
import { billingChanged, useDue } from './queries'

/** Shows the amount due, and lets the user pay it. */
export function PayNow() {
  const query = useDue()
  const due = currentData(query)
  const isLoading = query.data === undefined && query.isFetching
  const [isAsking, setAsking] = useState(false)
  // Kept when the dialog closes, so that the user can retry a failed payment.
  const [typed, setTyped] = useState('')

  const onPressPayNow = () => {
    setAsking(true)
    void query.refetch()
  }

  const onPaid = () => {
    setTyped('')
    showToast('Successfully Paid')
    void billingChanged()
  }

  const onPressPay = unlessBusy(() => {
    const amount = payable(typed)
    if (!amount) return ask('Please enter a valid amount.')
    setAsking(false)
    void runCall(chargeCard({ creditAmount: amount }), onPaid)
  })

  return (
    <>
      <View style={styles.line}>
        <View style={styles.due}>
          <Text style={styles.second}>
            {strings.Due}:{' '}
            {!isLoading && (
              <Text as="title" style={styles.amount}>
                {due === undefined ? NO_VALUE : money(due)}
              </Text>
            )}
          </Text>
          {isLoading && <Spinner />}
        </View>
        <BottomFlatButton title={strings.PayNow} disabled={!due || due < 0} onPress={onPressPayNow} />
      </View>
      {query.data === undefined && !isLoading && <FailedLine what="The amount due" onRetry={query.refetch} />}
      <Text as="preview" style={styles.second}>
        {strings.ClickPayNow}
      </Text>
      {isAsking && (
        <DialogInput
          title={strings.PayNow}
          message={`Payable Amount: ${due?.toFixed(2) ?? 'unknown'}`}
          placeholder="0.00"
          kind="decimal"
          maxLength={10}
          value={typed}
          onChange={setTyped}
          cancel={{ title: strings.Cancel, onPress: () => setAsking(false) }}
          submit={{ title: strings.Pay, onPress: onPressPay, disabled: due === undefined }}
        />
      )}
    </>
  )
}

export const FailedLine = ({ what, onRetry }: { what: string; onRetry: () => unknown }) => (
  <View style={styles.line}>
    <Text as="preview" style={styles.problem}>{`${what} couldn’t be loaded`}</Text>
    <ImageTextButton title={strings.TryAgain} onPress={() => void onRetry()} />
  </View>
)

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  due: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.s },
  amount: { fontSize: fontSize.large, lineHeight: Math.round(fontSize.large * 1.35) },
  second: { color: color.gray },
  problem: { flex: 1, color: color.redStrong },
})
