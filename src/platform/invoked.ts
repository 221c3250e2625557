/** One of the app's native modules. It stores a quick action or voice shortcut until JavaScript runs and takes it. */
export type InvokedModule = {
  takeInvoked: () => Promise<string | null>
  addListener: (event: 'onInvoked', listener: () => void) => unknown
}

/** Calls `listener` with the action or shortcut that launched the app, if one did, and with every later one. */
export function onInvoked(native: InvokedModule | null, listener: (invoked: string) => void) {
  const take = () => void native?.takeInvoked().then((invoked) => invoked && listener(invoked))
  native?.addListener('onInvoked', take)
  take()
}
