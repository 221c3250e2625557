import { FUND_DETAIL, store } from '@/app/store'
import type { FundDetail } from './records'
import { get, ofClients } from './send'

/** What the account can spend. The store keeps it, since a text's price depends on it. */
export async function getFundDetail() {
  const result = await get<FundDetail>('getAvailableFunds', ofClients())
  if (result.status) store.dispatch(FUND_DETAIL(result.data))
  return result
}
