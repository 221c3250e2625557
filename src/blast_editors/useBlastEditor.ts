import { useQuery } from '@tanstack/react-query'
import dayjs from 'dayjs'
import { useAllTags } from '@/app/calls/accountLists'
import { useTimezones } from '@/app/calls/lists'
import { dataOf } from '@/app/calls/runCall'
import { useForm } from '@/app/frames/form'
import { useParams } from '@/app/navigation/routes'
import { useStore } from '@/app/store'
import { isSameId } from '@/app/values'
import { choicesOf, toChoice, type Asked } from '@/app/widgets/choices'
import type { Family } from '@/blasts/families'
import { tagNameIn } from '@/blasts/queries'
import { getAllOffice, getAllOfficeDetails } from '@/services/offices'
import type { CustomerTag, Id, Office } from '@/services/records'
import { toForm } from './blastForm'
import { checksOf } from './checks'
import { BLAST_EDITOR_MODES } from './modes'
import type { Setting } from './requests'

const useSendingOffices = (family: Family) =>
  useQuery({
    queryKey: ['offices', 'sending', family],
    queryFn: () => dataOf<Office[]>(family === 'oneTime' ? getAllOffice() : getAllOfficeDetails()),
  })

/** An editor's form, the lists that name its ids, and all that its checks and requests depend on. */
export function useBlastEditor(family: Family) {
  const params = useParams<'NewBlast'>() ?? {}
  const { forWhat = '', data } = params
  const { user, isSupport, selClient } = useStore('user', 'isSupport', 'selClient')
  const form = useForm(() => toForm(family, params))

  // A support user's lists hold what all selected clients have, but a blast belongs to one of them.
  const owner = isSupport && (BLAST_EDITOR_MODES[forWhat].changes ? data?.clientId : params.clientId)
  const ofOwner = <T extends { clientId?: Id | null }>(list: Asked<readonly T[]>): Asked<readonly T[]> => ({
    data: list.data?.filter(({ clientId }) => !owner || !clientId || isSameId(clientId, owner)),
    isError: list.isError,
    isFetching: list.isFetching,
    refetch: list.refetch,
  })

  const nameTag = (tag: CustomerTag) => ({ id: tag.id, title: tagNameIn(family, tag) })
  const tags = choicesOf(ofOwner(useAllTags()), nameTag)
  const timeZones = choicesOf(useTimezones({ enabled: family !== 'drip' }), ({ code, description }) => ({
    id: code,
    title: description,
  }))
  const offices = choicesOf(ofOwner(useSendingOffices(family)), ({ officeId, officeName, name }) => ({
    id: officeId,
    title: officeName || name,
  }))

  // Nobody is asked for an only office, unless the stored one is another and has to be replaced.
  const choosesOffice = offices.data
    ? offices.data.length > 1 || Boolean(data?.officeId && data.officeId !== offices.data[0]?.id)
    : offices.isError
  const hideContactLists = Boolean(user.hideContactLists)

  return {
    family,
    forWhat,
    form,
    ofOwner,
    clientIds: isSupport ? selClient : undefined,
    hideContactLists,
    tags,
    storedTags: [...(data?.tags ?? []), ...(data?.suppressTags ?? [])].map((tag) => toChoice(nameTag(tag))),
    storedLists: data?.lists,
    timeZones,
    offices,
    choosesOffice,
    checks: checksOf(family, { hideContactLists, choosesOffice }),
    setting: (): Setting => ({
      ...params,
      now: dayjs(),
      isSupport,
      hideContactLists,
      timeZones: timeZones.data?.map(({ id }) => id) ?? [],
      onlyOfficeId: offices.data?.length === 1 ? offices.data[0]?.id : undefined,
    }),
  }
}

export type EditorProps = { editor: ReturnType<typeof useBlastEditor> }
