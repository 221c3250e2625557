import { checkForUpdate, startUpdate } from 'expo-in-app-updates'

/** Whether the store has a newer version. Browsers have no store: there the answer is undefined. */
export async function hasNewerVersion() {
  const answer: { updateAvailable: boolean } | undefined = await checkForUpdate()
  return answer?.updateAvailable ?? false
}

/**
 * Android downloads while the app stays usable and installs then; iOS opens the store's page. Without `false` an
 * update that was published with a high priority would block Android until it is installed.
 */
export const installNewerVersion = () => startUpdate(false)
