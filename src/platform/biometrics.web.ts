import type { Unlock } from './biometrics'

export type { Unlock }

/** Browsers have no sensor of ours. Set `biometrics` in the local storage to any answer below to try the gate. */
const answer = () => localStorage.getItem('biometrics')

export const offersBiometrics = async () => answer() !== null

export async function unlock(): Promise<Unlock> {
  const set = answer()
  return set === 'recognised' || set === 'failed' ? set : 'impossible'
}
