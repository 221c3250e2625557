import { day, filled, oneOf, optional, record, text, tokenId, type Values } from '../core/fields'
import { Refusal } from '../core/refusals'
import { nextId, type Client } from '../core/state'
import { boolean, dateTime, diaryEndpoint, id, known, listQuery, pageOf, remove } from './peer'
import { bit, customerDetails, type Appointment, type Customer, type Diary } from './records'

const statusIcons: Record<string, string> = {
  Confirmed: 'fa fa-check',
  Completed: 'fa fa-check-double',
  Missed: 'fa fa-user-times',
  Cancelled: 'fa fa-ban',
}

const appointmentRecord = ({ service, provider, ...rest }: Appointment) => ({
  ...rest,
  service: { id: Number(service.id), name: service.name },
  provider: { id: Number(provider.id), first_name: provider.first_name, last_name: provider.last_name },
  status_icon: statusIcons[rest.status ?? ''] ?? '',
})

const appointmentFields = {
  id_services: id,
  id_users_provider: id,
  start_datetime: dateTime,
  end_datetime: dateTime,
  notes: text,
  color: text,
  company_internal_notes: text,
  status: optional(text),
  is_unavailable: boolean,
  id_users_customer: optional(id),
}

const customerFields = {
  first_name: filled,
  last_name: filled,
  email: text,
  phone_mobile: text,
  phone_home: text,
  phone_work: text,
  phone_alternate: text,
  address: text,
  city: text,
  zip_code: text,
  notes: text,
  client_id: optional(id),
  customer_id: optional(id),
}

const besideAppointment = { customer_data: record(customerFields), send_notification: boolean, refund: boolean }

type Save = { appointment_data: Values<typeof appointmentFields>; customer_data: Values<typeof customerFields> }

/** Creates a customer, or updates the one that `customer_id` names. */
function savedCustomer(diary: Diary, client: Client, { appointment_data, customer_data }: Save): Customer {
  const details = Object.fromEntries(customerDetails.map((name) => [name, customer_data[name] || null]))
  const { customer_id, client_id } = customer_data
  if (![undefined, customer_id].includes(appointment_data.id_users_customer))
    throw new Refusal('The appointment and the customer details name different customers.')
  if (!customer_id) {
    const made = { customer_id: String(nextId()), client_id: client.id, ...details }
    diary.customers.push(made)
    return made
  }
  const customer = diary.customers.find((one) => one.customer_id === customer_id && one.client_id === client_id)
  if (!customer) throw new Refusal('This customer no longer exists.')
  return Object.assign(customer, details)
}

function appointmentOf(diary: Diary, client: Client, save: Save): Omit<Appointment, 'id'> {
  const sent = save.appointment_data
  return {
    service: known(diary.services, sent.id_services, 'service'),
    provider: known(diary.providers, sent.id_users_provider, 'provider'),
    customer: savedCustomer(diary, client, save),
    status: sent.status ?? null,
    color: sent.color || null,
    start_datetime: sent.start_datetime,
    end_datetime: sent.end_datetime,
    notes: sent.notes || null,
    company_internal_notes: sent.company_internal_notes || null,
  }
}

const periodFields = {
  start_datetime: dateTime,
  end_datetime: dateTime,
  is_free: boolean,
  notes: text,
  id_users_provider: id,
}

const periodOf = (diary: Diary, sent: Values<typeof periodFields>) => ({
  id_users_provider: known(diary.providers, sent.id_users_provider, 'provider').id,
  start_datetime: sent.start_datetime,
  end_datetime: sent.end_datetime,
  is_free: bit(sent.is_free),
  notes: sent.notes || null,
})

export const scheduleEndpoints = [
  diaryEndpoint('GET api/v1/appointment', {
    query: { tokenId, record_id: filled, start_date: day, end_date: day, filter_type: oneOf('provider', 'service') },
    answer({ query: { record_id, start_date, end_date, filter_type }, diary }) {
      const isAll = record_id === 'all'
      const isInDays = ({ start_datetime }: { start_datetime: string }) =>
        start_datetime >= start_date && start_datetime.slice(0, 10) <= end_date
      return {
        data: {
          appointments: diary.appointments
            .filter((one) => isInDays(one) && (isAll || one[filter_type].id === record_id))
            .map(appointmentRecord),
          // A period belongs to a provider, so a filter by service leaves out all of them.
          unavailables: diary.periods.filter(
            (one) => isInDays(one) && (isAll || (filter_type === 'provider' && one.id_users_provider === record_id)),
          ),
        },
      }
    },
  }),

  diaryEndpoint('POST api/v1/appointment', {
    body: { appointment_data: record(appointmentFields), ...besideAppointment },
    answer({ body, diary, client }) {
      diary.appointments.push({ id: String(nextId()), ...appointmentOf(diary, client, body) })
      return {}
    },
  }),

  diaryEndpoint('PUT api/v1/appointment', {
    body: { appointment_data: record({ id, ...appointmentFields }), ...besideAppointment },
    answer({ body, diary, client }) {
      const appointment = known(diary.appointments, body.appointment_data.id, 'appointment')
      Object.assign(appointment, appointmentOf(diary, client, body))
      return {}
    },
  }),

  diaryEndpoint('DELETE api/v1/appointment', {
    body: { appointment_id: id, delete_reason: filled },
    answer({ body, diary }) {
      remove(diary.appointments, body.appointment_id, 'appointment')
      return {}
    },
  }),

  diaryEndpoint('POST api/v1/appointment_busy', {
    body: periodFields,
    answer({ body, diary }) {
      diary.periods.push({ id: String(nextId()), ...periodOf(diary, body) })
      return {}
    },
  }),

  diaryEndpoint('PUT api/v1/appointment_busy', {
    body: { ...periodFields, unavailable_id: id },
    answer({ body, diary }) {
      Object.assign(known(diary.periods, body.unavailable_id, 'busy time'), periodOf(diary, body))
      return {}
    },
  }),

  diaryEndpoint('DELETE api/v1/appointment_busy', {
    body: { unavailable_id: id },
    answer({ body, diary }) {
      remove(diary.periods, body.unavailable_id, 'busy time')
      return {}
    },
  }),

  diaryEndpoint('GET api/v1/customer', {
    query: listQuery,
    answer({ query, diary, context }) {
      const data = pageOf(diary.customers, query, (one) =>
        [one.first_name, one.last_name, one.phone_mobile, one.email].join(' '),
      )
      return data.length ? { data } : context.json({ status: false, message: 'No customers found.' }, 404)
    },
  }),
]
