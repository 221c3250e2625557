import { strings } from '@/app/strings'
import { textOf } from '@/app/values'
import { Labelled } from '@/app/widgets/Fields'
import { Section } from '@/app/widgets/Layout'
import { useFormField, useFormPart, useSlotField } from '@/campaigns/editing'
import { DayChoice, Message, SendWindow, WordChoice } from '@/campaigns/fields'
import { slotAt, type CampaignForm, type Slot } from '@/campaigns/form'
import { campaignEditor, nonGenericCalls, type CampaignKind } from '@/campaigns/kind'
import { useUnshownServices } from '@/campaigns/queries'
import { CLOCK_12, readSlot, readWindow, ONE_TO_THREE, writeDay, writeSlots, writeWindow } from '@/campaigns/wire'
import {
  saveDovCodeCampaignInfo,
  saveNRCClientCampaignInfo,
  saveOnHoldCampaignInfo,
  savePYClientReminderCampaignInfo,
  type CampaignInfo,
} from '@/services/campaigns'
import { ofClients } from '@/services/send'
import { Discount, writeDiscount } from './Discount'
import { EachEntry, Step } from './EntryCard'
import { daysOffered, FALLING, OFF, RISING, shownDays, type DayOrder } from './reminderDays'

/**
 * Each of the three reminders is an entry with two slots: the message for the early season, and the one for after it.
 * The reminder's days are stored in the first slot.
 */
const KEYS = ONE_TO_THREE.map((n) => ({
  early: { lag: `reminder${n}Days`, text: `reminder${n}ZemText`, media: `zemReminder${n}MediaFileId` },
  late: { text: `reminder${n}NonZemText`, media: `nonZemReminder${n}MediaFileId` },
}))

const daysOf = (form: CampaignForm, entry: number) => slotAt(form, { entry, slot: 0 }).lag

const toForm = (record: CampaignInfo) => ({
  ...readWindow(record),
  earlyDate: textOf(record.zemExpirationDate),
  entries: KEYS.map(({ early, late }) => ({
    keys: [],
    slots: [
      { ...readSlot(record, early), lag: (record[early.lag] ?? undefined) as Slot['lag'] },
      readSlot(record, late),
    ],
  })),
})

const toBody = (form: CampaignForm) => ({
  ...writeWindow(form, CLOCK_12),
  zemAmount: '',
  sendOn: '',
  zemExpirationDate: writeDay(form.earlyDate),
  ...writeSlots(
    form.entries.flatMap(({ slots }) => slots).map((slot) => (slot.lag === OFF ? { ...slot, lag: -1 } : slot)),
    KEYS.flatMap(({ early, late }) => [early, late]),
  ),
})

const orderCheck =
  ({ problemOf }: DayOrder) =>
  (form: CampaignForm) => {
    const message = problemOf(daysOf(form, 0), daysOf(form, 1), daysOf(form, 2))
    return message ? { message } : undefined
  }

type Reminders = { order: DayOrder; word: string; days: string; text: string }

const taxSeasonEditor = (
  reminders: Reminders,
  kind: Pick<CampaignKind, 'name' | 'code' | 'save'> & Partial<CampaignKind>,
) =>
  campaignEditor({
    ...nonGenericCalls,
    toForm,
    toBody,
    checks: [orderCheck(reminders.order)],
    Fields: () => (
      <>
        <Season />
        <WhatToSend {...reminders} />
      </>
    ),
    ...kind,
  })

export const PYClientInviteEditor = taxSeasonEditor(
  {
    order: FALLING,
    word: strings.Invite,
    days: 'Number of days ahead of Prior Year date of visit',
    text: 'Prior Year Client Invite Text',
  },
  { name: strings.PYClientInvite, code: 'PY', save: savePYClientReminderCampaignInfo },
)

export const ReferralRequestEditor = taxSeasonEditor(
  {
    order: RISING,
    word: strings.Request,
    days: 'Number of days after return completion',
    text: strings.ReferralRequest,
  },
  { name: strings.ReferralRequest, code: 'RR', save: saveDovCodeCampaignInfo },
)

export const OnHoldClientsEditor = taxSeasonEditor(
  { order: RISING, word: strings.Request, days: 'Number of days return On-Hold', text: strings.OnHoldText },
  { name: strings.OnHoldClients, code: 'OH', save: saveOnHoldCampaignInfo },
)

const OFFERS = {
  order: RISING,
  word: 'NRC Offer',
  days: 'Number of days since PY visit date',
  text: strings.NRCOfferText,
}

export const NonReturningClientsEditor = taxSeasonEditor(OFFERS, {
  name: strings.NonReturningClients,
  code: 'NRC',
  save: saveNRCClientCampaignInfo,
  toForm: (record) => ({
    ...toForm(record),
    discount: textOf(record.nrcDiscount),
    discountDate: textOf(record.nrcExpirationDate),
  }),
  toBody: (form) => ({
    ...toBody(form),
    nrcDiscount: writeDiscount(form.discount),
    nrcExpirationDate: writeDay(form.discountDate),
  }),
  Fields: () => (
    <>
      <Season />
      <Discount />
      <WhatToSend {...OFFERS} {...ofClients()} />
    </>
  ),
})

function Season() {
  const [earlyDate, setEarlyDate] = useFormField('earlyDate')
  return (
    <>
      <SendWindow title={strings.ReminderStartTime} />
      <DayChoice label="Early Season End date" value={earlyDate} onChange={setEarlyDate} />
    </>
  )
}

type WhatProps = Reminders & { /** The clients whose services and files are loaded */ clientIds?: string }

function WhatToSend(props: WhatProps) {
  useUnshownServices(props.clientIds)
  return (
    <Section title={strings.WhatToSend}>
      <EachEntry>{(entry) => <Reminder entry={entry} {...props} />}</EachEntry>
    </Section>
  )
}

function Reminder({ entry, order, word, days: title, text, clientIds }: WhatProps & { entry: number }) {
  const [days, setDays] = useSlotField({ entry, slot: 0 }, 'lag')
  const before = useFormPart((form) => (entry === 0 ? OFF : daysOf(form, entry - 1)))
  return (
    <Step title={`${word} #${entry + 1}`}>
      <Labelled title={title}>
        <WordChoice
          label={title}
          words={daysOffered(order, before)}
          value={shownDays(days)}
          onChange={(chosen) => setDays(chosen === OFF ? OFF : Number(chosen))}
        />
      </Labelled>
      <Message entry={entry} slot={0} title={`${text} (Early Season)`} clientIds={clientIds} />
      <Message entry={entry} slot={1} title={`${text} (After Early Season)`} clientIds={clientIds} />
    </Step>
  )
}
