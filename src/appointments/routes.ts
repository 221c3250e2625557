import type { Loaders } from '@/app/navigation/routes'
import type { Provider } from '@/services/appointments'
import type { BookingLink, Secretory } from '@/services/bookingSite'
import type { AppointmentService, ServiceCategory } from '@/services/serviceCatalog'
import type { CalendarEntry, Day } from './calendar/schedule'

/** `reloadData` is called with the saved fields. The calendar uses it to scroll to the entry. */
type EntryParams<ForWhat> = { reloadData?: (saved: Partial<CalendarEntry>) => void } & (
  | { forWhat: 'ADD'; apptDate?: Day }
  | { forWhat: ForWhat; data: CalendarEntry }
)

type RecordParams<T> = { forWhat: 'VIEW' | 'EDIT'; data: T }

declare module '@/app/navigation/routes' {
  interface Routes {
    Appointment: undefined
    NewAppointment: EntryParams<'VIEW' | 'EDIT'>
    NewUnavailable: EntryParams<'EDIT'>
    Services: undefined
    AddService: EditorParams<AppointmentService>
    AddCategory: EditorParams<ServiceCategory>
    ApptUsers: undefined
    AddProvider: RecordParams<Provider>
    AddSecretory: RecordParams<Secretory>
    ApptLinks: undefined
    AddLinks: RecordParams<BookingLink> | undefined
    ApptGeneral: undefined
    ApptBusinessLogic: undefined
    ApptAppearance: undefined
    ApptEmailTemplates: undefined
  }
}

export const appointmentScreens = {
  Appointment: async () => (await import('./calendar/Appointment')).Appointment,
  NewAppointment: async () => (await import('./forms/NewAppointment')).NewAppointment,
  NewUnavailable: async () => (await import('./forms/NewUnavailable')).NewUnavailable,
  Services: async () => (await import('./catalogue/Services')).Services,
  AddService: async () => (await import('./catalogue/AddService')).AddService,
  AddCategory: async () => (await import('./catalogue/AddCategory')).AddCategory,
  ApptUsers: async () => (await import('./users/ApptUsers')).ApptUsers,
  AddProvider: async () => (await import('./users/AddProvider')).AddProvider,
  AddSecretory: async () => (await import('./users/AddSecretory')).AddSecretory,
  ApptLinks: async () => (await import('./links/ApptLinks')).ApptLinks,
  AddLinks: async () => (await import('./links/AddLinks')).AddLinks,
  ApptGeneral: async () => (await import('./settings/ApptGeneral')).ApptGeneral,
  ApptBusinessLogic: async () => (await import('./settings/ApptBusinessLogic')).ApptBusinessLogic,
  ApptAppearance: async () => (await import('./settings/ApptAppearance')).ApptAppearance,
  ApptEmailTemplates: async () => (await import('./settings/ApptEmailTemplates')).ApptEmailTemplates,
} satisfies Loaders
