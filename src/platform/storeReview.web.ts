import { system } from './toSystem.web'

export async function requestStoreReview() {
  system.reviewRequests += 1
}
