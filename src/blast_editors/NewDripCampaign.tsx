import { StyleSheet, View } from 'react-native'
import { runCall } from '@/app/calls/runCall'
import { useField } from '@/app/frames/form'
import { CheckField, Field, TextField } from '@/app/frames/FormFields'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { ChoiceRow, DropDown } from '@/app/widgets/DropDown'
import { EditField } from '@/app/widgets/Fields'
import { Section } from '@/app/widgets/Layout'
import { getDripCampaignPreview } from '@/services/dripCampaigns'
import { BlastEditor } from './BlastEditor'
import type { BlastForm } from './blastForm'
import { ENTER_EVENT_DATE } from './checks'
import { DripSteps } from './DripSteps'
import { maskEventDate } from './eventDate'
import { Naming, OfficeChoice, SendDays, TagSide, WindowField } from './fields'
import { dripCampaignRequest } from './requests'
import { useBlastEditor, type EditorProps } from './useBlastEditor'

/** Composes a series of timed texts, or its template. */
export function NewDripCampaign() {
  const editor = useBlastEditor('drip')
  const { open } = useGo()
  const { form, forWhat } = editor

  function preview(values: BlastForm) {
    const previewParams = dripCampaignRequest(values, editor.setting())
    return runCall(getDripCampaignPreview(previewParams), (data) =>
      open('PreviewDripCampaign', { forWhat, data, previewParams }),
    )
  }

  return (
    <BlastEditor editor={editor} onPreview={preview}>
      <Naming editor={editor}>
        <TextField form={form} name="description" label={strings.Description} />
      </Naming>
      <Section title={strings.WhomToSend}>
        <TagSide editor={editor} name="tagIds" />
        <TagSide editor={editor} name="suppressTagIds" />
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

/** What the steps count from: a date that is typed and then chosen, or each contact's own day. */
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
