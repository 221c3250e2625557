import dayjs from 'dayjs'
import type { ComponentProps, ReactNode } from 'react'
import { SERVER_DAY } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { isSameWord } from '@/app/values'
import { choicesOf, wordChoices, type QueryState, type Choice } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { DateField } from '@/app/widgets/DateField'
import { Labelled } from '@/app/widgets/Fields'
import { Section } from '@/app/widgets/Layout'
import { DaysField, OptionsField } from '@/app/widgets/OptionsField'
import { TimeWindow } from '@/app/widgets/TimeWindow'
import { BLAST_FAMILIES } from '@/blasts/families'
import { useBlasts } from '@/blasts/queries'
import type { OfficeOption } from '@/blasts/readBlast'
import { contactListChoices, useContactLists } from '@/calls/accountLists'
import { MessageField } from '@/composer/MessageField'
import { useField, useValue, type NameOf } from '@/frames/form'
import { ChoiceField, Field, InputField } from '@/frames/FormFields'
import type { BlastForm } from './blastForm'
import type { EditorProps } from './useBlastEditor'

/** Form fields that several of the three blast editors share. */

export const Composer = ({ editor: { form, clientIds } }: EditorProps) => (
  <Field form={form} name="message" label={strings.Message}>
    <MessageField form={form} text="message" media="mediaIds" kind="blast" clientIds={clientIds} />
  </Field>
)

const permissions = [
  { id: 'private', title: strings.Private },
  { id: 'public', title: strings.Public },
]

/** The name and, for a template, who may use it. `children` are shown between the two. */
export function DetailsSection({ editor: { form, family }, children }: EditorProps & { children?: ReactNode }) {
  const isTemplate = useValue(form, (values) => values.isTemplate)
  const label = isTemplate ? BLAST_FAMILIES[family].templateName : strings.Title
  return (
    <Section title={strings.Details}>
      <InputField form={form} name="name" label={label} placeholder={strings.Title} />
      {children}
      {isTemplate && (
        <ChoiceField
          form={form}
          name="access"
          label={strings.Permissions}
          placeholder={strings.SelectPermissions}
          choices={permissions}
        />
      )}
    </Section>
  )
}

/** A tag or list that is chosen in one of these fields is disabled in the other. */
const counterparts = {
  tagIds: 'suppressTagIds',
  suppressTagIds: 'tagIds',
  lists: 'suppressLists',
  suppressLists: 'lists',
} as const

type MultiChoiceProps = EditorProps & {
  name: NameOf<BlastForm, string[]>
  label: string
  title: string
  choices: QueryState<Choice[]>
  known?: Choice[]
}

const MultiChoice = ({ editor: { form }, name, label, ...options }: MultiChoiceProps) => (
  <Field form={form} name={name} label={label}>
    <OptionsField {...options} {...useField(form, name)} label={label} hint={label} />
  </Field>
)

/** Chooses the tags or lists to send to, or those to suppress. */
function RecipientChoice({ choices, ...field }: MultiChoiceProps & { name: keyof typeof counterparts }) {
  const own = useValue(field.editor.form, (values) => values[field.name])
  const taken = useValue(field.editor.form, (values) => values[counterparts[field.name]])
  const free = choicesOf(choices, (choice) => ({
    ...choice,
    disabled: taken.includes(choice.id) && !own.includes(choice.id),
  }))
  return <MultiChoice {...field} choices={free} />
}

const tagChoices = {
  tagIds: { label: strings.SendTo, title: strings.SelectTag },
  suppressTagIds: { label: strings.Suppress, title: strings.SelectSupressTag },
}

export const TagChoice = ({ editor, name }: EditorProps & { name: keyof typeof tagChoices }) => (
  <RecipientChoice editor={editor} name={name} {...tagChoices[name]} choices={editor.tags} known={editor.storedTags} />
)

/** Chooses who gets a one-time or recurring blast, and who is left out: tags, lists, recipients of earlier blasts. */
export function Audience({ editor, suppressBlastsLabel }: EditorProps & { suppressBlastsLabel: string }) {
  const { family, hideContactLists, storedLists, ofOwner } = editor
  const lists = contactListChoices(useContactLists())
  const blasts = choicesOf(ofOwner(useBlasts(family)), ({ id, name }) => ({ id, title: name }))
  return (
    <>
      <Section title={strings.WhomToSend}>
        {!hideContactLists && (
          <RecipientChoice
            editor={editor}
            name="lists"
            label={strings.ContactList}
            title={strings.SelectContact}
            choices={lists}
            known={storedLists}
          />
        )}
        <TagChoice editor={editor} name="tagIds" />
      </Section>
      <Section title={strings.WhomToSupress}>
        {!hideContactLists && (
          <RecipientChoice
            editor={editor}
            name="suppressLists"
            label={strings.SupressList}
            title={strings.SelectSupressTag}
            choices={lists}
          />
        )}
        <TagChoice editor={editor} name="suppressTagIds" />
        <MultiChoice
          editor={editor}
          name="suppressBlastIds"
          label={suppressBlastsLabel}
          title={strings.SelectTextBlast}
          choices={blasts}
        />
      </Section>
    </>
  )
}

type DayProps = EditorProps & { name: 'startDate' | 'endDate'; label: string }

export function DayField({ editor, name, label }: DayProps) {
  const { value, onChange } = useField(editor.form, name)
  return (
    <Labelled title={label}>
      <DateField
        label={label}
        value={value}
        min={dayjs()}
        format="MMM DD, YYYY"
        onChange={(day) => onChange(day.format(SERVER_DAY))}
      />
    </Labelled>
  )
}

type WindowProps = EditorProps & { name: 'window' | 'resumeWindow'; label?: string; placeholder?: string }

const FROM_AND_TO = `${strings.FromTime} & ${strings.ToTime}`

/** `label` is read by screen readers. It must differ if a form has two of these fields, which look the same. */
export function WindowField({
  editor,
  name,
  label = FROM_AND_TO,
  placeholder = strings.AddDailyTimeRange,
}: WindowProps) {
  const { value, onChange } = useField(editor.form, name)
  return (
    <Labelled title={FROM_AND_TO}>
      <TimeWindow
        label={label}
        placeholder={placeholder}
        value={value}
        onChange={(end, time) => onChange({ ...editor.form.get()[name], [end]: time })}
      />
    </Labelled>
  )
}

/** The date, time window and time zone in which a blast starts */
export const StartFields = ({ editor }: EditorProps) => (
  <>
    <DayField editor={editor} name="startDate" label={strings.StartDate} />
    <WindowField editor={editor} name="window" placeholder={strings.AddTimeRange} />
    <ChoiceField
      form={editor.form}
      name="timeZone"
      label={strings.Timezone}
      placeholder={strings.SelectTimezone}
      choices={editor.timeZones}
    />
  </>
)

export const SendDays = ({ editor: { form } }: EditorProps) => (
  <Field form={form} name="days" label={strings.SendOn}>
    <DaysField {...useField(form, 'days')} />
  </Field>
)

export const ResumeSection = ({ editor }: EditorProps) => (
  <Section title={strings.WhenToResumeSending} subtitle={strings.IfVolumeOverDailyLimit}>
    <SendDays editor={editor} />
    <WindowField editor={editor} name="resumeWindow" label={`Resume ${FROM_AND_TO}`} />
  </Section>
)

const OFFICE_SEND_OPTIONS: { id: OfficeOption; title: string }[] = [
  { id: 'specific', title: strings.SpecificOffice },
  { id: 'associated', title: strings.ContactsAssociatedOfficeFirstThenDistributeAcrossAll },
  { id: 'associatedThenSpecific', title: strings.ContactsAssociatedOfficeFirstThenUseSpecificOffice },
]

export function OfficeChoice({
  editor,
  question = strings.FromWhichOfficeWouldYouLikeToSend,
}: EditorProps & { question?: string }) {
  const { form, offices, choosesOffice } = editor
  const namesOffice = useValue(form, ({ officeOption }) => officeOption !== 'associated')
  return (
    choosesOffice && (
      <Section title={question}>
        <ChoiceField
          form={form}
          name="officeOption"
          label={strings.SelectSendOptions}
          choices={OFFICE_SEND_OPTIONS}
          onChanged={(option) => option === 'associated' && form.set({ officeId: '' })}
        />
        {namesOffice && (
          <ChoiceField
            form={form}
            name="officeId"
            label={strings.OfficeName}
            placeholder={strings.SelectOffice}
            choices={offices}
          />
        )}
      </Section>
    )
  )
}

export const UNITS = wordChoices(['Days', 'Weeks', 'Months'])

type WordProps = Omit<ComponentProps<typeof SingleTag>, 'choices'> & { choices: readonly Choice[] }

/** A drop-down of a few fixed words. A stored word may be in any letter case, and is sent unchanged if it isn't edited. */
export function WordChoice({ value, onChange, ...chooser }: WordProps) {
  const shown = chooser.choices.find(({ id }) => isSameWord(id, value))?.id ?? value
  return <SingleTag {...chooser} value={shown} onChange={(word) => word !== shown && onChange(word)} />
}
