import dayjs, { type Dayjs } from 'dayjs'
import { customerOf, nextId, type Client } from '../../core/state'
import { dayMs, onWorkday } from '../../core/time'
import {
  bit,
  type Appointment,
  type Category,
  type Customer,
  type Diary,
  type Provider,
  type Service,
} from '../records'
import { sampleLinks, sampleSecretaries, sampleSettings, workingPlan } from './bookingSite'
import { tradeOf, type Trade } from './trades'

const newId = () => String(nextId())

/** Cycles through the list: `turn` may be larger than its length. */
const inTurn = <T>(list: readonly T[], turn: number) => list[turn % list.length]

const colors = ['#6979CB', '#2E86C1', '#F3C969', '#8E44AD', '#8FD3C7']

const statuses = ['Booked', 'Confirmed', 'Completed', 'Missed', 'Cancelled']

export function sampleDiary(client: Client): Diary {
  const trade = tradeOf(client.id)
  const categories: Category[] = []
  const services: Service[] = []
  for (const [name, offers] of Object.entries(trade.catalogue)) {
    const category = { id: newId(), name, description: null }
    categories.push(category)
    for (const [offer, minutes] of Object.entries(offers))
      services.push(serviceOf(offer, minutes, category, services.length + 1))
  }
  const providers = trade.providers.map((name, index) => providerOf(client, name, index, services))
  const isSetUp = providers.length > 0
  const diary: Diary = {
    categories,
    services,
    providers,
    secretaries: sampleSecretaries(providers),
    links: sampleLinks(providers, services),
    customers: customersOf(client),
    appointments: [],
    periods: [],
    statuses: (isSetUp ? statuses : []).map((name) => ({ name, published: name !== 'Missed' })),
    settings: isSetUp ? sampleSettings(client) : new Map(),
    views: new Map(),
  }
  bookArranged(diary, trade)
  const visitors = visitorsOf(client, trade, diary)
  for (let offset = -7; offset <= 7; offset += 1) fillDay(diary, visitors, offset)
  return diary
}

const serviceOf = (name: string, minutes: number, category: Category, place: number): Service => ({
  id: newId(),
  name,
  duration: String(minutes),
  description: place === 1 ? 'Please bring a photo ID and whatever we asked you for.' : null,
  availabilities_type: minutes > 60 ? 'fixed' : 'flexible',
  attendants_number: '1',
  attendants_number_overrides:
    place === 3
      ? JSON.stringify([
          { start: 'Saturday 09:00 AM', end: 'Saturday  01:00 PM', attendants_number: '3', is_day: true },
        ])
      : null,
  display_sequence: String(place),
  private: '0',
  requires_email: bit(minutes >= 60),
  disallow_multiple_appointments_for_email: '0',
  min_attendees: '1',
  max_attendees: minutes > 60 ? '2' : '1',
  category_id: category.id,
})

function providerOf(client: Client, name: string, index: number, services: Service[]): Provider {
  const [first_name = '', last_name = ''] = name.split(' ')
  const username = `${first_name}.${last_name}`.toLowerCase()
  return {
    id: newId(),
    first_name,
    last_name,
    email: `${username}@quillory.example`,
    display_sequence: String(index + 1),
    client_hash: Number(client.id).toString(16).repeat(3),
    settings: {
      username,
      notifications: bit(index < 5),
      timezone: 'EST',
      color: inTurn(colors, index) ?? '',
      working_plan: index < 5 ? workingPlan : 'default',
    },
    services: services.slice(0, index < 5 ? undefined : 4).map(({ id }) => id),
    providers: [],
  }
}

/** The appointment server's customers, made from the first 60 people that the business texts with */
const customersOf = (client: Client): Customer[] =>
  [...client.customers.values()]
    .filter(({ name, members }) => !members && name.split(' ').length === 2)
    .slice(0, 60)
    .map(({ name, phone }, index) => {
      const [first_name = '', last_name = ''] = name.split(' ')
      const hasAddress = index % 3 === 0
      return {
        customer_id: newId(),
        client_id: client.id,
        first_name,
        last_name,
        email: index % 2 ? null : `${last_name.toLowerCase()}@mail.example`,
        phone_mobile: phone,
        phone_home: null,
        phone_work: null,
        phone_alternate: null,
        address: hasAddress ? `${12 + index} Fennel Street` : null,
        city: hasAddress ? 'Port Alder' : null,
        zip_code: hasAddress ? '04011' : null,
        notes: null,
      }
    })

/** Set by the tests, which need an open business on weekends too */
const isOpenDaily = process.env.QUILLORY_OPEN_DAILY === '1'

const closingHourOn = (day: Dayjs) => (isOpenDaily ? 17 : ([0, 17, 17, 17, 17, 17, 13][day.day()] ?? 0))

const timeOn = (day: Dayjs, hour: number, minutes = 0) => day.minute(hour * 60 + minutes).format('YYYY-MM-DD HH:mm:ss')

type Visit = Pick<Appointment, 'customer' | 'service' | 'provider'>

/** Adds an appointment, unless its provider has another one at that time. */
function book({ appointments }: Diary, visit: Visit, day: Dayjs, hour: number, turn: number) {
  const { provider, service } = visit
  const start_datetime = timeOn(day, hour)
  const end_datetime = timeOn(day, hour, Number(service.duration))
  const overlaps = (other: Appointment) =>
    other.provider === provider && other.start_datetime < end_datetime && other.end_datetime > start_datetime
  if (appointments.some(overlaps)) return
  const isPast = day.isBefore(dayjs(), 'day')
  const statuses = isPast ? ['Completed', 'Completed', 'Completed', 'Missed', 'Completed'] : ['Confirmed', 'Booked']
  appointments.push({
    ...visit,
    id: newId(),
    status: inTurn(statuses, turn) ?? null,
    color: turn % 7 === 6 ? null : provider.settings.color,
    start_datetime,
    end_datetime,
    notes: turn % 4 === 0 ? 'Parking is behind the building.' : null,
    company_internal_notes: turn % 6 === 0 ? 'Prefers a text to a call.' : null,
  })
}

/** Adds the appointments that the sample conversations mention. */
function bookArranged(diary: Diary, { arranged = [] }: Trade) {
  const { customers, services, providers } = diary
  for (const { name, comesFor, inDays, hour } of arranged) {
    const customer = customers.find(({ first_name, last_name }) => name === `${first_name} ${last_name}`)
    const service = services.find((each) => each.name === comesFor)
    const day = dayjs(onWorkday(Date.now() + inDays * dayMs)).startOf('day')
    if (customer && service && providers[0]) book(diary, { customer, service, provider: providers[0] }, day, hour, 0)
  }
}

type Visitor = { customer: Customer; services: Service[] }

/** Customers without an arranged appointment who may get one here, each with the services that fit their tags. */
function visitorsOf(client: Client, { reasons, arranged = [] }: Trade, { customers, services, categories }: Diary) {
  return customers.flatMap((customer): Visitor[] => {
    const { name, tags, lists } = customerOf(client, customer.phone_mobile ?? '')
    if (arranged.some((visit) => visit.name === name) || Object.values(lists).some(Boolean)) return []
    if (!reasons) return [{ customer, services }]
    const category = categories.find((each) => tags.some((tag) => reasons[tag.name] === each.name))
    const suiting = services.filter(
      ({ category_id, duration }) => category_id === category?.id && Number(duration) <= 90,
    )
    return suiting.length > 0 ? [{ customer, services: suiting }] : []
  })
}

/** The hours at which appointments begin */
const hours = [9, 10.5, 13, 14.5, 16]

/** Adds the appointments of one day, which is `offset` days from today. */
function fillDay(diary: Diary, visitors: Visitor[], offset: number) {
  const day = dayjs().startOf('day').add(offset, 'day')
  const team = diary.providers.slice(0, 3)
  for (const [slot, hour] of hours.slice(0, visitors.length > 10 ? 5 : 2).entries()) {
    const turn = (offset < 0 ? offset + 15 : offset) * hours.length + slot
    const [visitor, provider] = [inTurn(visitors, turn), inTurn(team, turn)]
    const service = inTurn(visitor?.services ?? [], turn)
    if (!visitor || !provider || !service) return
    if (hour + Number(service.duration) / 60 > closingHourOn(day)) continue
    book(diary, { customer: visitor.customer, service, provider }, day, hour, turn)
  }

  const [provider] = team
  if (!provider || Math.abs(offset) % 4 > 1 || closingHourOn(day) === 0) return
  const isFree = offset === 1
  diary.periods.push({
    id: newId(),
    id_users_provider: provider.id,
    start_datetime: timeOn(day, 12),
    end_datetime: timeOn(day, isFree ? 13 : 12.5),
    is_free: bit(isFree),
    notes: isFree ? 'Open hour for walk-ins' : 'Team lunch',
  })
}
