import { useEffect, useEffectEvent, useState } from 'react'
import { Keyboard } from 'react-native'
import { confirm } from '@/app/ask'
import { strings } from '@/app/strings'
import { isOutdated, type DataState } from '@/calls/queries'
import { busy, checkedBy } from '@/calls/runCall'
import { useForm } from '@/frames/form'
import { perform, type ServerAction } from '@/frames/perform'
import {
  loadDefaultPartnerCampaign,
  publishCampaignAsDefault,
  type CampaignInfo,
  type CampaignQuery,
} from '@/services/campaigns'
import { asSaved, type CampaignForm } from './form'
import {
  formOf,
  formOfDefault,
  publishBodyOf,
  saveBodyOf,
  savesSame,
  withDefault,
  withIdAsText,
  type CampaignKind,
} from './kind'
import { dropRunningReads, readAgain, recordChanged, statusChanged } from './queries'
import { saysYes } from './wire'

export type OpenCampaign = {
  kind: CampaignKind
  query: CampaignQuery
  /** The query for the record. The form opens with its data, and follows it as long as the user hasn't changed anything. */
  loaded: DataState & { data: CampaignInfo }
}

const isSame = (one: CampaignForm, other: CampaignForm) => JSON.stringify(one) === JSON.stringify(other)

/** The state of a campaign's editor, and the handlers of its buttons. */
export function useCampaign({ kind, query, loaded }: OpenCampaign) {
  const form = useForm(() => formOf(kind, loaded.data))
  const [record, setRecord] = useState(loaded.data)
  /** The status that the user has chosen, until the server has replied */
  const [chosenStatus, setChosenStatus] = useState<boolean>()
  /** Changes when all values are replaced. As the form's `key`, it then resets which cards are open. */
  const [formVersion, setFormVersion] = useState(0)

  const edited = () => ({ query, record, form: form.get() })

  function show(next: CampaignInfo, values: CampaignForm) {
    setRecord(next)
    if (isSame(values, form.get())) return
    form.set(values)
    setFormVersion((count) => count + 1)
  }

  function fill(next: CampaignInfo) {
    show(next, formOf(kind, next))
    form.markSaved()
  }

  /**
   * For a record with the same content as the form, although some formats may differ ("09:30" and "09:30 AM"). The
   * fields stay mounted, so that the user can go on typing. Only the blank entry after the stored ones may be new.
   */
  function keepForm(next: CampaignInfo) {
    setRecord(next)
    const { entries } = form.get()
    form.set({ entries: [...entries, ...formOf(kind, next).entries.slice(entries.length)] })
    form.markSaved()
  }

  const onRead = useEffectEvent((now: CampaignInfo) => {
    // The user's unsaved changes stay, but the switch must show whether the campaign is active.
    if (form.isUnsaved()) setRecord((old) => ({ ...old, status: now.status }))
    else if (savesSame(kind, form.get(), formOf(kind, now))) keepForm(now)
    else fill(now)
  })
  // Each reply counts, even if it is the same as the last one: the form may have been saved or reset in the meantime.
  // oxlint-disable-next-line react/set-state-in-effect -- the state changes when the server has answered
  useEffect(() => onRead(loaded.data), [loaded.data, loaded.dataUpdatedAt])

  const run = (action: ServerAction) => {
    Keyboard.dismiss()
    return perform({
      ...action,
      changed() {
        dropRunningReads(query)
        return action.changed?.()
      },
    })
  }

  function save() {
    if (!form.passes(kind.checks, kind.showProblem)) return
    const sent = edited()
    // A save also sends the status, so an outdated one could switch the campaign on or off.
    const currentRecord = async () => (isOutdated(loaded) ? readAgain(kind, query) : sent.record)
    void run({
      send: async () => kind.save(saveBodyOf(kind, { ...sent, record: await currentRecord() })),
      changed() {
        form.set(asSaved(form.get()))
        form.markSaved(asSaved(sent.form))
      },
      done: 'Campaign saved successfully',
    })
  }

  async function onSwitch(status: boolean) {
    if (busy.get() > 0) return
    const isSwitched = async () => saysYes((await readAgain(kind, query)).status) === status
    setChosenStatus(status)
    await run({
      send: () => checkedBy(kind.switchStatus(query, status ? 'activate' : 'deactivate'), isSwitched),
      changed() {
        setRecord((old) => ({ ...old, status }))
        void statusChanged()
      },
      done: 'Campaign status changed successfully',
    })
    setChosenStatus(undefined)
  }

  const onPressPublishByDefault = () =>
    run({
      question: 'Are you sure want to publish?',
      send: () => publishCampaignAsDefault(publishBodyOf(kind, edited())),
      done: 'Default template published successfully',
    })

  const onPressLoadDefault = () =>
    run({
      question: 'Are you sure want to load default?',
      async send() {
        const result = await loadDefaultPartnerCampaign(withIdAsText(query))
        if (!result.status) return result
        show(withDefault(record, result.data), formOfDefault(kind, result.data, form.get()))
        return result
      },
      done: 'Default template loaded successfully',
    })

  const onPressReset = () => {
    let reply: CampaignInfo | undefined
    return run({
      question: 'This will permanently delete your settings and overwrite with the default values. Are you sure?',
      answers: { kind: 'destroys' },
      async send() {
        const result = await kind.reset(withIdAsText(query))
        if (result.status) reply = result.data
        return result
      },
      changed() {
        if (!reply?.campaignId || kind.afterReset === 'refetch') return recordChanged(query)
        // A reply without a status means that the reset didn't change it.
        show({ ...reply, status: reply.status ?? record.status }, formOfDefault(kind, reply, form.get()))
        form.markSaved()
      },
      done: 'Campaign information successfully reset to default values',
    })
  }

  const isOn = saysYes(record.status)
  return {
    form,
    record,
    formVersion,
    isOn,
    isSwitchOn: chosenStatus ?? isOn,
    onSwitch,
    onPressSave: () => confirm(strings.AreYouSureWantToSave, { title: strings.Yes, run: save }, { cancel: strings.No }),
    onPressPublishByDefault,
    onPressLoadDefault,
    onPressReset,
  }
}
