import { useQuery } from '@tanstack/react-query'
import { changed } from '@/app/calls/changed'
import { keys } from '@/app/calls/keys'
import { queryClient, refetchQuietly } from '@/app/calls/queries'
import { dataOf } from '@/app/calls/runCall'
import { isSameId } from '@/app/values'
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

/** Whether a drip campaign runs, as the server has it now; nothing when that can't be read. */
export async function readDripStatus(id: Blast['id']) {
  await refetchQuietly({ queryKey: [...keys.blasts, 'drip'] })
  const drips = queryClient.getQueryData<Blast[]>([...keys.blasts, 'drip', 'BLAST'])
  return drips?.find((drip) => isSameId(drip.id, id))?.isActive
}

export const useFunds = () => useQuery({ queryKey: ['funds'], queryFn: () => dataOf(getFundDetail()) })

export const useCreditRates = (enabled: boolean) =>
  useQuery({ queryKey: ['creditRates'], queryFn: () => dataOf(getCreditRatesForClient()), enabled })

/** A blast spends: balance and rates are read again with the lists. */
export const blastsChanged = (family: Family) =>
  Promise.all([changed([...keys.blasts, family]), changed(['funds']), changed(['creditRates'])])

/** A payment lets waiting blasts of every family go out. */
export const fundsChanged = () => Promise.all([changed(['funds']), changed(keys.blasts)])

/** The tags of these ids, in their order, as far as they are known. */
export const tagsWith = (ids: readonly string[], known: readonly CustomerTag[]) =>
  ids.flatMap((wanted) => known.find(({ id }) => String(id) === wanted) ?? [])

/** One-time blasts name a tag by its `displayName`. */
export const tagNameIn = (family: Family, { tagName, displayName }: CustomerTag) =>
  family === 'oneTime' ? displayName || tagName : tagName || displayName
