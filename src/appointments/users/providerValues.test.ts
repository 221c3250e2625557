import { toRequest, toValues } from './providerValues'

it.each([
  ['', '0'],
  ['-3', '0'],
  ['x1', '0'],
  [' 007 ', '007'],
])('sends the display sequence "%s" as "%s"', (display_sequence, sent) => {
  const provider = { id: 1, display_sequence }
  expect(toRequest(provider, toValues(provider), {}).display_sequence).toBe(sent)
})

it('sends ids in the order and form of their list, and keeps those that no list holds', () => {
  const provider = { id: 1, services: ['99', '5', '3'], providers: ['8'] }
  const request = toRequest(provider, toValues(provider), { services: [{ id: 3 }, { id: 4 }, { id: 5 }] })
  expect(request).toMatchObject({ services: [3, 5, '99'], providers: ['8'] })
})
