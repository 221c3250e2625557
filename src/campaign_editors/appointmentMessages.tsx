import { strings } from '@/app/strings'
import { splitIds } from '@/app/values'
import { CheckBox } from '@/app/widgets/Buttons'
import { useEditing, useSlotField } from '@/campaigns/editing'
import { Message, Schedule } from '@/campaigns/fields'
import { entriesInUse, lostEntryCheck, type CampaignForm, type SlotPosition } from '@/campaigns/form'
import { campaignEditor } from '@/campaigns/kind'
import {
  CLOCK_24,
  readEntries,
  readSchedule,
  readSlots,
  saysYes,
  writeSchedule,
  writeSlots,
  type SlotKeys,
} from '@/campaigns/wire'
import type { CampaignValues } from '@/services/campaigns'
import { EachSlot, ServiceCards, Step } from './EntryCard'
import { delayCheck, readDelay, SendDelay, writeDelay } from './SendDelay'

const readRows = (rows: unknown, keys: SlotKeys[], blank: CampaignValues) =>
  readEntries(rows, (row) => ({ keys: splitIds(row.serviceId), slots: readSlots(row, keys) }), blank)

const writeRows = (form: CampaignForm, keys: SlotKeys[]) => ({
  campaignSpecificDetails: entriesInUse(form).map((entry) => ({
    serviceId: entry.keys.join(','),
    ...writeSlots(entry.slots, keys),
  })),
})

const RESPONSE = [{ text: 'responseText', media: 'responseMediaFileIds' }]

export const AppointmentPrepAutoResponseEditor = campaignEditor({
  name: strings.AppointmentPrepAutoResponse,
  code: 'APA',
  savesIdAs: 'listed',
  picksClient: false,
  toForm: ({ messageDetails }) => ({
    entries: readRows(messageDetails, RESPONSE, {
      responseText: 'Hi <FIRST_NAME> This message is to inform you about the up coming Appointment',
    }),
  }),
  toBody: (form) => writeRows(form, RESPONSE),
  toDefault: (form) => ({ ...writeRows(form, RESPONSE), sendOn: '' }),
  checks: [lostEntryCheck(strings.PleaseSelectService)],
  Fields: () => (
    <ServiceCards title="Auto Response Text for services:">
      {(entry) => <Message entry={entry} slot={0} title="Auto Response Text:" />}
    </ServiceCards>
  ),
})

const EVENTS = [
  { title: 'Initial Booking Confirmation', check: 'Send On Create', isOn: 'sendOnCreate', key: 'created' },
  { title: 'Appointment Update Confirmation', check: 'Send On Update', isOn: 'sendOnUpdate', key: 'updated' },
  { title: 'Appointment Cancel Confirmation', check: 'Send On Cancel', isOn: 'sendOnCancel', key: 'cancelled' },
]

const CONFIRMATIONS = EVENTS.map(({ isOn, key }) => ({ isOn, text: `${key}Text`, media: `${key}MediaFileIds` }))

const NO_CONFIRMATIONS = writeSlots(
  EVENTS.map(() => ({ isOn: false, text: '', media: [] })),
  CONFIRMATIONS,
)

export const AppointmentConfirmationEditor = campaignEditor({
  name: strings.AppointmentConfirmation,
  code: 'AC',
  toForm: (record) => ({
    ...readSchedule(record),
    ...readDelay(record),
    entries: readRows(record.messageDetails, CONFIRMATIONS, NO_CONFIRMATIONS),
  }),
  toBody: (form) => ({ ...writeRows(form, CONFIRMATIONS), ...writeSchedule(form, CLOCK_24), ...writeDelay(form) }),
  hiddenValues: ({ usingDefault }) => ({ usingDefault }),
  toDefault: 'flat',
  checks: [delayCheck, lostEntryCheck(strings.PleaseSelectService)],
  Fields: ConfirmationFields,
})

function ConfirmationFields() {
  const { clientId } = useEditing()
  return (
    <>
      <Schedule title={strings.WhenToSend} />
      <SendDelay before={strings.Send} after="minutes after appointment booking/change" />
      <ServiceCards title="Confirmation for services:" hint={strings.SelectService} clientIds={clientId}>
        {(entry) => <EachSlot entry={entry}>{(at) => <Confirmation {...at} />}</EachSlot>}
      </ServiceCards>
    </>
  )
}

function Confirmation(at: SlotPosition) {
  const [isOn, setOn] = useSlotField(at, 'isOn')
  const { title = '', check = '' } = EVENTS[at.slot] ?? {}
  return (
    <Step title={title}>
      <CheckBox label={check} checked={saysYes(isOn)} onChange={setOn} />
      <Message {...at} />
    </Step>
  )
}
