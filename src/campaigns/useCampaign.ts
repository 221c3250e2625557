import { useRef, useState } from 'react'
import { Keyboard } from 'react-native'
import { confirm } from '@/app/ask'
import { useOnReturn } from '@/app/navigation/useOnReturn'
import { strings } from '@/app/strings'
import { busy, quietly, runCall } from '@/calls/runCall'
import { useForm } from '@/frames/form'
import { perform, type ServerAction } from '@/frames/perform'
import {
  loadDefaultPartnerCampaign,
  publishCampaignAsDefault,
  type CampaignInfo,
  type CampaignQuery,
} from '@/services/campaigns'
import type { CampaignForm } from './form'
import { formOf, formOfDefault, publishBodyOf, saveBodyOf, withDefault, withIdAsText, type CampaignKind } from './kind'
import { recordChanged, statusChanged } from './queries'
import { saysYes } from './wire'

export type OpenCampaign = {
  kind: CampaignKind
  query: CampaignQuery
  /** The record that the form is first filled with */
  first: CampaignInfo
}

const isSame = (one: CampaignForm, other: CampaignForm) => JSON.stringify(one) === JSON.stringify(other)

/** A campaign's form, and all that can be done with it. */
export function useCampaign({ kind, query, first }: OpenCampaign) {
  const form = useForm(() => formOf(kind, first))
  const [record, setRecord] = useState(first)
  /** Where the switch stands while the server is asked */
  const [movedTo, setMovedTo] = useState<boolean>()
  /** Counts how often the form was replaced as a whole, after which its cards stand as after a load. */
  const [edition, setEdition] = useState(0)
  const actionsBegun = useRef(0)

  const edited = () => ({ query, record, form: form.get() })

  function show(next: CampaignInfo, values: CampaignForm) {
    setRecord(next)
    if (isSame(values, form.get())) return
    form.set(values)
    setEdition((count) => count + 1)
  }

  function fill(next: CampaignInfo) {
    show(next, formOf(kind, next))
    form.markSaved()
  }

  useOnReturn(async () => {
    if (form.isUnsaved()) return
    const actionsBefore = actionsBegun.current
    const take = (now: CampaignInfo) => {
      // An empty reply doesn't empty the form.
      if (now.campaignId && !form.isUnsaved() && actionsBegun.current === actionsBefore) fill(now)
    }
    await runCall(kind.read(query), take, { covers: false, policy: 'backgroundInSession' })
  })

  function run(action: ServerAction) {
    actionsBegun.current += 1
    Keyboard.dismiss()
    return perform(action)
  }

  function save() {
    if (!form.passes(kind.checks, kind.tell)) return
    const sent = edited()
    void run({
      send: () => kind.save(saveBodyOf(kind, sent)),
      changed: () => form.markSaved(sent.form),
      done: 'Campaign saved successfully',
    })
  }

  async function onSwitch(status: boolean) {
    if (busy.get() > 0) return
    setMovedTo(status)
    const isDone = await run({
      send: () => kind.turn(query, status ? 'activate' : 'deactivate'),
      changed() {
        setRecord((old) => ({ ...old, status }))
        void statusChanged()
      },
      done: 'Campaign status changed successfully',
    })
    // The reply may have been lost after the server had switched: the campaign must not look off while it runs.
    if (!isDone) {
      await runCall(kind.read(query), (now) => setRecord((old) => ({ ...old, status: now.status })), quietly)
    }
    setMovedTo(undefined)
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

  const onPressReset = () =>
    run({
      question: 'This will permanently delete your settings and overwrite with the default values. Are you sure?',
      answers: { kind: 'destroys' },
      async send() {
        const result = await kind.reset(withIdAsText(query))
        if (!result.status) return result
        if (result.data.campaignId && kind.afterReset === 'takesReply') {
          // A reply that doesn't say whether the campaign runs hasn't stopped it.
          const status = result.data.status ?? record.status
          show({ ...result.data, status }, formOfDefault(kind, result.data, form.get()))
          form.markSaved()
        } else {
          const now = await recordChanged(query)
          if (now) fill(now)
        }
        return result
      },
      done: 'Campaign information successfully reset to default values',
    })

  const isOn = saysYes(record.status)
  return {
    form,
    record,
    edition,
    isOn,
    isSwitchOn: movedTo ?? isOn,
    onSwitch,
    onPressSave: () => confirm(strings.AreYouSureWantToSave, { title: strings.Yes, run: save }, { cancel: strings.No }),
    onPressPublishByDefault,
    onPressLoadDefault,
    onPressReset,
  }
}
