import { strings } from '@/app/strings'
import { splitIds } from '@/app/values'
import { useEntryField } from '@/campaigns/editing'
import { Message, Schedule } from '@/campaigns/fields'
import type { Slot } from '@/campaigns/form'
import { campaignEditor } from '@/campaigns/kind'
import { DISBURSEMENT_TITLES } from '@/campaigns/preview/pages'
import { CLOCK_24, numbers, readSchedule, readSlot, rowsOf, writeSchedule, writeSlots } from '@/campaigns/wire'
import { EachEntry, Step } from './EntryCard'
import { Lag } from './Series'

const KEYS = { lag: 'DELAY_DURATION', unit: 'DELAY_TYPE', text: 'MESSAGE_TEMPLATE', media: 'MEDIA_FILE_IDS' }

/** Has one message for each way in which a refund is paid. The server's record contains the ways. */
export const RefundDisbursementEditor = campaignEditor({
  name: strings.RefundDisbursement,
  code: 'RD',
  toForm: (record) => ({
    ...readSchedule(record),
    entries: rowsOf(record.messageDetails).map((row) => ({
      keys: splitIds(row.DISBURSEMENT_MODE),
      // `readSlot` returns the delay as a text. Use the original, so that a number is sent back as a number.
      slots: [{ ...readSlot(row, KEYS), lag: (row[KEYS.lag] ?? undefined) as Slot['lag'] }],
    })),
  }),
  toBody: (form) => ({
    campaignSpecificDetails: form.entries.map(({ keys: [mode], slots }) => ({
      DISBURSEMENT_MODE: mode,
      ...writeSlots(slots, [KEYS]),
    })),
    ...writeSchedule(form, CLOCK_24),
  }),
  toDefault: 'flat',
  Fields: () => (
    <>
      <Schedule title={strings.WhenToSend} />
      <EachEntry>{(entry) => <Disbursement entry={entry} />}</EachEntry>
    </>
  ),
})

const DELAY = { before: 'Delay before sending message', lags: numbers(0, 60), units: [strings.Minutes, 'Hours'] }

function Disbursement({ entry }: { entry: number }) {
  const [keys] = useEntryField(entry, 'keys')
  return (
    <Step title={DISBURSEMENT_TITLES[keys?.[0] ?? ''] ?? ''}>
      <Lag entry={entry} slot={0} {...DELAY} />
      <Message entry={entry} slot={0} />
    </Step>
  )
}
