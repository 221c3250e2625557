import { confirm } from '@/app/ask'
import { storedToday } from '@/app/dateUtils'
import { queue } from '@/app/queue'
import { Storage } from '@/app/storage'
import { IS_PUSH, store } from '@/app/store'
import { strings } from '@/app/strings'
import { showProblem } from '@/app/toast'
import { isSameId, splitIds } from '@/app/values'
import { getPushToken, hasPushPermission, requestPushPermission } from '@/platform/push'
import { getFilterSettings } from '@/services/messages'
import { DO_NOT_FORWARD, getOfficeSettings, updateOfficeSetting } from '@/services/offices'
import { subscribePushNotification, unsubscribePushNotification } from '@/services/push'
import { watchSession } from '@/services/tokens'
import { covering, dataOf, fail, quietly, runCall } from './runCall'

const enqueue = queue()

/** One change of the subscription after the other: a slow renewal must not undo the switch. */
const inTurn = <T>(change: () => Promise<T>, assertCurrent = watchSession()) =>
  enqueue(() => {
    assertCurrent()
    return change()
  })

/**
 * Brings the subscription in step with the permission and with the user's own choice. Completes with whether it is
 * time to remind them of a missing permission, which it is once a day.
 */
export async function renewPush({ mayAsk }: { mayAsk: boolean }) {
  const assertCurrent = watchSession()
  if (await (mayAsk ? requestPushPermission() : hasPushPermission())) {
    const deviceToken = await getPushToken()
    await inTurn(() => register(deviceToken), assertCurrent)
    return false
  }
  assertCurrent()
  void inTurn(suspend).catch((error) => fail(error, 'background'))
  const today = storedToday()
  const remindedOn = await Storage.getAsyncValues('APP_NOTIFY_REQUEST')
  await Storage.setAsyncValues('APP_NOTIFY_REQUEST', today)
  return remindedOn !== today
}

async function register(deviceToken: string) {
  if (!deviceToken) return
  await Storage.setAsyncValues('PUSH_TOKEN', deviceToken)
  if ((await Storage.getAsyncValues('IS_PUSH')) === 'false') return
  await runCall(subscribePushNotification(deviceToken), undefined, quietly)
}

async function suspend() {
  const deviceToken = await Storage.getAsyncValues('PUSH_TOKEN')
  if (deviceToken) await runCall(unsubscribePushNotification(deviceToken, { keepSetting: true }), undefined, quietly)
}

const NOT_ALLOWED = 'Please allow notifications for Quillory in the settings of this device.'

/** The user's own switch. It moves at once, and goes back when the server hasn't followed. */
export async function switchPush(isOn: boolean, { asksPermission = false } = {}) {
  try {
    if (isOn && asksPermission) {
      if (!(await requestPushPermission())) return showProblem(NOT_ALLOWED)
      // A device that has never had the permission has no token yet.
      await Storage.setAsyncValues('PUSH_TOKEN', await getPushToken())
    }
    store.dispatch(IS_PUSH(isOn))
    const isSwitched = await covering(inTurn(() => tellServer(isOn)))
    if (isSwitched === false) store.dispatch(IS_PUSH(!isOn))
    // Forwarded texts are no duplicates as long as no notification can ring.
    if (isSwitched && isOn && (await hasPushPermission())) await covering(offerToEndForwarding())
  } catch (error) {
    fail(error)
  }
}

async function tellServer(isOn: boolean) {
  const deviceToken = await Storage.getAsyncValues('PUSH_TOKEN')
  if (deviceToken) return runCall((isOn ? subscribePushNotification : unsubscribePushNotification)(deviceToken))
  showProblem((await hasPushPermission()) ? 'This device isn’t registered for notifications yet.' : NOT_ALLOWED)
  return false
}

/** The owner of a single office may get each text a second time, forwarded to their own number. */
async function offerToEndForwarding() {
  if (store.getState().user.user.role?.roleName?.toUpperCase() !== 'OWNER') return
  const offices = splitIds((await dataOf(getFilterSettings())).offices)
  if (offices.length !== 1) return
  const setting = (await dataOf(getOfficeSettings())).find(({ officeId }) => isSameId(officeId, offices[0]))
  if (!setting || setting.messageForwardingOption === DO_NOT_FORWARD) return
  const run = () => void runCall(updateOfficeSetting([{ ...setting, messageForwardingOption: DO_NOT_FORWARD }]))
  confirm(
    strings.AvoidDuplicateNotificationsTurnOffForwardedMessages,
    { title: strings.Yes, run },
    { cancel: strings.No },
  )
}
