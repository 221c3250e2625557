import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { isSameWord } from '@/app/values'
import { dayChoices, wordChoices } from '@/app/widgets/choices'
import { Labelled } from '@/app/widgets/Fields'
import { Section, TwoColumns } from '@/app/widgets/Layout'
import { runRead } from '@/calls/runCall'
import { useField } from '@/frames/form'
import { ChoiceField, InputField } from '@/frames/FormFields'
import { getRecurringTextBlastPreview } from '@/services/recurringBlasts'
import { BlastEditor } from './BlastEditor'
import type { BlastForm } from './blastForm'
import { lostLists } from './checks'
import {
  Audience,
  Composer,
  DayField,
  DetailsSection,
  OfficeChoice,
  ResumeSection,
  StartFields,
  UNITS,
  WordChoice,
} from './fields'
import { recurringBlastRequest } from './requests'
import { useBlastEditor, type EditorProps } from './useBlastEditor'

/** The editor of blasts that are sent repeatedly, and of their templates */
export function NewRecurringBlast() {
  const editor = useBlastEditor('recurring')
  const { open } = useGo()

  function preview(values: BlastForm) {
    const previewParams = recurringBlastRequest(values, editor.setting())
    const warning = lostLists(values, editor.setting())
    return runRead(getRecurringTextBlastPreview(previewParams), (data) =>
      open('PreviewRecurringBlast', { forWhat: editor.forWhat, data, images: values.mediaIds, previewParams, warning }),
    )
  }

  return (
    <BlastEditor editor={editor} onPreview={preview}>
      <Composer editor={editor} />
      <DetailsSection editor={editor} />
      <Audience editor={editor} suppressBlastsLabel={strings.RecipientsOfRecurringTextBlast} />
      <Section title={strings.Schedule}>
        <StartFields editor={editor} />
      </Section>
      <ResumeSection editor={editor} />
      <OfficeChoice editor={editor} />
      <RepeatRule editor={editor} />
      <Section title={strings.WhenToEndRepeatingTextBlast}>
        <DayField editor={editor} name="endDate" label={strings.EndDate} />
      </Section>
    </BlastEditor>
  )
}

const weeks = wordChoices(['1', '2', '3', '4'])

function RepeatRule({ editor: { form } }: EditorProps) {
  const interval = useField(form, 'recurringInterval')
  return (
    <Section title={strings.WhenToRepeatTextBlast} subtitle={strings.RepeatEvery}>
      <TwoColumns>
        <InputField form={form} name="recurringNumber" label={strings.RecurringNumber} placeholder="" kind="digits" />
        <Labelled title={strings.RecurringInterval}>
          <WordChoice {...interval} label={strings.RecurringInterval} placeholder={strings.Select} choices={UNITS} />
        </Labelled>
      </TwoColumns>
      {isSameWord(interval.value, 'Weeks') && (
        <ChoiceField form={form} name="recurringDayOfWeek" label={strings.RecurringDayOfWeek} choices={dayChoices} />
      )}
      {isSameWord(interval.value, 'Months') && (
        <ChoiceField form={form} name="recurringWeekOfMonth" label={strings.RecurringWeekOfMonth} choices={weeks} />
      )}
    </Section>
  )
}
