import type { Visits } from '.'

export const adminVisits = { SelectClients: { shows: 'Submit' } } satisfies Visits
