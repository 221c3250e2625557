/** What the appointment server keeps, under its names on the wire. Its ids and numbers are texts. */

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
  /** The ids of the services that they offer, and of the providers whose calendars they may see */
  services: string[]
  providers: string[]
}

export interface Secretary {
  id: string
  first_name: string
  last_name: string
  email: string
  settings: { notifications: Bit }
  /** The ids of the providers whose calendars they manage */
  providers: string[]
}

export const languages = ['english', 'spanish', 'portuguese', 'german', 'french'] as const

export interface Link {
  id: string
  identifier: string
  language: (typeof languages)[number]
  /** "0" for a link without a service */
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

/** It holds its service itself, and so outlives that service's place in the catalogue. */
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
