import { StyleSheet, View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { ChoiceRow, DropDown } from '@/app/widgets/DropDown'
import { EditField } from '@/app/widgets/Fields'
import { Section } from '@/app/widgets/Layout'
import { runRead } from '@/calls/runCall'
import { useField } from '@/frames/form'
import { CheckField, Field, InputField } from '@/frames/FormFields'
import { getDripCampaignPreview } from '@/services/dripCampaigns'
import { BlastEditor } from './BlastEditor'
import type { BlastForm } from './blastForm'
import { ENTER_EVENT_DATE } from './checks'
import { DripSteps } from './DripSteps'
import { maskEventDate } from './eventDate'
import { DetailsSection, OfficeChoice, SendDays, TagChoice, WindowField } from './fields'
import { dripCampaignRequest } from './requests'
import { useBlastEditor, type EditorProps } from './useBlastEditor'

/** The editor of drip campaigns, which send a series of timed messages, and of their templates */
export function NewDripCampaign() {
  const editor = useBlastEditor('drip')
  const { open } = useGo()
  const { form, forWhat } = editor

  function preview(values: BlastForm) {
    const previewParams = dripCampaignRequest(values, editor.setting())
    return runRead(getDripCampaignPreview(previewParams), (data) =>
      open('PreviewDripCampaign', { forWhat, data, previewParams }),
    )
  }

  return (
    <BlastEditor editor={editor} onPreview={preview}>
      <DetailsSection editor={editor}>
        <InputField form={form} name="description" label={strings.Description} />
      </DetailsSection>
      <Section title={strings.WhomToSend}>
        <TagChoice editor={editor} name="tagIds" />
        <TagChoice editor={editor} name="suppressTagIds" />
      </Section>
      <Section title={strings.WhenToSend}>
        <EventDate editor={editor} />
        <CheckField form={form} name="stopOnResponse" label={strings.StopOnResponse} />
        <SendDays editor={editor} />
        <WindowField editor={editor} name="window" />
      </Section>
      <OfficeChoice editor={editor} />
      <Section title={strings.WhatToSend}>
        <DripSteps editor={editor} />
      </Section>
    </BlastEditor>
  )
}

const TAG_DATE = 'Use Tag assignment date'

/** Chooses the date from which the steps are timed: one that the user types, or the day when a contact got the tag. */
function EventDate({ editor: { form } }: EditorProps) {
  const date = useField(form, 'eventDate')
  const usesDate = useField(form, 'usesEventDate')
  return (
    <Field form={form} name="eventDate" label={strings.SelectEventDate}>
      <DropDown
        label={strings.SelectEventDate}
        header={usesDate.value ? date.value || ENTER_EVENT_DATE : TAG_DATE}
        isHint={usesDate.value && !date.value}
        isRefused={date.isRefused && usesDate.value}
        data={date.value ? [true, false] : [false]}
        above={
          <View style={styles.date}>
            <EditField
              kind="digits"
              placeholder={ENTER_EVENT_DATE}
              value={date.value}
              onChange={(typed) => date.onChange(maskEventDate(typed, date.value))}
            />
          </View>
        }
      >
        {(isTyped, close) => (
          <ChoiceRow
            title={isTyped ? date.value : TAG_DATE}
            isChosen={isTyped === usesDate.value}
            onPress={() => {
              usesDate.onChange(isTyped)
              close()
            }}
          />
        )}
      </DropDown>
    </Field>
  )
}

const styles = StyleSheet.create({ date: { paddingHorizontal: space.s, paddingBottom: space.s } })
