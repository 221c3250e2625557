import dayjs from 'dayjs'
import { nextId, type Client } from '../../core/state'
import { bit, type Category, type Customer, type Diary, type Provider, type Service } from '../records'
import { sampleLinks, sampleSecretaries, sampleSettings, workingPlan } from './bookingSite'
import { tradeOf } from './trades'

const newId = () => String(nextId())

/** The entries of a list in turn, again and again. */
const inTurn = <T>(list: readonly T[], turn: number) => list[turn % list.length]

const colors = ['#6979CB', '#2E86C1', '#F3C969', '#8E44AD', '#8FD3C7']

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
  const diary: Diary = {
    categories,
    services,
    providers,
    secretaries: sampleSecretaries(providers),
    links: sampleLinks(providers, services),
    customers: customersOf(client),
    appointments: [],
    periods: [],
    statuses: ['Booked', 'Confirmed', 'Completed', 'Missed', 'Cancelled'].map((name) => ({
      name,
      published: name !== 'Missed',
    })),
    settings: sampleSettings(client),
    views: new Map(),
  }
  for (let offset = -7; offset <= 7; offset += 1) fillDay(diary, offset)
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

/** The people with whom the business texts. */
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
        city: hasAddress ? 'Port Ellery' : null,
        zip_code: hasAddress ? '04102' : null,
        notes: null,
      }
    })

const hours = [9, 10.5, 13, 14.5, 16]

/** Days are counted from today. Whichever weekday that is, today and tomorrow are booked and one day is left empty. */
function fillDay({ providers, services, customers, appointments, periods }: Diary, offset: number) {
  if (offset === 3 || offset === -4) return
  const day = dayjs().startOf('day').add(offset, 'day')
  const at = (hour: number, minutes = 0) => day.minute(hour * 60 + minutes).format('YYYY-MM-DD HH:mm:ss')
  const team = providers.slice(0, 3)

  for (const [slot, hour] of hours.slice(0, customers.length > 10 ? 5 : 2).entries()) {
    const turn = (offset < 0 ? offset + 15 : offset) * hours.length + slot
    const [service, provider, customer] = [inTurn(services, turn * 7), inTurn(team, turn), inTurn(customers, turn)]
    if (!service || !provider || !customer) return
    appointments.push({
      id: newId(),
      service,
      provider,
      customer,
      status: inTurn(offset < 0 ? ['Completed', 'Completed', 'Missed'] : ['Confirmed', 'Booked'], turn) ?? null,
      color: turn % 7 === 6 ? null : provider.settings.color,
      start_datetime: at(hour),
      end_datetime: at(hour, Number(service.duration)),
      notes: turn % 4 === 0 ? 'Parking is behind the building.' : null,
      company_internal_notes: turn % 6 === 0 ? 'Prefers a text to a call.' : null,
    })
  }

  const [provider] = team
  if (!provider || Math.abs(offset) % 4 > 1) return
  const isFree = offset === 1
  periods.push({
    id: newId(),
    id_users_provider: provider.id,
    start_datetime: at(12),
    end_datetime: at(13),
    is_free: bit(isFree),
    notes: isFree ? 'Open hour for walk-ins' : 'Team lunch',
  })
}
