import { companyPlan, providerPlan, readPlan, writePlan, type PlanVariant } from './workingPlan'

const untouched = (text: string, variant: PlanVariant) => writePlan(readPlan(text, variant), variant)
const day = (breaks: object[] = []) => ({ start: '08:30', end: '16:00', breaks })

describe.each([
  ['a provider', providerPlan],
  ['the company', companyPlan],
])('the plan of %s', (_owner, variant) => {
  it.each([
    'default',
    '{"monday":',
    'null',
    '[1]',
    '{}',
    JSON.stringify({ friday: day(), monday: null, tuesday: day() }),
    JSON.stringify({ monday: { start: '', end: '', breaks: [] } }),
  ])('is saved as %s when the user changes nothing', (text) => expect(untouched(text, variant)).toBe(text))

  it('is the same after a second save', () => {
    const once = untouched(JSON.stringify({ monday: day([{ start: '12:00', end: '13:00', id: 4 }]) }), variant)
    expect(untouched(once, variant)).toBe(once)
  })

  it('drops the breaks of a day that is unticked', () => {
    const plan = readPlan(JSON.stringify({ monday: day([{ start: '12:00', end: '13:00' }]) }), variant)
    const days = plan.days.map((row) => ({ ...row, isSelect: false }))
    expect(writePlan({ ...plan, days }, variant)).toBe('{"monday":null}')
  })
})

it('saves all fields of a provider’s break, but only the hours of a company break', () => {
  const lunch = { start: '12:00', end: '13:00' }
  const text = JSON.stringify({ monday: day([{ ...lunch, note: 'Lunch' }]) })
  expect(JSON.parse(untouched(text, providerPlan))).toEqual({
    monday: day([{ ...lunch, note: 'Lunch', day: 'monday', isEdit: false }]),
  })
  expect(JSON.parse(untouched(text, companyPlan))).toEqual({ monday: day([lunch]) })
})

it('saves an empty plan as a week without working days for a provider, and as empty for the company', () => {
  expect(Object.values(JSON.parse(untouched('', providerPlan)))).toEqual(Array(7).fill(null))
  expect(untouched('', companyPlan)).toBe('')
})

it('keeps the breaks of a company day that has no end yet', () => {
  const text = JSON.stringify({ monday: { start: '09:00', end: '', breaks: [{ start: '12:00', end: '13:00' }] } })
  expect(readPlan(text, companyPlan).days).toMatchObject([{ isSelect: false }])
  expect(untouched(text, companyPlan)).toBe(text)
})
