/** A native module of ours. It keeps what the system hands over until JavaScript, which may start later, takes it. */
export type Keeper = {
  takeInvoked: () => Promise<string | null>
  addListener: (event: 'onInvoked', listener: () => void) => unknown
}

/** Calls the listener with what has launched the app, if the keeper has it, and with everything that comes later. */
export function onInvoked(keeper: Keeper | null, listener: (invoked: string) => void) {
  const take = () => void keeper?.takeInvoked().then((invoked) => invoked && listener(invoked))
  keeper?.addListener('onInvoked', take)
  take()
}
