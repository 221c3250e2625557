/** Campaigns that send up to three messages before or after an appointment. Its service decides which messages. */
import { ask } from '@/app/ask'
import { strings } from '@/app/strings'
import { splitIds, textOf } from '@/app/values'
import { CheckBox } from '@/app/widgets/Buttons'
import { useEditing, useEntryField } from '@/campaigns/editing'
import { Schedule } from '@/campaigns/fields'
import {
  ASAP,
  entriesInUse,
  entryCheck,
  isASAP,
  lostEntryCheck,
  slotsInUse,
  type CampaignForm,
  type Entry,
  type Slot,
} from '@/campaigns/form'
import { campaignEditor, nonGenericCalls, type CampaignKind } from '@/campaigns/kind'
import { useAppointmentStatuses } from '@/campaigns/queries'
import {
  CLOCK_12,
  CLOCK_24,
  numbers,
  readCount,
  readEntries,
  readSchedule,
  readSlots,
  saysYes,
  ONE_TO_THREE,
  writeSchedule,
  writeSlots,
  type SlotKeys,
} from '@/campaigns/wire'
import { ChoiceField } from '@/frames/FormFields'
import { getCampaignInfo, saveCampaign, type CampaignValues } from '@/services/campaigns'
import { ServiceCards } from './EntryCard'
import { CountChooser, Series } from './Series'

const REMINDERS = ONE_TO_THREE.map((n) => ({
  lag: `reminder${n}Lag`,
  unit: `reminder${n}Type`,
  text: `reminder${n}Text`,
  media: `reminder${n}MediaFileIds`,
}))

const FOLLOW_UPS = ONE_TO_THREE.map((n) => ({
  lag: `followUp${n}Lag`,
  unit: `followUp${n}type`,
  text: `followUp${n}Text`,
  media: `followUp${n}MediaFileIds`,
}))

const REMINDER_TEXTS = ['first', 'second', 'third'].map((nth) => `Hi <FIRST_NAME>, This is ${nth} reminder`)

const FOLLOW_UP_TEXT =
  "Hi <FIRST_NAME>, It's Tax Time! Ask about our new Morrow Money option. Get <ZEM_PAYOUT> cash! " +
  'Exp: <ZEM_EXPIRATION_DATE>. <MANAGER_FIRST_NAME> at Morrowfield Tax :-)'

const readRows = (rows: unknown, keys: SlotKeys[], blank: { count: string; lag: string; texts: string[] }) =>
  readEntries(
    rows,
    (row) => ({
      keys: splitIds(row.serviceId),
      count: readCount(row.numberOfMessages),
      stopOnResponse: saysYes(row.stopOnResponse),
      slots: readSlots(row, keys),
    }),
    {
      numberOfMessages: blank.count,
      stopOnResponse: true,
      ...writeSlots(
        blank.texts.map((text) => ({ lag: blank.lag, unit: '', text, media: [] })),
        keys,
      ),
    },
  )

const writeRow = (entry: Entry, keys: SlotKeys[]): CampaignValues => ({
  serviceId: entry.keys.join(','),
  numberOfMessages: Number.parseInt(textOf(entry.count), 10),
  ...writeSlots(slotsInUse(entry), keys),
})

const DETAILS_MISSING = 'Please select send message require details'
const BELOW_ONE = 'Please enter a value greater than or equal to 1.'

const lacksLag = ({ lag }: Slot) => textOf(lag) === ''
const lacksUnit = ({ unit }: Slot) => !unit
const lacksDetail = (slot: Slot) => lacksLag(slot) || lacksUnit(slot)
const isBelowOne = ({ lag }: Slot) => Number.parseInt(textOf(lag), 10) < 1

/** Makes the checks of the entries. Messages that aren't sent may be incomplete. */
const checksWith = (problemOf: (slots: Slot[]) => string | undefined) => [
  entryCheck((entry) => (entry.keys.length > 0 ? problemOf(slotsInUse(entry)) : undefined)),
  lostEntryCheck(strings.PleaseSelectService),
]

// Before an appointment

const beforeAppointment = {
  checks: checksWith((slots) => (slots.some(lacksDetail) ? DETAILS_MISSING : undefined)),
  showProblem: ask,
} satisfies Partial<CampaignKind>

const BLANK_REMINDERS = { count: '2', lag: '', texts: REMINDER_TEXTS }
const LEAD_TIME = { before: `${strings.Send}:`, lags: numbers(1, 31), units: [strings.Days, 'Hours'] }

export const AppointmentPreparednessEditor = campaignEditor({
  name: strings.AppointmentPreparedness,
  code: 'AP',
  ...beforeAppointment,
  savesIdAs: 'listed',
  picksClient: false,
  toForm: (record) => ({
    ...readSchedule(record),
    entries: readRows(record.messageDetails, REMINDERS, BLANK_REMINDERS),
  }),
  toBody: (form) => ({
    campaignSpecificDetails: entriesInUse(form).map((entry) => writeRow(entry, REMINDERS)),
    ...writeSchedule(form, CLOCK_24),
  }),
  toDefault: 'flat',
  Fields: () => (
    <>
      <Schedule title={strings.ReminderStartTime} />
      <ServiceCards title={strings.MessageForTags}>
        {(entry) => (
          <>
            <CountChooser entry={entry} title={strings.NoOfMessagesToSend} />
            <Series
              entry={entry}
              messageName={strings.MessageOption}
              {...LEAD_TIME}
              after="Before Appointment Preparedness"
            />
          </>
        )}
      </ServiceCards>
    </>
  ),
})

const writeReminders = (form: CampaignForm, toRow: (entry: Entry) => CampaignValues) => ({
  appointmentReminderServices: entriesInUse(form).map(toRow),
  ...writeSchedule(form, CLOCK_12),
  type: 'Appointment',
})

/** Is switched on and off by the "generic" endpoint, but loaded and saved by others. */
export const AppointmentReminderEditor = campaignEditor({
  name: strings.AppointmentReminder,
  code: 'AR',
  ...beforeAppointment,
  read: getCampaignInfo,
  save: saveCampaign,
  toForm: (record) => ({
    ...readSchedule(record),
    entries: readRows(record.appointmentReminderServices, REMINDERS, BLANK_REMINDERS),
  }),
  toBody: (form) => writeReminders(form, (entry) => writeRow(entry, REMINDERS)),
  toDefault: (form) =>
    writeReminders(form, (entry) => ({ ...writeRow(entry, REMINDERS), numberOfMessages: entry.count })),
  Fields: () => (
    <>
      <Schedule title={strings.ReminderStartTime} />
      <ServiceCards title={strings.ReminderForServices}>
        {(entry) => (
          <>
            <CountChooser entry={entry} title={strings.NoOfMessagesToSend} most={2} />
            <Series entry={entry} messageName={strings.Reminder} {...LEAD_TIME} after="Before the Appointment" />
          </>
        )}
      </ServiceCards>
    </>
  ),
})

// After an appointment

type FollowUpLabels = { status: string; services: string; message: string; after: string }

type FollowUp = Pick<CampaignKind, 'name' | 'code'> & {
  type: string
  list: string
  keys: SlotKeys[]
  texts: string[]
  /** The lag to send with the unit "ASAP". The user can't edit it then, so a stored lag that is invalid is replaced. */
  lagForASAP: (slot: Slot) => Slot['lag']
  problemOf: (slots: Slot[]) => string | undefined
  labels: FollowUpLabels
}

function followUpEditor({ type, list, keys, texts, lagForASAP, problemOf, labels, ...kind }: FollowUp) {
  const asSent = (slots: Slot[]) => slots.map((slot) => (isASAP(slot) ? { ...slot, lag: lagForASAP(slot) } : slot))

  return campaignEditor({
    ...kind,
    ...nonGenericCalls,
    save: saveCampaign,
    savesIdAs: 'listed',
    toForm: (record) => ({
      ...readSchedule(record),
      apptStatus: textOf(record.apptStatus),
      entries: readRows(record[list], keys, { count: '3', lag: '0', texts }),
    }),
    toBody: (form) => ({
      [list]: entriesInUse(form).map((entry) => ({
        ...writeRow({ ...entry, slots: asSent(entry.slots) }, keys),
        stopOnResponse: String(entry.stopOnResponse),
      })),
      apptStatus: form.apptStatus,
      ...writeSchedule(form, CLOCK_12),
      type,
    }),
    checks: checksWith((slots) => problemOf(asSent(slots))),
    showProblem: ask,
    Fields: () => <FollowUpFields {...labels} />,
  })
}

export const MissedApptAlertEditor = followUpEditor({
  name: strings.MissedApptAlert,
  code: 'MA',
  type: 'MissedAppointmentReminder',
  list: 'missedAppointmentService',
  keys: REMINDERS,
  texts: REMINDER_TEXTS,
  lagForASAP: (slot) => (lacksLag(slot) ? '0' : slot.lag),
  problemOf(slots) {
    if (slots.some(slots.length === 1 ? lacksDetail : lacksLag)) return DETAILS_MISSING
    if (slots.some((slot) => !isASAP(slot) && isBelowOne(slot))) return BELOW_ONE
    return slots.some(lacksUnit) ? DETAILS_MISSING : undefined
  },
  labels: {
    status: strings.AlertForAppointmentsInStatus,
    services: strings.AlertForService,
    message: strings.Alert,
    after: 'After the missed appointment',
  },
})

export const CompletedApptFollowupEditor = followUpEditor({
  name: strings.CompletedApptFollowup,
  code: 'CAF',
  type: 'AppointmentFollowUp',
  list: 'appointmentServicesFollowUp',
  keys: FOLLOW_UPS,
  texts: ONE_TO_THREE.map(() => FOLLOW_UP_TEXT),
  lagForASAP: (slot) => (lacksLag(slot) || isBelowOne(slot) ? '1' : slot.lag),
  problemOf(slots) {
    if (slots.some(isBelowOne)) return BELOW_ONE
    return slots.some(lacksDetail) ? 'Please fill send message require details' : undefined
  },
  labels: {
    status: strings.FollowupForAppointmentsInStatus,
    services: strings.FollowupForServices,
    message: strings.FollowUp,
    after: 'after completed appointment',
  },
})

const DELAY_UNITS = [ASAP, strings.Minutes, 'Hours', strings.Days, 'Weeks', 'Months']

function FollowUpFields({ status, services, message, after }: FollowUpLabels) {
  const statuses = useAppointmentStatuses()
  const { form } = useEditing()
  return (
    <>
      <Schedule title={strings.ReminderStartTime} />
      <ChoiceField form={form} name="apptStatus" label={status} choices={statuses} />
      <ServiceCards title={services}>
        {(entry) => (
          <>
            <CountChooser entry={entry} title={strings.NoOfAlertsToSend} />
            <StopOnResponse entry={entry} />
            <Series entry={entry} messageName={message} before={`${strings.Send}:`} units={DELAY_UNITS} after={after} />
          </>
        )}
      </ServiceCards>
    </>
  )
}

function StopOnResponse({ entry }: { entry: number }) {
  const [stops = false, setStops] = useEntryField(entry, 'stopOnResponse')
  return <CheckBox label="Stop on response" checked={stops} onChange={setStops} />
}
