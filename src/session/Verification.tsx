import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ask } from '@/app/ask'
import { strings } from '@/app/strings'
import { color, fontSize, space } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { CheckBox, ImageTextButton } from '@/app/widgets/Buttons'
import { EditField } from '@/app/widgets/Fields'
import { Logo } from '@/app/widgets/Logo'
import { TwoButtonSheet } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'
import { runCall } from '@/calls/runCall'
import { confirmDevice, sendDeviceCode, type Medium } from '@/services/auth'
import type { MfaData, TokenData } from '@/services/records'

type Props = { mfaData: MfaData; tokenData: TokenData; onConfirmed: () => void; onClose: () => void }

/**
 * The reason for a refusal is shown both as a toast and as a dialog, because the toast may disappear while the user is
 * reading the code on another device.
 */
const options = {
  policy: 'noSessionServerMessage',
  onRefused({ message }: { message: string }) {
    showProblem(message)
    ask(message)
  },
} as const

/** Sends a one-time code to the phone or email address that the user chooses, and verifies it. */
export function Verification({ mfaData, tokenData, onConfirmed, onClose }: Props) {
  const [medium, setMedium] = useState<Medium>()
  const [isSent, setSent] = useState(false)
  const [code, setCode] = useState('')
  const [isTrusted, setTrusted] = useState(true)
  const tokenId = tokenData.access_token

  const showCodeField = (isShown: boolean) => {
    setCode('')
    setSent(isShown)
  }
  const send = () => medium && void runCall(sendDeviceCode(tokenId, medium), () => showCodeField(true), options)
  const confirm = () => void runCall(confirmDevice(tokenId, code, isTrusted), onConfirmed, options)
  const isLongEnough = code.trim().length >= 4

  const places: { medium: Medium; label: string; address?: string | null }[] = [
    { medium: 'phone', label: strings.SendVerificationCodeToYourMobileNumber, address: mfaData.phone },
    { medium: 'email', label: strings.SendVerificationCodeToYourEmailAddress, address: mfaData.emailId },
  ]

  return (
    <TwoButtonSheet
      isLow
      title={strings.TwoStepVerification}
      cancel={{ title: strings.Cancel, onPress: onClose }}
      submit={
        isSent
          ? { title: strings.VerifyNow, disabled: !isLongEnough, onPress: confirm }
          : { title: strings.SendCode, disabled: !medium, onPress: send }
      }
    >
      <View style={styles.content}>
        <Logo size={56} />
        <Text style={styles.text}>
          {isSent ? strings.YourVerificationCode : strings.ThanksForKeepingYourAccountSecure}
        </Text>
        {isSent ? (
          <>
            <EditField
              autoFocus
              kind="code"
              accessibilityLabel={strings.YourVerificationCode}
              value={code}
              onChange={setCode}
              onSubmitEditing={() => isLongEnough && confirm()}
              style={styles.code}
            />
            <ImageTextButton title={strings.ResendCode} onPress={() => showCodeField(false)} />
            <CheckBox label={strings.ThisIsTrustedDevice} checked={isTrusted} onChange={setTrusted} />
          </>
        ) : (
          places
            .filter(({ address }) => address?.trim())
            .map(({ label, address, ...place }) => (
              <CheckBox
                key={place.medium}
                of="radio"
                label={`${label}: ${address}`}
                checked={place.medium === medium}
                onChange={() => setMedium(place.medium)}
              />
            ))
        )}
      </View>
    </TwoButtonSheet>
  )
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: space.m, padding: space.xl },
  text: { textAlign: 'center', color: color.gray },
  code: { textAlign: 'center', fontSize: fontSize.medium, letterSpacing: 6 },
})
