import { strings } from '@/app/strings'
import { textOf } from '@/app/values'
import { Section } from '@/app/widgets/Layout'
import { Message, Schedule, SendWindow } from '@/campaigns/fields'
import { ONLY_SLOT, type CampaignForm } from '@/campaigns/form'
import { campaignEditor, nonGenericCalls } from '@/campaigns/kind'
import {
  CLOCK_12,
  CLOCK_24,
  firstOf,
  readOnlyMessage,
  readSchedule,
  saysYes,
  writeOnlyMessage,
  writeSchedule,
  writeTime,
} from '@/campaigns/wire'
import { resetToGenericDefault, saveBirthdayGreetingCampaignInfo, type CampaignInfo } from '@/services/campaigns'
import { BusinessHours, readOfficeHours, writeOfficeHours } from './BusinessHours'

const WhatToSend = () => <Message {...ONLY_SLOT} title={strings.WhatToSend} />

/** The server's field names differ between loading and saving, such as `fromTime` and `fromtime`. */
export const BirthdayGreetingEditor = campaignEditor({
  name: strings.BirthdayGreeting,
  code: 'BG',
  ...nonGenericCalls,
  save: saveBirthdayGreetingCampaignInfo,
  filesAfterDefault: 'kept',
  toForm: (record) => ({
    timeFrom: textOf(record.fromTime),
    timeTo: textOf(record.toTime),
    entries: readOnlyMessage(record, { text: 'greeting_temp', media: 'mediaFileIds' }),
  }),
  toBody: (form) => ({
    fromtime: writeTime(form.timeFrom, CLOCK_12),
    totime: writeTime(form.timeTo, CLOCK_12),
    ...writeOnlyMessage(form, { text: 'greetingtemplate', media: 'mediaFileIds' }),
    sendOn: '',
  }),
  Fields: () => (
    <>
      <SendWindow title={strings.WhenToStart} />
      <WhatToSend />
    </>
  ),
})

const ACCEPTANCE = { text: 'MESSAGE_TEMPLATE', media: 'MEDIA_FILE_IDS' }

export const ReturnAcceptanceEditor = campaignEditor({
  name: strings.ReturnAcceptance,
  code: 'RA',
  reset: resetToGenericDefault,
  afterReset: 'refetch',
  toForm: (record) => ({
    ...readSchedule(record),
    entries: readOnlyMessage(firstOf(record.messageDetails), ACCEPTANCE),
  }),
  toBody: (form) => ({
    campaignSpecificDetails: [writeOnlyMessage(form, ACCEPTANCE)],
    ...writeSchedule(form, CLOCK_24),
  }),
  hiddenValues: ({ usingDefault }) => ({ usingDefault }),
  Fields: () => (
    <>
      <Schedule title={strings.WhenToStart} />
      <WhatToSend />
    </>
  ),
})

const RESPONSE = { text: 'responseText', media: 'responseMediaFileIds' }

const writeResponse = (form: CampaignForm) => ({
  campaignSpecificDetails: [{ ...writeOnlyMessage(form, RESPONSE), officeHours: writeOfficeHours(form.officeHours) }],
})

/** What both responders share. Both save office hours, although only one shows them. A save also sends the status. */
const responder = {
  reset: resetToGenericDefault,
  savesIdAs: 'listed',
  toForm({ messageDetails }: CampaignInfo) {
    const row = firstOf(messageDetails)
    return { entries: readOnlyMessage(row, RESPONSE), officeHours: readOfficeHours(row.officeHours) }
  },
  toBody: writeResponse,
  hiddenValues: ({ productId, status, usingDefault }: CampaignInfo) => ({
    productId: productId ?? undefined,
    status: saysYes(status) ? '1' : '0',
    usingDefault: usingDefault ?? '',
  }),
  toDefault: (form: CampaignForm) => ({ sendOn: '', ...writeResponse(form) }),
} as const

export const AfterHoursResponderEditor = campaignEditor({
  name: strings.AfterHoursResponder,
  code: 'AHR',
  ...responder,
  // Unlike for the other responder, the server doesn't accept `false` here.
  hiddenValues: (record) => responder.hiddenValues({ ...record, usingDefault: record.usingDefault || '' }),
  filesAfterDefault: 'kept',
  statusTitle: strings.ResponderStatus,
  Fields: () => (
    <>
      <BusinessHours />
      <WhatToSend />
    </>
  ),
})

export const AlwaysOnAutoResponseEditor = campaignEditor({
  name: strings.AlwaysOnAutoResponse,
  code: 'AAR',
  ...responder,
  statusTitle: strings.Responsetatus,
  Fields: () => (
    <Section title={strings.WhatToSend}>
      <Message {...ONLY_SLOT} title="Auto Response Text" />
    </Section>
  ),
})
