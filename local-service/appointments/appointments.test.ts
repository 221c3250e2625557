import { signInUser, send, withService, type Fields } from '../testClient'
import type { Customer, Provider, Service } from './records'

const service = withService()

async function peer(username: string, loginForClient?: string) {
  const user = await signInUser(service.url, username)
  if (loginForClient) await user.get('welcome', { loginForClient })
  const { tokenId, headers } = user
  const get = <Data>(path: string, query: Fields = {}) =>
    send<{ data: Data }>(service.url, `api/v1/${path}`, { query: { tokenId, ...query }, headers })
  return {
    get,
    list: async <Row>(path: string, query?: Fields) => (await get<Row[]>(path, query)).data.data,
    write: (method: string, path: string, body: object) =>
      send<{ status: unknown; message: string }>(service.url, `api/v1/${path}`, { method, body, headers }),
  }
}

async function booking() {
  const server = await peer('owner')
  const [offer] = await server.list<Service>('service')
  const [provider, colleague] = await server.list<Provider>('provider')
  const blanks = 'email phone_mobile phone_home phone_work phone_alternate address city zip_code notes'.split(' ')
  const body = (appointment: object, customer: object) => ({
    appointment_data: {
      id_services: offer?.id,
      id_users_provider: provider?.id,
      start_datetime: '2040-03-07 23:30:00',
      end_datetime: '2040-03-08 00:30:00',
      notes: '',
      color: '',
      company_internal_notes: '',
      is_unavailable: false,
      ...appointment,
    },
    customer_data: { first_name: 'Wanda', ...Object.fromEntries(blanks.map((name) => [name, ''])), ...customer },
    send_notification: true,
    refund: false,
  })
  const booked = async (record_id = 'all', day = '2040-03-07') => {
    const query = { record_id, start_date: day, end_date: day, filter_type: 'provider' }
    const { data } = await server.get<{ appointments: { id: string; customer: Customer }[] | null }>(
      'appointment',
      query,
    )
    return data.data.appointments ?? []
  }
  return { server, body, booked, provider, colleague }
}

it('creates a customer if the request has no customer id, and otherwise changes that customer', async () => {
  const { server, body, booked } = await booking()
  expect((await server.get('customer', { search: 'Wanda' })).code).toBe(404)

  await server.write('POST', 'appointment', body({}, { last_name: 'Quist' }))
  const [made] = await booked()
  const { customer_id, client_id } = made?.customer ?? {}
  await server.write('PUT', 'appointment', body({ id: made?.id }, { last_name: 'Berg', customer_id, client_id }))

  expect(await server.list('customer', { search: 'wanda' })).toMatchObject([{ customer_id, last_name: 'Berg' }])
})

it('returns the schedule of the requested days and provider', async () => {
  const { server, body, booked, provider, colleague } = await booking()
  await server.write('POST', 'appointment', body({}, { last_name: 'Quist' }))
  expect(await booked(provider?.id)).toMatchObject([
    { provider: { first_name: 'Nora' }, service: { name: 'Tax return' } },
  ])
  expect(await booked(colleague?.id)).toEqual([])
  expect(await booked('all', '2040-03-08')).toEqual([])
})

it('refuses an unknown id with the status false, and a wrong field inside a nested object with a 400', async () => {
  const { server, body } = await booking()
  const unknown = await server.write('PUT', 'appointment', body({ id: 1 }, { last_name: 'Quist' }))
  expect(unknown.data).toEqual({ status: false, message: 'This appointment no longer exists.' })
  const wrong = await server.write(
    'POST',
    'appointment',
    body({ start_datetime: '03/07/2040' }, { last_name: 'Quist' }),
  )
  expect(wrong.code).toBe(400)
})

it('shows support users the diary of the first client that they have chosen', async () => {
  const server = await peer('support', '48590,48213')
  expect(await server.list('provider', { page: 2, limit: 1 })).toMatchObject([{ first_name: 'June' }])
})

describe('the booking site’s settings', () => {
  type Settings = { client_id: string; system_settings: { name: string; value: unknown }[] }

  async function site() {
    const server = await peer('owner')
    const read = async () => (await server.get<Settings>('setting')).data.data
    const save = async (name: string, value: unknown, client_id: string) =>
      (await server.write('POST', 'setting', { type: 'SETTINGS_SYSTEM', settings: [{ name, value, client_id }] })).data
    return { read, save, before: await read() }
  }

  it('are merged by name, and return the overrides as a list', async () => {
    const { read, save, before } = await site()
    const name = 'appointment_confirmation_text_overrides'
    const value = [{ provider_id: 7, service_id: '8', confirmation_text: 'Ring twice.' }]
    await save(name, JSON.stringify(value), before.client_id)
    expect((await read()).system_settings).toEqual(
      before.system_settings.map((entry) => (entry.name === name ? { ...entry, value } : entry)),
    )
  })

  it('stay unchanged if the request names no client', async () => {
    const { read, save, before } = await site()
    expect(await save('company_name', 'Nobody', '')).toMatchObject({ status: false })
    expect(await read()).toEqual(before)
  })
})
