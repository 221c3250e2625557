import { isAvailableAsync, requestReview } from 'expo-store-review'

/** Asks the store to show its review prompt. The store decides whether it does. */
export async function requestStoreReview() {
  if (await isAvailableAsync()) await requestReview()
}
