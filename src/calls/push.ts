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
import { dataOf, fail, inBackground, runCall, withBusyOverlay } from './runCall'

const enqueue = queue()

/** Runs changes of the push subscription one after the other, so that a slow renewal can't undo the user's switch. */
const oneByOne = <T>(change: () => Promise<T>, assertCurrent = watchSession()) =>
  enqueue(() => {
    assertCurrent()
    return change()
  })

/**
 * Subscribes this device to push notifications, or unsubscribes it if the system's permission is missing. The user's
 * own choice (`switchPush`) is respected. Resolves to true if the user should be reminded of the missing permission,
 * which happens once a day.
 */
export async function renewPush({ mayAsk }: { mayAsk: boolean }) {
  const assertCurrent = watchSession()
  if (await (mayAsk ? requestPushPermission() : hasPushPermission())) {
    const deviceToken = await getPushToken()
    await oneByOne(() => register(deviceToken), assertCurrent)
    return false
  }
  assertCurrent()
  void oneByOne(suspend).catch((error) => fail(error, 'background'))
  const today = storedToday()
  const remindedOn = await Storage.getAsyncValues('APP_NOTIFY_REQUEST')
  await Storage.setAsyncValues('APP_NOTIFY_REQUEST', today)
  return remindedOn !== today
}

async function register(deviceToken: string) {
  if (!deviceToken) return
  await Storage.setAsyncValues('PUSH_TOKEN', deviceToken)
  if ((await Storage.getAsyncValues('IS_PUSH')) === 'false') return
  await runCall(subscribePushNotification(deviceToken), undefined, inBackground)
}

async function suspend() {
  const deviceToken = await Storage.getAsyncValues('PUSH_TOKEN')
  if (deviceToken)
    await runCall(unsubscribePushNotification(deviceToken, { keepSetting: true }), undefined, inBackground)
}

const NOT_ALLOWED = 'Please allow notifications for Quillory in the settings of this device.'

/** For the push switch in the menu. The switch moves at once, and moves back if the server refuses the change. */
export async function switchPush(isOn: boolean, { asksPermission = false } = {}) {
  try {
    if (isOn && asksPermission) {
      if (!(await requestPushPermission())) return showProblem(NOT_ALLOWED)
      // A device gets its token only with the permission, so it may have none until now.
      await Storage.setAsyncValues('PUSH_TOKEN', await getPushToken())
    }
    store.dispatch(IS_PUSH(isOn))
    const isSwitched = await withBusyOverlay(oneByOne(() => saveChoice(isOn)))
    if (isSwitched === false) store.dispatch(IS_PUSH(!isOn))
    // While the system blocks notifications, forwarded texts are the only ones that the user gets: keep them.
    if (isSwitched && isOn && (await hasPushPermission())) await withBusyOverlay(offerToEndForwarding())
  } catch (error) {
    fail(error)
  }
}

async function saveChoice(isOn: boolean) {
  const deviceToken = await Storage.getAsyncValues('PUSH_TOKEN')
  if (deviceToken) return runCall((isOn ? subscribePushNotification : unsubscribePushNotification)(deviceToken))
  showProblem((await hasPushPermission()) ? 'This device isn’t registered for notifications yet.' : NOT_ALLOWED)
  return false
}

/**
 * Offers the owner of a single office to turn off the forwarding of messages to their own phone: with notifications on,
 * they would see each message twice.
 */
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
