import { HttpError } from './http'
import type { Flag, Id, Sparse } from './records'
import { appointmentServer, dataList, dataRecord, type ServiceResult, unconfirmedWarning } from './send'

const { get, post, put, del } = appointmentServer

/** The format of times on the appointment server. They are local times, without a zone. */
export const APPOINTMENT_TIME = 'YYYY-MM-DD HH:mm:ss'

export type Named = Sparse<{ first_name: string; last_name: string }>

export type Provider = { id: Id } & Named &
  Sparse<{
    email: string
    display_sequence: string | number
    client_hash: string
    settings: Sparse<{ username: string; notifications: Flag; timezone: string; color: string; working_plan: string }>
    services: Id[]
    providers: Id[]
  }>

export type CustomerDetails = Record<
  | 'first_name'
  | 'last_name'
  | 'email'
  | 'phone_mobile'
  | 'phone_home'
  | 'phone_work'
  | 'phone_alternate'
  | 'address'
  | 'city'
  | 'zip_code'
  | 'notes',
  string
>

export type AppointmentCustomer = Sparse<{ customer_id: Id; client_id: Id } & CustomerDetails>

type Span = { id: Id } & Sparse<{ start_datetime: string; end_datetime: string; notes: string }>

export type AppointmentRecord = Span &
  Sparse<{
    service: Sparse<{ id: Id; name: string }>
    provider: Sparse<{ id: Id }> & Named
    customer: AppointmentCustomer
    status: string
    /** "fa fa-" followed by the name of an icon */
    status_icon: string
    color: string
    company_internal_notes: string
  }>

export type UnavailablePeriod = Span & Sparse<{ id_users_provider: Id; is_free: Flag }>

/** The server may send further lists, which the app doesn't read. */
export type AppointmentCalendar = Sparse<{ appointments: AppointmentRecord[]; unavailables: UnavailablePeriod[] }>

export type AppointmentStatus = Sparse<{ name: string; published: Flag }>

export type BookingSiteSettings = Sparse<{
  client_id: Id
  system_settings: Sparse<{ name: string; value: unknown; client_id: Id }>[]
}>

/** The provider or service whose appointments the calendar shows. Without `filterItem` it shows all. */
export type CalendarView = { filterType: 'provider' | 'service'; filterItem?: Id | null }

export type AppointmentListQuery = {
  record_id: Id
  start_date: string
  end_date: string
  filter_type: CalendarView['filterType']
}

export type AppointmentSaveRequest = {
  appointment_data: {
    id?: Id
    id_services: Id
    id_users_provider: Id
    start_datetime: string
    end_datetime: string
    notes: string
    color: string
    company_internal_notes: string
    status?: string
    is_unavailable: false
    id_users_customer?: Id
  }
  customer_data: CustomerDetails & { client_id?: Id; customer_id?: Id }
  send_notification: true
  refund: false
}

export type UnavailableSaveRequest = {
  start_datetime: string
  end_datetime: string
  is_free: boolean
  notes: string
  id_users_provider: Id
  unavailable_id?: Id
}

/** Without `page`, the server returns the whole list. */
export type ListQuery = { search?: string; page?: number; limit?: number }

export const getAllProvider = (fields: ListQuery = { search: '' }) =>
  get('getProvider', fields, { data: dataList<Provider> })

/** The first twenty customers that match. The server answers HTTP 404 if there are none. */
export const getAllCustomer = (search: string) =>
  get('getAllCustomers', { search, page: 1, limit: 20 }, { data: dataList<AppointmentCustomer> }).catch(
    (error: unknown): ServiceResult<AppointmentCustomer[]> => {
      if (error instanceof HttpError && error.status === 404)
        return { status: true, data: [], message: '', expire: false }
      throw error
    },
  )

export const getCompanySetting = () => get('getCompanySetting', {}, { data: dataRecord<BookingSiteSettings> })

export const getAllAppointment = (fields: AppointmentListQuery) =>
  get('getAllAppointment', fields, { data: (reply: Sparse<{ data: AppointmentCalendar }>) => reply.data })

const unconfirmedAppointment = unconfirmedWarning('appointment', 'the calendar')

export const createNewAppointment = (body: AppointmentSaveRequest) =>
  post('getAllAppointment', {}, { body, onceOnly: unconfirmedAppointment })

/** Notifies the customer, as a new appointment does. */
export const updateAppointment = (body: AppointmentSaveRequest) =>
  put('getAllAppointment', {}, { body, onceOnly: unconfirmedAppointment })

export const deleteAppointment = (id: Id) =>
  del('getAllAppointment', {}, { body: { appointment_id: id, delete_reason: 'test' } })

export const addUnavailableTime = (body: UnavailableSaveRequest) =>
  post('addBusy', {}, { body, onceOnly: unconfirmedWarning('unavailable time', 'the calendar') })

export const updateUnavailableTime = (body: UnavailableSaveRequest) => put('addBusy', {}, { body })

export const deleteUnavailableTime = (id: Id) => del('addBusy', {}, { body: { unavailable_id: id } })

const name = 'calendar_view'

export const getUserConfig = () =>
  get('getUserConfig', { name }, { data: (reply: Sparse<{ data: Sparse<CalendarView> }>) => reply.data })

export const setUserConfig = ({ filterItem, filterType }: CalendarView) =>
  post(
    'getUserConfig',
    {},
    { body: { name, value: { filterItem: filterItem ?? undefined, filterType, name: 'agendaWeek' } }, tokenIn: 'body' },
  )
