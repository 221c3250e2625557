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

/** Whether the text is a ten-digit phone number, with or without brackets, dashes and spaces */
const isTestNumber = (typed: string) => /^\(?\d{3}\)?[- ]?\d{3}[- ]?\d{4}$/.test(typed)

type Props = {
  /** The message to send. Undefined while the user hasn't chosen one. */
  message?: Omit<PreviewTestSendRequest, 'customerNumber'>
  onSent?: () => void
  /** Whether a number is valid. Default: numbers with ten digits. */
  accepts?: (number: string) => boolean
  /** The button's name for screen readers, if the header has the screen's main button. This one is then outlined. */
  label?: string
}

/** Lets the user send the previewed message to their own phone. */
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
        <BottomFlatButton
          kind={label ? 'second' : 'main'}
          title={strings.Send}
          label={label}
          onPress={unlessBusy(onPressSend)}
          style={styles.send}
        />
      </View>
    </Labelled>
  )
}

/** The recipient and the sender of a previewed text */
export const SenderAndRecipient = ({ to, from }: Partial<Record<'to' | 'from', string | null>>) => (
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
