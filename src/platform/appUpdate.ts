import { checkForUpdate, startUpdate } from 'expo-in-app-updates'

/**
 * Whether the store has a newer version. In browsers `checkForUpdate` of expo-in-app-updates 0.12 resolves to
 * undefined, against its type. Remove the annotation of `answer` when the type is right.
 */
export async function hasNewerVersion() {
  const answer: { updateAvailable: boolean } | undefined = await checkForUpdate()
  return answer?.updateAvailable ?? false
}

/**
 * Android downloads the update in the background and then installs it; iOS opens the app's page in the store. The
 * argument `false` asks Android for this "flexible" update. An "immediate" one would block the app until it is installed.
 */
export const installNewerVersion = () => startUpdate(false)
