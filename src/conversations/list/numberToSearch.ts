import { signal } from '@/app/signal'

/** Other features set this to a customer's number, and the conversation list then searches for it. */
export const numberToSearch = signal('')
