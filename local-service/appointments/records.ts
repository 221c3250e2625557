/** The appointment server's records, with the field names of its API. It sends ids and numbers as strings. */

export type Bit = '1' | '0'

export const bit = (isOn: boolean): Bit => (isOn ? '1' : '0')

export interface Provider {
  id: string
  first_name: string
  last_name: string
  email: string
  display_sequence: string
  client_hash: string
  settings: { username: string; notifications: Bit; timezone: string; color: string; working_plan: string }
  /** The ids of the services that the provider offers */
  services: string[]
  /** The ids of the other providers whose calendars the provider may see */
  providers: string[]
}

export interface Secretary {
  id: string
  first_name: string
  last_name: string
  email: string
  settings: { notifications: Bit }
  /** The ids of the providers whose calendars the secretary manages */
  providers: string[]
}

export const languages = ['english', 'spanish', 'portuguese', 'german', 'french'] as const

export interface Link {
  id: string
  identifier: string
  language: (typeof languages)[number]
  /** "0" if the link is for no particular service */
  id_services: string
  id_users_provider: string
  service_name: string
  booking_link: string
}

export const addressOf = ({ client_hash }: Provider, identifier: string) =>
  `https://book.quillory.example/${client_hash}/${encodeURIComponent(identifier)}`

export interface Service {
  id: string
  name: string
  duration: string
  description: string | null
  availabilities_type: 'flexible' | 'fixed'
  attendants_number: string
  attendants_number_overrides: string | null
  display_sequence: string
  private: Bit
  requires_email: Bit
  disallow_multiple_appointments_for_email: Bit
  min_attendees: string
  max_attendees: string
  category_id: string | null
}

export interface Category {
  id: string
  name: string
  description: string | null
}

export const customerDetails = [
  'first_name',
  'last_name',
  'email',
  'phone_mobile',
  'phone_home',
  'phone_work',
  'phone_alternate',
  'address',
  'city',
  'zip_code',
  'notes',
] as const

export type Customer = { customer_id: string; client_id: string } & Partial<
  Record<(typeof customerDetails)[number], string | null>
>

/** An appointment contains a copy of its service, which it keeps when the service is deleted from the catalogue. */
export interface Appointment {
  id: string
  service: Service
  provider: Provider
  customer: Customer
  status: string | null
  color: string | null
  start_datetime: string
  end_datetime: string
  notes: string | null
  company_internal_notes: string | null
}

export interface Period {
  id: string
  id_users_provider: string
  start_datetime: string
  end_datetime: string
  is_free: Bit
  notes: string | null
}

export interface Status {
  name: string
  published: boolean
}

export interface Diary {
  providers: Provider[]
  secretaries: Secretary[]
  links: Link[]
  services: Service[]
  categories: Category[]
  customers: Customer[]
  appointments: Appointment[]
  periods: Period[]
  /** The setting `appointment_statuses` */
  statuses: Status[]
  /** All other settings of the booking site, by name */
  settings: Map<string, unknown>
  /** What each user's calendar shows, by user name */
  views: Map<string, object>
}
