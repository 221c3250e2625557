import dayjs, { type Dayjs } from 'dayjs'
import { color } from '@/app/theme'
import { isSameId } from '@/app/values'
import { wireId, type Lists } from '@/appointments/wireIds'
import type {
  AppointmentCustomer,
  AppointmentRecord,
  AppointmentSaveRequest,
  CustomerDetails,
} from '@/services/appointments'
import type { AppointmentService } from '@/services/serviceCatalog'
import { spanFrom, spanOf, withStart, DEFAULT_MINUTES, type Span } from './span'

export type AppointmentValues = Span &
  CustomerDetails & {
    id_services: string
    id_users_provider: string
    status: string
    color: string
    visibleNotes: string
    company_internal_notes: string
    /** The existing customer whose details are in the fields. Undefined for a new customer. */
    customer?: AppointmentCustomer
  }

const detailsBy = (read: (name: keyof CustomerDetails) => string): CustomerDetails => ({
  first_name: read('first_name'),
  last_name: read('last_name'),
  email: read('email'),
  phone_mobile: read('phone_mobile'),
  phone_home: read('phone_home'),
  phone_work: read('phone_work'),
  phone_alternate: read('phone_alternate'),
  address: read('address'),
  city: read('city'),
  zip_code: read('zip_code'),
  notes: read('notes'),
})

/**
 * The form values of a customer: the customer's record, and the details in the fields. They always change together, so
 * that one customer is never saved with the details of another.
 */
export const withCustomer = (customer?: AppointmentCustomer) => ({
  customer,
  ...detailsBy((name) => String(customer?.[name] ?? '')),
})

export const toValues = (data: Partial<AppointmentRecord>): AppointmentValues => ({
  id_services: String(data.service?.id ?? ''),
  id_users_provider: String(data.provider?.id ?? ''),
  status: data.status ?? '',
  color: data.color ?? '',
  ...spanOf(data),
  visibleNotes: data.notes ?? '',
  company_internal_notes: data.company_internal_notes ?? '',
  ...withCustomer(data.customer ?? undefined),
})

const nextQuarter = (time: Dayjs) => time.add(15 - (time.minute() % 15), 'minute')

/** A new appointment, which starts at the next quarter hour after `base`: now, or the beginning of the chosen day. */
export const newValues = (base: Dayjs) => toValues({ color: color.themeBlue, ...spanFrom(nextQuarter(base)) })

/** The first service and its duration, as defaults for a new appointment. Skips what the user has already changed. */
export function fromFirstService(service: AppointmentService, values: AppointmentValues, blank: Span) {
  if (values.id_services) return {}
  const minutes = Number.parseInt(String(service.duration), 10) || DEFAULT_MINUTES
  const start = dayjs(values.start_datetime)
  const isEndSet = values.end_datetime !== withStart(start, blank).end_datetime
  return {
    id_services: String(service.id),
    ...(!isEndSet && withStart(start, spanFrom(dayjs(blank.start_datetime), minutes))),
  }
}

export function toRequest(
  values: AppointmentValues,
  id?: AppointmentRecord['id'],
  lists: Lists = {},
): AppointmentSaveRequest {
  const { customer } = values
  const noId = id === undefined ? undefined : ''
  return {
    appointment_data: {
      id,
      id_services: wireId(values.id_services, lists.services),
      id_users_provider: wireId(values.id_users_provider, lists.providers),
      ...spanOf(values),
      notes: values.visibleNotes.trim(),
      color: values.color,
      company_internal_notes: values.company_internal_notes.trim(),
      status: values.status || undefined,
      is_unavailable: false,
      id_users_customer: customer?.customer_id ?? undefined,
    },
    customer_data: {
      ...detailsBy((name) => values[name].trim()),
      client_id: customer?.client_id ?? noId,
      customer_id: customer?.customer_id ?? noId,
    },
    send_notification: true,
    refund: false,
  }
}

/** The appointment after the save. A newly chosen service or provider has only its id: the form knows the names. */
export function savedRecord(values: AppointmentValues, before?: AppointmentRecord): Partial<AppointmentRecord> {
  const { appointment_data: saved, customer_data: customer } = toRequest(values)
  const { id_services, id_users_provider, notes, color: savedColor, company_internal_notes, status } = saved
  return {
    ...spanOf(saved),
    service: isSameId(before?.service?.id, id_services) ? before?.service : { id: id_services },
    provider: isSameId(before?.provider?.id, id_users_provider) ? before?.provider : { id: id_users_provider },
    customer,
    notes,
    color: savedColor,
    company_internal_notes,
    status,
  }
}
