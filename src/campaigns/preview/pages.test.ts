import { dataOf } from '@/calls/runCall'
import { kindOf } from '@/campaign_editors/campaignTypes'
import { getAllCampaign } from '@/services/campaigns'
import { sendMessageToPhoneNumber } from '@/services/testSend'
import { signInAs, withService } from '@/testing/service'
import { CAMPAIGN_PREVIEW_TABLE, messageOf, type CampaignPreviewCode } from './pages'

withService()

/** For each campaign: the position of a message (page, row, slot), and its text, files and office in the sample data */
const messages: Record<
  CampaignPreviewCode,
  [position: [number, number, number], text: string, files: string, officeId: number]
> = {
  BG: [[1, 0, 0], 'Happy birthday, Marguerite! All of us at Harbor Lane wish you a wonderful year.', '304', 12],
  AHR: [[2, 0, 0], 'Harbor Lane is closed right now. We will answer first thing in the morning.', '301', 13],
  AAR: [[1, 0, 0], 'Thank you for your text. We will answer soon.', '', 12],
  RA: [[2, 0, 0], 'Good news, Tobias: your return was accepted today.', '301', 13],
  STL: [[1, 0, 0], 'Welcome, Marguerite! When may we call you today?', '301', 12],
  APA: [[2, 0, 0], 'Hi Tobias, please bring your W-2s and a photo ID.', '306,305', 13],
  AC: [[1, 1, 2], 'Hi Marguerite, your appointment is cancelled.', '', 12],
  AP: [[2, 0, 0], 'Hi Tobias, one week to go: time to collect your forms.', '302', 13],
  RD: [[1, 0, 0], 'Hi Marguerite, your refund check is at our front desk.', '301', 12],
  EC: [[1, 0, 0], 'Hi Marguerite, we have started on your tax return.', '302', 12],
  EF: [[2, 0, 1], 'Hi Tobias, would you leave us a review?', '301', 13],
  ER: [[1, 0, 0], 'Hi Marguerite, your papers are due on April 15.', '302', 12],
  AR: [[0, 0, 1], 'See you in two hours, Ines.', '301', 11],
  MA: [[1, 0, 2], 'Hi Marguerite, shall we file an extension?', '', 12],
  CAF: [[0, 0, 1], 'Hi Ines, has your refund arrived?', '302', 11],
  PY: [
    [1, 0, 0],
    'Hi Marguerite, you came to us about this time last year. Early birds get the best times.',
    '303',
    12,
  ],
  RR: [
    [2, 0, 0],
    'Hi Tobias, a friend of yours gets 20 dollars off with your name. Early birds get the best times.',
    '301,302',
    13,
  ],
  OH: [
    [1, 2, 1],
    'One last note Marguerite, we still need a few papers to finish your return. There is still time.',
    '',
    12,
  ],
  NRC: [[2, 1, 1], "Hello again Tobias, come back and save on this year's return. There is still time.", '', 13],
}

it.each(Object.entries(messages))(
  '"Send Preview" of the campaign %s sends the selected message',
  async (code, [[page, row, slot], messageBody, mediaFileIds, officeId]) => {
    await signInAs('owner')
    const { campaignId = 0 } =
      (await dataOf(getAllCampaign())).find((campaign) => kindOf(campaign)?.code === code) ?? {}
    const layout = CAMPAIGN_PREVIEW_TABLE[code as CampaignPreviewCode]
    const message = messageOf(layout, await dataOf(layout.load(campaignId)), { page, row, slot })
    expect(message).toEqual({ messageBody, mediaFileIds, officeId })
    expect(
      await dataOf(sendMessageToPhoneNumber({ campaignId, customerNumber: '555 010 9000', ...message })),
    ).toMatchObject({
      customerConversation: { customerPhoneNumber: '(555) 010-9000', messageText: messageBody },
    })
  },
)

it('sends all file ids of a message, even of deleted files, and empty values for a message that the page lacks', () => {
  const pages = [
    { officeId: 11, messageDetails: [{}, { SEND_ON_SUN_TEXT: 'Sunday', SEND_ON_SUN_MEDIA_FILE_IDS: '9902,301' }] },
    { messageDetails: null },
  ]
  const messageAt = (page: number) => messageOf(CAMPAIGN_PREVIEW_TABLE.STL, pages, { page, row: 1, slot: 2 })
  expect(messageAt(0)).toEqual({ officeId: 11, messageBody: 'Sunday', mediaFileIds: '9902,301' })
  expect(messageAt(1)).toEqual({ officeId: '', messageBody: '', mediaFileIds: '' })
})

it('labels a disbursement by its mode, or by its position if the mode is missing', () => {
  const messageDetails = [{ DISBURSEMENT_MODE: 'PAPER_CHECK' }, { DISBURSEMENT_MODE: 'ELECTRONIC' }, {}]
  const labels = CAMPAIGN_PREVIEW_TABLE.RD.rowsOf({ messageDetails }, 1).map((row) => row.messages[0]?.label)
  expect(labels).toEqual(['Paper Check Disbursement:', 'Electronic Disbursement:', 'Paper Check Disbursement:'])
})
