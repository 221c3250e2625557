import { questions } from '@/app/ask'
import { toast } from '@/app/toast'
import { changeNewPassword } from '@/services/account'
import { createNewAppointment, updateAppointment, type AppointmentSaveRequest } from '@/services/appointments'
import { createNewCampaignTemplate } from '@/services/blastTemplates'
import { addNewLink } from '@/services/bookingSite'
import { activateDeactivateGenericCampaign } from '@/services/campaigns'
import { addCannedMessage } from '@/services/cannedMessages'
import {
  addContact,
  updateContactDetail,
  updateOldContactDetail,
  updateTagForCustomers,
  type ContactSaveBody,
} from '@/services/contacts'
import { addCustomFieldsForCustomers } from '@/services/customFields'
import { activateDeactivateCampaign, saveDripCampaign } from '@/services/dripCampaigns'
import { addFundForTextBlast, purchaseCreditsByClient } from '@/services/funds'
import { sendGroupMessage } from '@/services/groupTexts'
import { createShortCodeKeyword } from '@/services/keywords'
import { addDNRNumber } from '@/services/numberLists'
import { addToBlockNumber } from '@/services/numberMoves'
import { chargeCard, chargeTestAmount } from '@/services/payments'
import type { Conversation } from '@/services/records'
import { createRecurringTextBlast } from '@/services/recurringBlasts'
import type { ServiceResult } from '@/services/send'
import { addNewCategory } from '@/services/serviceCatalog'
import { addNewTag, updateTagForCustomer, type TagSaveBody } from '@/services/tags'
import { sendMessageToPhoneNumber } from '@/services/testSend'
import { createDraftTextBlast, createTextBlast, updateTextBlast } from '@/services/textBlasts'
import { createNewUser, type UserSaveRequest } from '@/services/users'
import { signInAs, withService } from '@/testing/service'
import { runCall } from './runCall'

const service = withService()

beforeEach(async () => {
  await signInAs('owner')
  toast.set(undefined)
  questions.set([])
})

const blast = { name: 'Hello', message: 'Hello' }

// The requests' fields are tested with their screens. Here only the replies matter, so most fields are missing.
const writes: [string, string, () => Promise<ServiceResult>][] = [
  ['a payment', 'chargeCard', () => chargeCard({ creditAmount: '25' })],
  ['a test charge', 'chargeTestAmount', chargeTestAmount],
  ['funds', 'addTextBlastFunds', () => addFundForTextBlast({ amount: '25' })],
  ['credits', 'purchaseCreditsByClient', () => purchaseCreditsByClient({ credits: '1', amount: '1', expiryDate: '' })],
  ['a blast', 'createTextBlast', () => createTextBlast(blast)],
  ['a changed blast', 'updateTextBlast', () => updateTextBlast(blast)],
  ['a draft', 'createDraftTextBlast', () => createDraftTextBlast(blast)],
  ['a recurring blast', 'recurringTextBlast/create', () => createRecurringTextBlast(blast)],
  ['a drip campaign', 'saveCampaign', () => saveDripCampaign({})],
  [
    'a drip campaign’s switch',
    'activateDeactivateCampaign',
    () => activateDeactivateCampaign({ campaignId: 1, status: 'activate' }),
  ],
  [
    'an automated campaign’s switch',
    'generic/activateDeactivateCampaign',
    () => activateDeactivateGenericCampaign({ campaignId: 1, campaignStatus: 'activate' }),
  ],
  ['a template', 'createMyCampaignTemplate', () => createNewCampaignTemplate({ campaignId: '1' }, {})],
  [
    'a test text',
    'sendMessage',
    () => sendMessageToPhoneNumber({ customerNumber: '5550102213', messageBody: '', mediaFileIds: '' }),
  ],
  [
    'a group text',
    'sendGroupText',
    () => sendGroupMessage({ messageBody: 'Hi', mediaFileIds: '', cannedMsgId: '', customerTag: '' }, []),
  ],
  ['an appointment', 'api/v1/appointment', () => createNewAppointment({} as AppointmentSaveRequest)],
  ['a changed appointment', 'api/v1/appointment', () => updateAppointment({} as AppointmentSaveRequest)],
  ['a category', 'api/v1/service_category', () => addNewCategory({ name: 'Taxes' })],
  ['a booking link', 'api/v1/link', () => addNewLink({} as Parameters<typeof addNewLink>[0])],
  ['a new password', 'changePassword', () => changeNewPassword({ oldPass: 'quillory', newPass: 'Quillory-2' })],
  ['a contact', 'contacts', () => addContact({}, {} as ContactSaveBody)],
  ['a contact for a known number', 'contacts', () => updateContactDetail({} as never)],
  ['a changed contact', 'updateContact', () => updateOldContactDetail({} as never)],
  ['a customer’s tag', 'assignTagForCustomer', () => updateTagForCustomer({} as Conversation, [])],
  ['tags for several contacts', 'assignTagForCustomers', () => updateTagForCustomers({ tagId: '1', customerIds: '1' })],
  [
    'a number that is blocked from its conversation',
    'addDoNotReceiveNumber',
    () => addToBlockNumber({ customerPhoneNumber: '5550102213' }, { name: '', reason: '' }),
  ],
  ['a blocked number', 'addDoNotReceiveNumber', () => addDNRNumber({ phone: '5550102213', reason: '' })],
  ['a tag', 'addTag', () => addNewTag({} as TagSaveBody)],
  ['a message template', 'cannedMessage/add', () => addCannedMessage({} as never)],
  ['a keyword', 'createShortCodeKeywords', () => createShortCodeKeyword({} as never)],
  ['a custom field', 'addCustomFieldsForCustomers', () => addCustomFieldsForCustomers({} as never)],
  ['a user', 'createUser', () => createNewUser({} as UserSaveRequest)],
]

const lostReplies = [
  ['is lost', { drop: 'after' }],
  ['is empty', { body: '\n' }],
] as const

describe.each(lostReplies)('when the reply %s', (_, fault) => {
  it.each(writes)(
    '%s is sent once, and the user is warned that it may have been done',
    async (_write, endpoint, write) => {
      const path = endpoint.startsWith('api') ? endpoint : `mossgate/${endpoint}.json`
      await service.dev('/dev/fault', { path, ...fault })
      expect(await runCall(write())).toBe(false)
      const requests = await service.dev('/dev/requests')
      expect(requests.filter((request) => request.path === `/${path}`)).toHaveLength(1)
      expect(questions.get().map(({ message }) => message)).toEqual([
        expect.stringMatching(/didn’t confirm this .* Check .* before you/),
      ])
      expect(toast.get()).toBeUndefined()
    },
  )
})

it.each([
  [
    'the gateway’s message above the warning',
    { status: 504, body: { message: 'Took too long.' } },
    /^Took too long\.\s+The server didn’t/,
  ],
  ['the warning alone for an empty reply', { body: {} }, /^The server didn’t/],
  ['no warning for a refusal', { status: 400 }, undefined],
])('shows %s', async (_, fault, message) => {
  await service.dev('/dev/fault', { path: 'mossgate/chargeCard.json', ...fault })
  await runCall(chargeCard({ creditAmount: '25' }))
  expect(questions.get()).toEqual(message ? [expect.objectContaining({ message: expect.stringMatching(message) })] : [])
  expect(toast.get()?.text).toBe(message ? undefined : 'Something went wrong, Please try again')
})

it.each([
  ['created', undefined],
  ['updated', 6301],
])('says that a drip campaign may have been %s if its id is %s', async (done, id) => {
  await service.dev('/dev/fault', { path: 'mossgate/saveCampaign.json', drop: 'after' })
  await runCall(saveDripCampaign({ id }))
  expect(questions.get()).toMatchObject([{ message: expect.stringContaining(`may have ${done} it`) }])
})
