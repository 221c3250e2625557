import { strings } from '@/app/strings'
import { splitIds } from '@/app/values'
import { Labelled } from '@/app/widgets/Fields'
import { Section } from '@/app/widgets/Layout'
import { Message, Schedule } from '@/campaigns/fields'
import { entriesInUse, lostEntryCheck, slotsInUse, type CampaignForm } from '@/campaigns/form'
import { campaignEditor, type CampaignKind } from '@/campaigns/kind'
import { useUnshownServices } from '@/campaigns/queries'
import {
  CLOCK_24,
  engagementOf,
  readCount,
  readEntries,
  readSchedule,
  readSlots,
  ONE_TO_THREE,
  writeSchedule,
  writeSlots,
  type SlotKeys,
} from '@/campaigns/wire'
import { check } from '@/frames/form'
import { resetToGenericDefault, type CampaignValues } from '@/services/campaigns'
import { EngagementTypeChooser, usePlaceholdersOfType } from './EngagementTypeChooser'
import { Card, EachEntry, EntryCard } from './EntryCard'
import { delayCheck, readDelay, SendDelay, writeDelay } from './SendDelay'
import { CountChooser, Series } from './Series'

const typeOf = (row: CampaignValues) => splitIds(row.ENGAGEMENT_ID || engagementOf(row).id)

const TYPE_MISSING = 'Please select engagement type.'

const typeChecks = [
  check<CampaignForm>('entries', TYPE_MISSING, (form) => entriesInUse(form).length > 0),
  lostEntryCheck(TYPE_MISSING),
]

const CONFIRMATION = [{ text: 'ENGAGEMENT_TEXT', media: 'ENGAGEMENT_MEDIA_FILE_IDS' }]

export const EngagementConfirmationEditor = campaignEditor({
  name: strings.EngagementConformation,
  code: 'EC',
  reset: resetToGenericDefault,
  afterReset: 'refetch',
  toForm: (record) => ({
    ...readSchedule(record),
    ...readDelay(record),
    entries: readEntries(record.messageDetails, (row) => ({ keys: typeOf(row), slots: readSlots(row, CONFIRMATION) }), {
      ENGAGEMENT_TEXT: 'Hi <FIRST_NAME>, This is first confirmation text',
    }),
  }),
  toBody: (form) => ({
    campaignSpecificDetails: entriesInUse(form).map(({ keys, slots }) => ({
      ENGAGEMENT_ID: keys.join(','),
      ...writeSlots(slots, CONFIRMATION),
    })),
    ...writeSchedule(form, CLOCK_24),
    ...writeDelay(form),
  }),
  checks: [delayCheck, ...typeChecks],
  Fields: () => (
    <>
      <Schedule title={strings.ReminderStartTime} />
      <SendDelay before="Send After" after={strings.Minutes} />
      <Section title={strings.WhatToSend}>
        <EachEntry>{(entry) => <Confirmation entry={entry} />}</EachEntry>
      </Section>
    </>
  ),
})

function Confirmation({ entry }: { entry: number }) {
  const placeholders = usePlaceholdersOfType(entry)
  return (
    <Card entry={entry}>
      <Labelled title="Message For:">
        <EngagementTypeChooser entry={entry} />
      </Labelled>
      <Message entry={entry} slot={0} title="Message Text" placeholders={placeholders} />
    </Card>
  )
}

type SeriesLabels = { window: string; type: string; count: string; message: string; lag: string; units: string[] }

type EngagementSeries = Pick<CampaignKind, 'name' | 'code'> & { keys: SlotKeys[]; noun: string; labels: SeriesLabels }

function seriesEditor({ keys, noun, labels, ...kind }: EngagementSeries) {
  const texts = ['first', 'second', 'third'].map((nth) => `Hi <FIRST_NAME>,This is ${nth} ${noun}`)
  return campaignEditor({
    ...kind,
    toForm: (record) => ({
      ...readSchedule(record),
      entries: readEntries(
        record.messageDetails,
        (row) => ({ keys: typeOf(row), count: readCount(row.NUMBER_OF_MESSAGES), slots: readSlots(row, keys) }),
        {
          NUMBER_OF_MESSAGES: '3',
          ...writeSlots(
            texts.map((text) => ({ lag: '', unit: '', text, media: [] })),
            keys,
          ),
        },
      ),
    }),
    toBody: (form) => ({
      campaignSpecificDetails: entriesInUse(form).map((entry) => ({
        ENGAGEMENT_ID: entry.keys.join(','),
        NUMBER_OF_MESSAGES: entry.count,
        ...writeSlots(
          slotsInUse(entry).map((slot) => ({ ...slot, unit: slot.unit?.toLowerCase() })),
          keys,
        ),
      })),
      ...writeSchedule(form, CLOCK_24),
    }),
    checks: typeChecks,
    Fields: () => <SeriesFields {...labels} />,
  })
}

export const EngagementFollowUpEditor = seriesEditor({
  name: strings.EngagementFollowUp,
  code: 'EF',
  keys: ONE_TO_THREE.map((n) => ({
    lag: `FOLLOWUP_${n}_LAG`,
    unit: `FOLLOWUP_${n}_TYPE`,
    text: `FOLLOWUP_${n}_TEXT`,
    media: `FOLLOWUP_${n}_MEDIA_FILE_IDS`,
  })),
  noun: 'followup',
  labels: {
    window: strings.WhenToSend,
    type: 'Followup for:',
    count: 'No. of Followups to send',
    message: strings.FollowUp,
    lag: 'Send After:',
    units: [strings.Days, 'Weeks', 'Months'],
  },
})

export const EngagementCampaignReminderEditor = seriesEditor({
  name: strings.EngagementCampaignReminder,
  code: 'ER',
  keys: ONE_TO_THREE.map((n) => ({
    lag: `REMINDER_INTERVAL_${n}`,
    unit: `REMINDER_${n}_TYPE`,
    text: `REMINDER_${n}_TEXT`,
    media: `REMINDER_${n}_MEDIA_FILE_IDS`,
  })),
  noun: 'reminder',
  labels: {
    window: strings.ReminderStartTime,
    type: 'Reminder for:',
    count: 'No. of Reminders to send',
    message: strings.Reminder,
    lag: 'Send Before:',
    units: [strings.Days, 'Hours'],
  },
})

function SeriesFields(labels: SeriesLabels) {
  useUnshownServices()
  return (
    <>
      <Schedule title={labels.window} />
      <EachEntry>{(entry) => <SeriesCard entry={entry} {...labels} />}</EachEntry>
    </>
  )
}

function SeriesCard({ entry, type, count, message, lag, units }: SeriesLabels & { entry: number }) {
  const placeholders = usePlaceholdersOfType(entry)
  return (
    <EntryCard entry={entry} title={type} chooser={<EngagementTypeChooser entry={entry} />}>
      <CountChooser entry={entry} title={count} />
      <Series entry={entry} messageName={message} before={lag} units={units} placeholders={placeholders} />
    </EntryCard>
  )
}
