import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { money } from '@/app/figures'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { isOn } from '@/app/values'
import { AppIcon, type IconName } from '@/app/widgets/AppIcon'
import { NO_VALUE } from '@/app/widgets/Fields'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { fundsChanged, useCreditRates, useFunds } from '@/blasts/queries'
import { isOutdated } from '@/calls/queries'
import { unlessBusy } from '@/calls/runCall'
import { perform, type ServerAction } from '@/frames/perform'
import { AddCreditView, AddFundView } from './PurchaseSheets'

/** The account's balance, in dollars or credits, with a button to buy more. */
export function FundsBand() {
  const { user, fundDetail } = useStore('user', 'fundDetail')
  const inCredits = isOn(user.hideFunds)
  const rates = useCreditRates(inCredits)
  const [isBuying, setBuying] = useState(false)
  // Stored outside the sheet: if a payment fails and the user opens the sheet again, the amount is still there.
  const [typed, setTyped] = useState('')
  // The balance is in the store, because other screens need it too. This request keeps it up to date.
  const funds = useFunds()
  const isUnknown = isOutdated(funds)

  const balance = inCredits ? Math.round(Number(fundDetail.availableCredit) || 0) : money(fundDetail.amount)

  const sheet = {
    typed,
    onChange: setTyped,
    onPressClose() {
      setBuying(false)
      setTyped('')
    },
    pay: (send: ServerAction['send']) =>
      unlessBusy(async () => {
        setBuying(false)
        if (await perform({ send, changed: fundsChanged, done: '' })) setTyped('')
      }),
  }

  return (
    <View style={styles.band}>
      <View style={styles.balance}>
        <Text as="small" style={styles.caption}>
          {inCredits ? strings.Credits : strings.AvailableFunds}
        </Text>
        <Text as="title">{isUnknown || funds.isError ? NO_VALUE : balance}</Text>
      </View>
      <View style={styles.divider} />
      {funds.isError && !isUnknown ? (
        <Action icon="redo" title={strings.TryAgain} onPress={() => void funds.refetch()} />
      ) : (
        <Action
          icon="plus"
          title={inCredits ? strings.BuyCredits : strings.AddFunds}
          disabled={isUnknown}
          onPress={() => setBuying(true)}
        />
      )}
      {isBuying && (inCredits ? <AddCreditView {...sheet} rates={rates} /> : <AddFundView {...sheet} />)}
    </View>
  )
}

type ActionProps = { icon: IconName; title: string; disabled?: boolean; onPress: () => void }

const Action = ({ icon, title, disabled, onPress }: ActionProps) => (
  <Touchable disabled={disabled} onPress={onPress} style={[styles.button, disabled && styles.faint]}>
    <AppIcon name={icon} size={13} color={color.blueText} />
    <Text as="name" style={styles.action}>
      {title}
    </Text>
  </Touchable>
)

const styles = StyleSheet.create({
  band: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  balance: { flex: 1, paddingLeft: space.l },
  caption: { color: color.hint },
  divider: { width: 1, height: space.xxl, backgroundColor: color.themeDarkGray },
  button: {
    flex: 1,
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
  },
  faint: { opacity: 0.5 },
  action: { color: color.blueText },
})
