import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { runCall, unlessBusy } from '@/app/calls/runCall'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { showProblem, showToast } from '@/app/toast'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { EditField, Labelled } from '@/app/widgets/Fields'
import { sendMessageToPhoneNumber, type PreviewTestSendRequest } from '@/services/testSend'

/** Sends what a preview shows to one phone. There is no `message` while one has yet to be chosen. */
export function TestSend({ message }: { message?: Omit<PreviewTestSendRequest, 'customerNumber'> }) {
  const [number, setNumber] = useState('')

  const send = unlessBusy(() => {
    const customerNumber = number.trim()
    if (!message) return showProblem(strings.PleaseSelectMessage)
    if (!customerNumber) return showProblem(strings.PleaseEnterMobileNumber)
    return runCall(sendMessageToPhoneNumber({ customerNumber, ...message }), () => {
      setNumber('')
      showToast(strings.MessageSentSuccessfully)
    })
  })

  return (
    <Labelled title={strings.SendPreview}>
      <View style={styles.row}>
        <View style={styles.number}>
          <EditField kind="phone" placeholder={strings.MobilePhone} value={number} onChange={setNumber} onSubmitEditing={send} />
        </View>
        <BottomFlatButton kind="second" title={strings.Send} label={strings.SendPreview} onPress={send} style={styles.send} />
      </View>
    </Labelled>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.s },
  number: { flex: 1 },
  send: { minWidth: 0 },
})
