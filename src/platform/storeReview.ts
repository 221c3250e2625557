import { isAvailableAsync, requestReview } from 'expo-store-review'

/** Whether the store then shows its prompt is its own matter. */
export async function requestStoreReview() {
  if (await isAvailableAsync()) await requestReview()
}
