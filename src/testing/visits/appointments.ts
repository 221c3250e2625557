import type { Visits } from '.'

const data = {
  type: 'appointments',
  id: 1,
  start_datetime: '2031-03-07 09:00:00',
  service: { id: 2, name: 'Tax return' },
  customer: { first_name: 'Ines', last_name: null },
  status: 'Booked',
} as const

const service = { id: 1, attendants_number_overrides: '[{"start":"Monday 09:00 AM"},null]' }

export const appointmentVisits = {
  Appointment: { shows: /^Provider: / },
  NewAppointment: { params: () => ({ forWhat: 'EDIT', data }), shows: 'Tax return' },
  NewUnavailable: { params: () => ({ forWhat: 'ADD' }), shows: 'New Busy Time' },
  Services: { shows: 'Joint tax return' },
  AddService: { params: () => ({ forWhat: 'EDIT', data: service }), shows: 'Monday 09:00 AM' },
  AddCategory: { params: () => ({ forWhat: 'ADD' }), shows: 'New Categories' },
  ApptUsers: { shows: 'Sam Idris' },
  AddProvider: { params: () => ({ forWhat: 'EDIT', data: { id: 1, services: ['2'] } }), shows: '1 Service Selected' },
  AddSecretory: {
    params: () => ({ forWhat: 'VIEW', data: { id: 1, settings: null } }),
    shows: 'Receive Notifications',
  },
  ApptLinks: { shows: 'welcome (English)' },
  AddLinks: { shows: 'https://book.quillory.example' },
  ApptGeneral: { shows: 'Manage Appointment Statuses' },
  ApptBusinessLogic: { shows: 'Add Break' },
  ApptAppearance: { shows: 'Classic' },
  ApptEmailTemplates: { shows: 'H1' },
} satisfies Visits
