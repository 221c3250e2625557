import dayjs from 'dayjs'
import { useEffect } from 'react'
import { useParams } from '@/app/navigation/routes'
import { useStore } from '@/app/store'
import { isOn, mayBeSameId } from '@/app/values'
import { choicesOf, derived, officeChoices, timeZoneChoices, toChoice, type QueryState } from '@/app/widgets/choices'
import type { Family } from '@/blasts/families'
import { tagNameIn } from '@/blasts/queries'
import { useAllTags, useOfficeDetails, useOffices, useTimezones } from '@/calls/lists'
import { useForm } from '@/frames/form'
import type { CustomerTag, Id, Office } from '@/services/records'
import { ofClients } from '@/services/send'
import { originalFor, toForm } from './blastForm'
import { checksOf } from './checks'
import { BLAST_EDITOR_MODES } from './modes'
import { ownTimeZone } from './ownTimeZone'
import type { Setting } from './requests'

/** The server has two lists of offices: a short one for one-time blasts, and a detailed one for the other families. */
function useSendingOffices(family: Family): QueryState<Office[]> {
  const short = useOffices({ enabled: family === 'oneTime', staleTime: 0 })
  const detailed = useOfficeDetails(ofClients(), { enabled: family !== 'oneTime' })
  return family === 'oneTime' ? short : detailed
}

/** The state of a blast editor: its form, the lists to choose from, and what its checks and requests need. */
export function useBlastEditor(family: Family) {
  const opened = useParams<'NewBlast'>() ?? {}
  const params = { ...opened, data: opened.data && originalFor(opened.clientId, opened.data) }
  const { forWhat = '', data } = params
  const { user, isSupport, selClient } = useStore('user', 'isSupport', 'selClient')
  const form = useForm(() => toForm(family, params))

  // A support user's lists contain the records of all selected clients. A blast belongs to one client, its `owner`, and
  // can only use the records of that one.
  const picked = BLAST_EDITOR_MODES[forWhat].changes ? data?.clientId : params.clientId
  const owner = isSupport ? picked : undefined
  const ofOwner = <T extends { clientId?: Id | null }>(list: QueryState<readonly T[]>) =>
    derived(list, (all) => all.filter(({ clientId }) => mayBeSameId(clientId, owner)))

  const nameTag = (tag: CustomerTag) => ({ id: tag.id, title: tagNameIn(family, tag), tag })
  const tags = choicesOf(ofOwner(useAllTags()), nameTag)
  const zones = useTimezones({ enabled: family !== 'drip' })
  const offices = officeChoices(ofOwner(useSendingOffices(family)))
  // With a single office there is nothing to choose, unless the blast has another one stored, which must be replaced.
  const choosesOffice = offices.data
    ? offices.data.length > 1 || Boolean(data?.officeId && data.officeId !== offices.data[0]?.id)
    : offices.isError
  const hideContactLists = isOn(user.hideContactLists)

  // A new schedule starts at the phone's own time, so it also needs the phone's time zone.
  const ownZone = zones.data && ownTimeZone(zones.data)
  useEffect(() => {
    if (ownZone && !form.get().timeZone) form.setDefaults({ timeZone: ownZone })
  }, [form, ownZone])

  return {
    family,
    forWhat,
    form,
    owner,
    ofOwner,
    clientIds: isSupport ? selClient : undefined,
    hideContactLists,
    tags,
    storedTags: [...(data?.tags ?? []), ...(data?.suppressTags ?? [])].map((tag) => toChoice(nameTag(tag))),
    storedLists: data?.lists,
    timeZones: timeZoneChoices(zones),
    offices,
    choosesOffice,
    checks: checksOf(family, { hideContactLists, choosesOffice }),
    setting: (): Setting => ({
      ...params,
      now: dayjs(),
      isSupport,
      hideContactLists,
      timeZones: zones.data?.map(({ code }) => code) ?? [],
      onlyOfficeId: offices.data?.length === 1 ? offices.data[0]?.id : undefined,
    }),
  }
}

export type EditorProps = { editor: ReturnType<typeof useBlastEditor> }
