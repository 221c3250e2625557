import { useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { confirm } from '@/app/ask'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { ImageTextButton } from '@/app/widgets/Buttons'
import { EditField } from '@/app/widgets/Fields'
import { useReveal } from '@/app/widgets/Form'
import { IconButton } from '@/app/widgets/IconButton'
import { TwoColumns } from '@/app/widgets/Layout'
import { Text } from '@/app/widgets/Text'
import { MessageSlot } from '@/composer/MessageSlot'
import { useField, useValue } from '@/frames/form'
import { useOnRefused } from '@/frames/FormFields'
import { newStep, type Step } from './blastForm'
import { isComplete } from './checks'
import { allowsBefore } from './eventDate'
import { UNITS, WordChoice } from './fields'
import type { EditorProps } from './useBlastEditor'

/** Edits the messages of a drip campaign, shown as a timeline. */
export function DripSteps({ editor }: EditorProps) {
  const { value: steps, onChange } = useField(editor.form, 'steps')
  const add = () =>
    onChange([...steps, newStep(Math.max(...steps.map(({ key }) => key)) + 1, 'New Drip campaign message')])
  return (
    <View>
      {steps.map((step, index) => (
        <StepFields key={step.key} editor={editor} step={step} number={index + 1} />
      ))}
      <ImageTextButton leftIcon="plus" title={strings.AddNewMessage} onPress={add} />
    </View>
  )
}

function StepFields({ editor: { form, clientIds }, step, number }: EditorProps & { step: Step; number: number }) {
  const title = `${strings.DripMessage} ${number}`
  const isBeforeAllowed = useValue(form, (values) => allowsBefore(values))
  const { isRefused } = useField(form, 'steps')
  const isMissing = (value: string) => isRefused && value.trim() === ''

  const frame = useRef<View>(null)
  const reveal = useReveal()
  useOnRefused(form, 'steps', () => {
    if (frame.current && form.get().steps.find((each) => !isComplete(each))?.key === step.key) reveal(frame.current)
  })

  const set = (change: Partial<Step>) =>
    form.set({ steps: form.get().steps.map((each) => (each.key === step.key ? { ...each, ...change } : each)) })
  const remove = () => form.set({ steps: form.get().steps.filter(({ key }) => key !== step.key) })

  return (
    <View ref={frame} collapsable={false} style={styles.step}>
      <View style={styles.timeline}>
        <View style={styles.dot} />
        <View style={styles.line} />
      </View>
      <View style={styles.fields}>
        <View style={styles.heading}>
          <Text as="name">{title}</Text>
          {number > 1 && (
            <IconButton
              icon="minus-circle"
              label={`${strings.Delete} ${title}`}
              color={color.redStrong}
              onPress={() =>
                confirm(
                  strings.AreYouSureWantToDelete,
                  { title: 'YES', kind: 'destroys', run: remove },
                  { cancel: 'NO' },
                )
              }
            />
          )}
        </View>
        <TwoColumns>
          <EditField
            kind="digits"
            placeholder="Number"
            accessibilityLabel={`Number of ${title}`}
            value={step.reminderNumber}
            onChange={(reminderNumber) => set({ reminderNumber })}
            isRefused={isMissing(step.reminderNumber)}
          />
          <WordChoice
            label={`Unit of ${title}`}
            placeholder="Unit"
            choices={UNITS}
            value={step.reminderType}
            onChange={(reminderType) => set({ reminderType })}
            isRefused={isMissing(step.reminderType)}
          />
        </TwoColumns>
        <TwoColumns>
          <WordChoice
            label={`Timing of ${title}`}
            placeholder="When"
            choices={[
              { id: 'Before', title: 'Before', disabled: !isBeforeAllowed },
              { id: 'After', title: 'After' },
            ]}
            value={step.beforeOrAfter}
            onChange={(beforeOrAfter) => set({ beforeOrAfter })}
            isRefused={isMissing(step.beforeOrAfter)}
          />
          <View style={styles.event}>
            <Text style={styles.eventText}>Event Date</Text>
          </View>
        </TwoColumns>
        <MessageSlot
          kind="dripStep"
          label={title}
          text={step.message}
          media={step.mediaIds}
          onChange={({ text, media }) => set({ message: text, mediaIds: media })}
          clientIds={clientIds}
          isRefused={isMissing(step.message)}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  step: { flexDirection: 'row', gap: space.m },
  timeline: { alignItems: 'center', paddingTop: space.l },
  dot: { width: space.m, height: space.m, borderRadius: radius.pill, backgroundColor: color.themeBlue },
  line: { flex: 1, width: 2, backgroundColor: color.themeLightBlue },
  fields: { flex: 1, gap: space.s, paddingBottom: space.s },
  heading: { height: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  event: { height: 48, justifyContent: 'center' },
  eventText: { color: color.gray },
})
