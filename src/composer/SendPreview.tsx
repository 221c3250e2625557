import { useState } from 'react'
import { Keyboard, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { showProblem, showToast } from '@/app/toast'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { EditField, Labelled } from '@/app/widgets/Fields'
import { runCall, unlessBusy } from '@/calls/runCall'
import { RowLine } from '@/frames/ListRow'
import { sendMessageToPhoneNumber, type PreviewTestSendRequest } from '@/services/testSend'

/** Ten digits, with the brackets, dashes and blanks that people put between them. */
const isTestNumber = (typed: string) => /^\(?\d{3}\)?[- ]?\d{3}[- ]?\d{4}$/.test(typed)

type Props = {
  /** What is sent; nothing while no message is chosen. */
  message?: Omit<PreviewTestSendRequest, 'customerNumber'>
  onSent?: () => void
  /** Which numbers are sent to; ten digits unless told. */
  accepts?: (number: string) => boolean
  /** The button's name, where the screen has another "Send" */
  label?: string
}

/** Texts what a preview shows to a number of one's own. */
export function SendPreview({ message, onSent, accepts = isTestNumber, label }: Props) {
  const [customerNumber, setNumber] = useState('')
  const [isRefused, setRefused] = useState(false)

  function onPressSend() {
    if (!message) return showProblem(strings.PleaseSelectMessage)
    if (!accepts(customerNumber)) {
      setRefused(true)
      return showProblem(strings.PleaseEnterMobileNumber)
    }
    Keyboard.dismiss()
    void runCall(sendMessageToPhoneNumber({ ...message, customerNumber: customerNumber.trim() }), () => {
      setNumber('')
      onSent?.()
      showToast(strings.MessageSentSuccessfully)
    })
  }

  return (
    <Labelled title={strings.SendPreview}>
      <View style={styles.row}>
        <View style={styles.number}>
          <EditField
            kind="phone"
            placeholder={strings.MobilePhone}
            value={customerNumber}
            onChange={(typed) => {
              setNumber(typed)
              setRefused(false)
            }}
            onSubmitEditing={unlessBusy(onPressSend)}
            isRefused={isRefused}
          />
        </View>
        <BottomFlatButton title={strings.Send} label={label} onPress={unlessBusy(onPressSend)} style={styles.send} />
      </View>
    </Labelled>
  )
}

/** Who would get the previewed text, and from whom. */
export const Parties = ({ to, from }: Partial<Record<'to' | 'from', string | null>>) => (
  <View style={styles.parties}>
    <RowLine label={strings.ToUpper} isFirst>
      {to}
    </RowLine>
    <RowLine label={strings.From} isFirst>
      {from}
    </RowLine>
  </View>
)

const styles = StyleSheet.create({
  parties: { gap: space.xs },
  row: { flexDirection: 'row', gap: space.s },
  number: { flex: 1 },
  send: { minWidth: 0 },
})
