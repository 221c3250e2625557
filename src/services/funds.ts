import { FUND_DETAIL, store } from '@/app/store'
import type { FundDetail, Sparse } from './records'
import { dataRecord, get, ofClients, post, showsReplyMessage } from './send'

/** Loads the account's balance into the store, which needs it to show what a text costs. */
export async function getFundDetail() {
  const result = await get<FundDetail>('getAvailableFunds', ofClients())
  if (result.status) store.dispatch(FUND_DETAIL(result.data))
  return result
}

const payment = {
  ...showsReplyMessage,
  onceOnly: 'The server didn’t confirm this payment, but may have charged it. Check your balance before you pay again.',
}

export const addFundForTextBlast = (fields: { amount: string }) => post('addTextBlastFunds', fields, payment)

/** From `credits` credits upwards, each credit costs `amount` dollars. */
export type CreditRate = Sparse<{ credits: number | string; amount: number | string; expiryDate: string }>

export type CreditRateTable = Sparse<{ creditRateDetails: CreditRate[]; expirationDays: number | string }>

export const getCreditRatesForClient = () =>
  get('getCreditRatesForClient', ofClients(), {
    data: dataRecord<CreditRateTable>,
    ...showsReplyMessage,
  })

export type PurchaseCreditsRequest = { credits: string; amount: string; expiryDate: string }

export const purchaseCreditsByClient = (fields: PurchaseCreditsRequest) =>
  post('purchaseCreditsByClient', fields, payment)
