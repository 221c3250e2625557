import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { EditField, Labelled } from '@/app/widgets/Fields'
import { Segments } from '@/app/widgets/Segments'
import { useFormField } from '@/campaigns/editing'
import { DayChoice } from '@/campaigns/fields'

const SIGNS = ['$', '%']

/** Splits a discount such as "$25" or "15%" into sign and amount. Returns undefined if it has no sign. */
function readDiscount(discount: string) {
  const sign = SIGNS.find((each) => discount.startsWith(each)) ?? SIGNS.find((each) => discount.includes(each))
  return sign ? { sign, amount: discount.replace(sign, '') } : undefined
}

/** Puts the sign first. A discount without a sign is returned unchanged. */
export function writeDiscount(discount: string) {
  const read = readDiscount(discount)
  return read ? read.sign + read.amount : discount
}

export function Discount() {
  const [discount, setDiscount] = useFormField('discount')
  const [discountDate, setDiscountDate] = useFormField('discountDate')
  const { sign, amount } = readDiscount(discount) ?? { sign: '%', amount: '' }
  return (
    <>
      <Labelled title="NRC Discount">
        <View style={styles.row}>
          <Segments
            options={SIGNS.map((value) => ({ value, title: value }))}
            value={sign}
            onChange={(chosen) => chosen !== sign && setDiscount(chosen + amount)}
            style={styles.signs}
          />
          <View style={styles.amount}>
            <EditField
              kind="digits"
              placeholder={strings.Amount}
              value={amount}
              onChange={(typed) => setDiscount(sign + typed)}
            />
          </View>
        </View>
      </Labelled>
      <DayChoice label="Discount Expiration Date" value={discountDate} onChange={setDiscountDate} />
    </>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.s },
  signs: { width: 104 },
  amount: { flex: 1 },
})
