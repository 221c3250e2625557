import { ask } from '@/app/ask'
import { strings } from '@/app/strings'
import { movedEnd } from '@/app/timeOfDay'
import { isSameWord, splitIds } from '@/app/values'
import { tagChoices } from '@/app/widgets/choices'
import { Labelled } from '@/app/widgets/Fields'
import { Note, TwoColumns } from '@/app/widgets/Layout'
import { Switch } from '@/app/widgets/Switch'
import { ClockField } from '@/app/widgets/TimeWindow'
import { useClientTags } from '@/calls/lists'
import { useEditing, useSlotField } from '@/campaigns/editing'
import { Message } from '@/campaigns/fields'
import {
  entriesInUse,
  entryCheck,
  lostEntryCheck,
  type CampaignForm,
  type Entry,
  type SlotPosition,
} from '@/campaigns/form'
import { campaignEditor } from '@/campaigns/kind'
import { readEntries, readSlots, writeSlots } from '@/campaigns/wire'
import { EachEntry, EachSlot, EntryCard, KeyChooser, Step } from './EntryCard'

const OPTIONS = [
  { key: 'WEEK', isOn: 'SEND_ON_WEEK_DAYS', days: 'Monday through Friday', word: 'week' },
  { key: 'SAT', isOn: 'SEND_ON_SAT', days: 'Saturday', word: 'saturday' },
  { key: 'SUN', isOn: 'SEND_ON_SUN', days: 'Sunday', word: 'sunday' },
]

const KEYS = OPTIONS.map(({ key, isOn }) => ({
  isOn,
  text: `SEND_ON_${key}_TEXT`,
  start: `SEND_ON_${key}_START_TIME`,
  end: `SEND_ON_${key}_END_TIME`,
  media: `SEND_ON_${key}_MEDIA_FILE_IDS`,
}))

const BLANK = writeSlots(
  OPTIONS.map(() => ({
    isOn: 'false',
    text: 'Hi <FIRST_NAME> this is a test message for week days Speed to Lead campaign',
    media: [],
  })),
  KEYS,
)

const writeRows = (form: CampaignForm) =>
  entriesInUse(form).map(({ keys, slots }) => ({ TAG_ID: keys.join(','), ...writeSlots(slots, KEYS) }))

/** Finds what is wrong with an entry. Its times are checked even if it has no tags. */
function problemOf({ keys, slots }: Entry) {
  if (keys.length > 0 && slots.every(({ isOn }) => isSameWord(isOn, 'false')))
    return 'For the campaign to be Active, at least one of the three Message Options must be Active'
  const unfinished = slots.findIndex(({ isOn, start, end }) => isSameWord(isOn, 'true') && !(start && end))
  const option = OPTIONS[unfinished]
  return option && `Please select ${slots[unfinished]?.start ? 'to' : 'from'} time for send on ${option.word}.`
}

export const SpeedToLeadEditor = campaignEditor({
  name: strings.SpeedToLead,
  code: 'STL',
  savesIdAs: 'listed',
  toForm: ({ messageDetails }) => ({
    entries: readEntries(messageDetails, (row) => ({ keys: splitIds(row.TAG_ID), slots: readSlots(row, KEYS) }), BLANK),
  }),
  toBody: (form) => ({ campaignSpecificDetails: writeRows(form) }),
  toDefault: writeRows,
  checks: [entryCheck(problemOf), lostEntryCheck(strings.PleaseSelectTags)],
  showProblem: ask,
  Fields: SpeedToLeadFields,
})

function SpeedToLeadFields() {
  const tags = tagChoices(useClientTags({ clientId: useEditing().clientId }))
  return (
    <EachEntry>
      {(entry) => (
        <EntryCard
          entry={entry}
          title={strings.MessageForTags}
          chooser={<KeyChooser entry={entry} choices={tags} label={strings.SelectTag} hint={strings.SelectTag} />}
        >
          <EachSlot entry={entry}>{(at) => <MessageOption {...at} />}</EachSlot>
        </EntryCard>
      )}
    </EachEntry>
  )
}

const CLOCK = { pattern: 'h:mm A', placeholder: '00:00' }

function MessageOption(at: SlotPosition) {
  const [isOn, setOn] = useSlotField(at, 'isOn')
  const [start, setStart] = useSlotField(at, 'start')
  const [end, setEnd] = useSlotField(at, 'end')
  const title = `${strings.MessageOption} #${at.slot + 1}`
  const onChangeStart = (time: string) => {
    setStart(time)
    const later = movedEnd(time, start, end)
    if (later) setEnd(later.format(CLOCK.pattern))
  }
  return (
    <Step
      title={title}
      beside={
        <>
          <Note>On/Off:</Note>
          <Switch label={title} value={isSameWord(isOn, 'true')} onChange={(value) => setOn(String(value))} />
        </>
      }
    >
      <Note>{`${strings.SendOn}: ${OPTIONS[at.slot]?.days}`}</Note>
      <TwoColumns>
        <Labelled title={`${strings.FromTime}:`}>
          <ClockField {...CLOCK} label={strings.From} value={start} onChange={onChangeStart} />
        </Labelled>
        <Labelled title={`${strings.ToTime}:`}>
          <ClockField {...CLOCK} label={strings.ToUpper} value={end} earliest={start} onChange={setEnd} />
        </Labelled>
      </TwoColumns>
      <Message {...at} />
    </Step>
  )
}
