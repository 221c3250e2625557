import { signal } from '@/app/signal'

/** Set from outside the conversation list, to have it search for a customer's number */
export const soughtNumber = signal('')
