import { isSameId } from '@/app/values'
import { changed } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { getAllTamplateList } from '@/services/blastTemplates'
import { getCreditRatesForClient, getFundDetail } from '@/services/funds'
import type { CustomerTag } from '@/services/records'
import { BLAST_FAMILIES, type Family } from './families'
import { readBlast, readTemplate, type Blast } from './readBlast'

export async function loadBlasts(family: Family, from: Blast['from']) {
  const { list, campaignId } = BLAST_FAMILIES[family]
  if (from === 'TEMPLATE')
    return (await dataOf(getAllTamplateList(campaignId))).map((each) => readTemplate(family, each))
  const records = await dataOf<Parameters<typeof readBlast>[1][]>(list())
  return records.map((record) => readBlast(family, record))
}

export const useBlasts = (family: Family, from: Blast['from'] = 'BLAST') =>
  useQuery({ queryKey: [...keys.blasts, family, from], queryFn: () => loadBlasts(family, from) })

/** Requests whether this drip campaign is active. */
export const readDripStatus = async (id: Blast['id']) =>
  (await loadBlasts('drip', 'BLAST')).find((drip) => isSameId(drip.id, id))?.isActive

export const useFunds = () => useQuery({ queryKey: ['funds'], queryFn: () => dataOf(getFundDetail()) })

export const useCreditRates = (enabled: boolean) =>
  useQuery({ queryKey: ['creditRates'], queryFn: () => dataOf(getCreditRatesForClient()), enabled })

/** Call this after a write to a blast or template. A blast costs money, so the balance and rates are refetched too. */
export const blastsChanged = (family: Family) =>
  Promise.all([changed([...keys.blasts, family]), changed(['funds']), changed(['creditRates'])])

/** Call this after a payment. It refetches the blasts too, because those that were waiting for funds are now sent. */
export const fundsChanged = () => Promise.all([changed(['funds']), changed(keys.blasts)])

/** Finds the tags with these ids, in the order of the ids. Ids that `known` doesn't contain are left out. */
export const tagsWith = (ids: readonly string[], known: readonly CustomerTag[]) =>
  ids.flatMap((wanted) => known.find(({ id }) => String(id) === wanted) ?? [])

/** The name to show for a tag: one-time blasts use its `displayName`, the other families its `tagName`. */
export const tagNameIn = (family: Family, { tagName, displayName }: CustomerTag) =>
  family === 'oneTime' ? displayName || tagName : tagName || displayName
