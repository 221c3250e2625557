import dayjs from 'dayjs'
import { keys } from '@/calls/keys'
import { queryClient } from '@/calls/queries'
import { isValidateAttachmentSize } from '@/composer/attachments'
import { firstProblem } from '@/frames/form'
import { newStep, toForm, type BlastForm } from './blastForm'
import { checksOf } from './checks'
import { allowsBefore, maskEventDate } from './eventDate'

const step = { ...newStep(0, 'Hi'), reminderNumber: '1', reminderType: 'Days', beforeOrAfter: 'After' }
const complete = {
  ...toForm('drip', {}),
  name: 'Sale',
  description: 'Spring',
  tagIds: ['1'],
  officeId: '11',
  timeZone: 'EST',
  steps: [step],
}

it.each<['oneTime' | 'drip', Partial<BlastForm>, string | undefined]>([
  ['oneTime', { message: ' ', name: '' }, 'Please enter message'],
  ['oneTime', { isTemplate: true, tagIds: [] }, 'Please select permission'],
  ['oneTime', { tagIds: [] }, 'Please select contact or tags'],
  ['oneTime', { tagIds: [], lists: ['ALL'], days: [] }, 'Please select days'],
  ['oneTime', { timeZone: '' }, 'Select Timezone'],
  ['oneTime', { timeZone: '', isSchedule: false }, undefined],
  ['oneTime', { officeId: '' }, 'Please select office'],
  ['oneTime', { officeId: '', officeOption: 'associated' }, undefined],
  ['drip', { description: ' ', tagIds: [] }, 'Please enter Description'],
  ['drip', { steps: [step, newStep(1, 'Hi')], usesEventDate: true }, 'Please enter drip message detail'],
  ['drip', { usesEventDate: true, eventDate: '12/31/202' }, 'Enter Event Date'],
  ['drip', { usesEventDate: true, eventDate: '02/31/2030' }, 'Enter Event Date'],
  ['drip', { eventDate: '12/31/202' }, undefined],
])('a %s blast with %j gets the message: %s', (family, change, message) =>
  expect(
    firstProblem(checksOf(family, { hideContactLists: false, choosesOffice: true }), { ...complete, ...change })
      ?.message,
  ).toBe(message),
)

it("limits the total size of a blast's files, not the size of each", () => {
  const library = [1, 2].map((mediaFileId) => ({ mediaFileId, fileSize: 6_000_000 }))
  queryClient.setQueryData([...keys.mediaLibrary, undefined], library)
  expect([isValidateAttachmentSize(['1', '99']), isValidateAttachmentSize(['1', '2'])]).toEqual([true, false])
  queryClient.clear()
})

it.each([
  ['12312024', '12/31/2024'],
  ['06/01/2027', '06/01/2027'],
  ['1/3/2027', '01/03/2027'],
  ['1-3-2027', '01/03/2027'],
  ['24', '02/04/'],
  ['13', '1'],
  ['1235', '12/1'],
  ['1231<', '12/3'],
  ['1231<<<', '1'],
  ['12312024<', '12/31/202'],
])('the keys %s (< is Backspace) make the event date %s', (keys, date) =>
  expect([...keys].reduce((text, key) => maskEventDate(key === '<' ? text.slice(0, -1) : text + key, text), '')).toBe(
    date,
  ),
)

it.each([
  [true, '03/06/2025', true],
  [true, '03/05/2025', false],
  [true, '03/06/202', false],
  [false, '03/06/2025', false],
])('"Before" (typed date chosen: %j, date: %s) can be chosen: %j', (usesEventDate, eventDate, isAllowed) =>
  expect(allowsBefore({ ...complete, usesEventDate, eventDate }, dayjs('2025-03-05T08:00'))).toBe(isAllowed),
)
