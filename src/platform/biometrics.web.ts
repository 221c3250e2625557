import type { Unlock } from './biometrics'

export type { Unlock }

/**
 * Stands in for the sensor, which browsers don't offer. To try the unlock screen, set `biometrics` in the local storage
 * to one of the results of `Unlock`.
 */
const answer = () => localStorage.getItem('biometrics')

export const offersBiometrics = async () => answer() !== null

export async function unlock(): Promise<Unlock> {
  const set = answer()
  return set === 'recognised' || set === 'failed' ? set : 'impossible'
}
