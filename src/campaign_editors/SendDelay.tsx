import { StyleSheet, View } from 'react-native'
import { space } from '@/app/theme'
import { textOf } from '@/app/values'
import { CheckBox } from '@/app/widgets/Buttons'
import { Note } from '@/app/widgets/Layout'
import { useEditing, useFormField } from '@/campaigns/editing'
import type { CampaignForm } from '@/campaigns/form'
import { check } from '@/frames/form'
import { InputField } from '@/frames/FormFields'
import type { CampaignInfo } from '@/services/campaigns'

export function readDelay({ sendInMinutes }: CampaignInfo) {
  const minutes = textOf(sendInMinutes)
  return { minutes, isASAP: !(Number.parseInt(minutes, 10) > 0) }
}

export const writeDelay = ({ isASAP, minutes }: CampaignForm) => (isASAP ? {} : { sendInMinutes: minutes })

export const delayCheck = check<CampaignForm>(
  'minutes',
  'Please enter minutes between 1 to 59.',
  ({ isASAP, minutes }) => isASAP || (/^\d+$/.test(minutes) && Number(minutes) >= 1 && Number(minutes) <= 59),
)

/** Chooses whether the message is sent right away or some minutes later. */
export function SendDelay({ before, after }: { before: string; after: string }) {
  const { form } = useEditing()
  const [isASAP, setASAP] = useFormField('isASAP')
  return (
    <View>
      <CheckBox label="Send as soon as possible" checked={isASAP} onChange={setASAP} />
      {!isASAP && (
        <View style={styles.row}>
          <View style={styles.minutes}>
            <InputField form={form} name="minutes" label={before} placeholder="" kind="digits" maxLength={2} />
          </View>
          <View style={styles.after}>
            <Note>{after}</Note>
          </View>
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: space.m },
  minutes: { width: 88 },
  after: { flex: 1, height: 48, justifyContent: 'center' },
})
