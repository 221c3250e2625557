import type { BrandRegistration } from '@/services/brand'
import { emptyForm, problemOf, toRegistration, withDash } from './fields'
import { country, industry, states } from './lists'

const texts = {
  phone: '5550100655',
  companyName: 'Wren LLC',
  displayName: 'Wren',
  street: 'Mill 7',
  city: 'Stowe',
  postalCode: '05672',
  email: 'adele@wren.example',
}
const company: BrandRegistration = {
  ...emptyForm('company', '12-3456789'),
  ...texts,
  einIssuingCountry: 'US',
  country: 'US',
  state: 'VT',
  vertical: 'RETAIL',
}

it.each<[Partial<BrandRegistration>, string | undefined]>([
  [{}, undefined],
  [{ city: ' ', country: '', email: 'adele' }, 'Please fill required fields.'],
  [{ country: 'CA', state: '' }, 'Please fill required fields.'],
  [{ einIssuingCountry: '', country: '' }, 'Please select EIN issuing country.'],
  [{ country: '', email: 'adele' }, 'Please select country.'],
  [{ state: 'Vermont', email: 'adele' }, 'Please select state.'],
  [{ email: 'adele@wren.example ', vertical: '' }, 'Please enter valid email.'],
  [{ vertical: '' }, 'Please select industry.'],
])('reports one problem at a time: %j', (missing, message) => {
  expect(problemOf('company', { ...company, ...missing })?.message).toBe(message)
})

it('marks every empty field of an owner’s form at once', () => {
  expect(problemOf('owner', { ...emptyForm('owner'), ...texts, country: 'US' })?.fields).toEqual([
    'firstName',
    'lastName',
    'mobilePhone',
    'state',
    'vertical',
  ])
})

it('sends a company’s tax number without its dash, and an owner’s country also as the issuing one', () => {
  expect(toRegistration('company', company).ein).toBe('123456789')
  expect(toRegistration('owner', { ...emptyForm('owner'), country: 'CA' })).toMatchObject({
    entityType: 'SOLE_PROPRIETOR',
    einIssuingCountry: 'CA',
    ein: '',
    companyName: '',
  })
})

it('adds the dash of a tax number while the user types, and lets the user delete it', () => {
  expect([withDash('1', '12'), withDash('12-', '12'), withDash('', '12')]).toEqual(['12-', '12', '12'])
  expect(withDash('12-', '12--')).toBe('12-')
  expect(withDash('12-3456789', '123456789')).toBe('123456789')
})

it('offers complete and sorted lists', () => {
  expect([country.length, industry.length, states.length]).toEqual([252, 22, 51])
  expect(country.slice(0, 4).map(({ id }) => id)).toEqual(['US', 'CA', 'AF', 'AX'])
  const titles = country.slice(2).map(({ title }) => title)
  expect(titles).toEqual(titles.toSorted())
  expect(new Set(country.map(({ id }) => id)).size).toBe(252)
  expect(states.find(({ id }) => id === 'DC')?.title).toBe('District Of Columbia')
})
