import type { Visits } from '.'

export const deviceVisits = {
  NotificationSound: { shows: 'Note (Default)' },
  AddSiri: { shows: 'New Mesage on Quillory App' },
} satisfies Visits
