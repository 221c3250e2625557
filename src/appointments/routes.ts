import type { Loaders } from '@/app/navigation/routes'
import type { AppointmentService, ServiceCategory } from '@/services/serviceCatalog'
import type { CalendarEntry, Day } from './calendar/schedule'

/** `reloadData` is told what was saved. */
type EntryParams<Opened> = { reloadData?: (saved: Partial<CalendarEntry>) => void } & (
  | { forWhat: 'ADD'; apptDate?: Day }
  | { forWhat: Opened; data: CalendarEntry }
)

declare module '@/app/navigation/routes' {
  interface Routes {
    Appointment: undefined
    NewAppointment: EntryParams<'VIEW' | 'EDIT'>
    NewUnavailable: EntryParams<'EDIT'>
    Services: undefined
    AddService: EditorParams<AppointmentService>
    AddCategory: EditorParams<ServiceCategory>
  }
}

export const appointmentScreens = {
  Appointment: async () => (await import('./calendar/Appointment')).Appointment,
  NewAppointment: async () => (await import('./forms/NewAppointment')).NewAppointment,
  NewUnavailable: async () => (await import('./forms/NewUnavailable')).NewUnavailable,
  Services: async () => (await import('./catalogue/Services')).Services,
  AddService: async () => (await import('./catalogue/AddService')).AddService,
  AddCategory: async () => (await import('./catalogue/AddCategory')).AddCategory,
} satisfies Loaders
