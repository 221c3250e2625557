import type { Id, Sparse } from './records'
import { dataList, dataRecord, get, post, showsReplyMessage, unconfirmedWarning } from './send'

type Amount = number | string

/** The stored card. Its number is masked. */
export type PaymentProfile = Sparse<{
  cardNumber: string
  firstName: string
  lastName: string
  address: string
  city: string
  state: string
  zip: string | number
  country: string
  clientProfileId: Id
  paymentProfileId: Id
}>

export type PaymentProfileRequest = {
  cardNumber: string
  cardExpiryDate: string
  cardType: string
  cardCode: string
  nameOnCard: string
  address: string
  city: string
  state: string
  zip: string
  country: string
}

const idsOf = ({ clientProfileId, paymentProfileId }: PaymentProfile) => ({
  clientProfileId: clientProfileId ?? '',
  paymentProfileId: paymentProfileId ?? '',
})

export const getPaymentProfile = () =>
  get(
    'getPaymentProfiles',
    {},
    { data: (reply: Sparse<{ paymentProfiles: PaymentProfile[] }>) => reply.paymentProfiles ?? [] },
  )

// The server expects the card's data in the query, and a GET to change it. URLs are therefore never logged or reported.
export const createPaymentProfile = (card: PaymentProfileRequest) =>
  post('createPaymentProfile', card, {
    ...showsReplyMessage,
    onceOnly: unconfirmedWarning('card', 'your payment profile'),
  })

export const updatePaymentProfile = (card: PaymentProfileRequest, stored: PaymentProfile) =>
  get('updatePaymentProfile', { ...card, ...idsOf(stored) }, showsReplyMessage)

export const deletePaymentProfile = (stored: PaymentProfile) =>
  get('deletePaymentProfile', idsOf(stored), showsReplyMessage)

/** Charges one dollar to check the card. The server then cancels the charge. */
export const chargeTestAmount = () =>
  post(
    'chargeTestAmount',
    {},
    { ...showsReplyMessage, onceOnly: unconfirmedWarning('test charge', 'your bank’s transactions') },
  )

export const chargeCard = (fields: { creditAmount: string }) =>
  post('chargeCard', fields, {
    onceOnly:
      'The server didn’t confirm this payment, but may have charged it. Check the amount due before you pay again.',
  })

export const getCurrentPaymentDueForClient = () =>
  get('getCurrentPaymentDueForClient', {}, { data: dataRecord<Sparse<{ totalChargeAmount: Amount }>> })

export const getAllActiveCredits = () =>
  get('getAllActiveCredits', {}, { data: dataRecord<Sparse<{ totalCreditBalance: Amount }>> })

export const getNextBillingDate = () =>
  get('getNextBillingDate', {}, { data: dataRecord<Sparse<{ nextBillingDate: string }>> })

/** Days as "YYYY-MM-DD". Without `fromDate` or `toDate`, the period is open at that end. */
export type Period = { fromDate?: string; toDate?: string }

export type BillingTransaction = Sparse<{ date: string; amount: Amount; status: string; description: string }>

export const getClientBillingTransactionHistory = (period: Period) =>
  get('getClientBillingTransactionHistory', period, {
    data: dataList<BillingTransaction>,
  })

type UsageEntry = Sparse<{ dateTime: string; amount: Amount; balance: Amount }>

export type FundUsageEntry = UsageEntry &
  Sparse<{ paymentType: string; username: string; myCampaignType: string; comments: string }>

export type CreditUsageEntry = UsageEntry &
  Sparse<{ transaction: string; expirationDate: string; campaignType: string; campaignName: string }>

const firstPage = { pageNum: '1', pageSize: '500' }

export const getFundReportsForTheClient = (period: Period) =>
  get(
    'getFundReportsForTheClient',
    { ...period, ...firstPage },
    {
      data: (reply: Sparse<{ data: Sparse<{ textBlastFunds: FundUsageEntry[] }> }>) => reply.data?.textBlastFunds ?? [],
    },
  )

export const getCreditUsageReportForClient = (period: Period) =>
  get(
    'getCreditUsageReportForClient',
    { ...period, ...firstPage },
    {
      data: (reply: Sparse<{ data: Sparse<{ creditUsageDetails: CreditUsageEntry[] }> }>) =>
        reply.data?.creditUsageDetails ?? [],
    },
  )
