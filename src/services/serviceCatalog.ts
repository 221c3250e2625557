import type { ListQuery } from './appointments'
import type { Flag, Id, Sparse } from './records'
import { appointmentServer, dataList, showsReplyMessage, unconfirmedWarning } from './send'

const { get, post, put, del } = appointmentServer

type Count = string | number

export type AppointmentService = { id: Id } & Sparse<{
  name: string
  /** In minutes */
  duration: Count
  description: string
  availabilities_type: string
  attendants_number: Count
  /** A list as a JSON string */
  attendants_number_overrides: string
  display_sequence: Count
  private: Flag
  requires_email: Flag
  disallow_multiple_appointments_for_email: Flag
  min_attendees: Count
  max_attendees: Count
  category_id: Id
}>

export type ServiceCategory = { id: Id } & Sparse<{ name: string; description: string }>

export type ServiceSaveRequest = {
  id?: Id
  name: string
  duration: string
  description: string
  availabilities_type: string
  attendants_number: string
  attendants_number_overrides: string
  display_sequence: string
  private: boolean
  requires_email: boolean
  disallow_multiple_appointments_for_email: boolean
  id_service_categories?: Id
  min_attendees: string
  max_attendees: string
}

export type CategorySaveRequest = { id?: Id; name: string; description?: string }

export const getAllService = (fields: ListQuery & { available?: true }) =>
  get('getService', fields, { data: dataList<AppointmentService> })

export const addNewService = (body: ServiceSaveRequest) =>
  post('getService', {}, { body, ...showsReplyMessage, onceOnly: unconfirmedWarning('service', 'your services') })

export const updateService = (body: ServiceSaveRequest) => put('getService', {}, { body, ...showsReplyMessage })

export const deleteService = (id: Id) => del('getService', {}, { body: { id }, ...showsReplyMessage })

export const getAllServiceCategory = (fields: ListQuery) =>
  get('getServiceCategory', fields, { data: dataList<ServiceCategory> })

export const addNewCategory = (body: CategorySaveRequest) =>
  post(
    'getServiceCategory',
    {},
    { body, ...showsReplyMessage, onceOnly: unconfirmedWarning('category', 'your categories') },
  )

export const updateServiceCategory = (body: CategorySaveRequest) =>
  put('getServiceCategory', {}, { body, ...showsReplyMessage })

export const deleteServiceCategory = (id: Id) => del('getServiceCategory', {}, { body: { id }, ...showsReplyMessage })
