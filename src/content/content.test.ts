import { libraryRights, sizeLine } from './media/libraryFile'
import { fitsGroupText, toBody, toForm } from './tags/tagForm'

it.each([
  [false, '201', { mayChange: true, mayPublish: false }],
  [null, null, { mayChange: true, mayPublish: false }],
  [true, '202', { mayChange: true, mayPublish: true }],
  [true, '2010', { mayChange: false, mayPublish: false }],
  [true, 201, { mayChange: false, mayPublish: false }],
])('gives partner %p with role %p their rights in the library', (isPartner, roleId, rights) => {
  expect(libraryRights({ isPartner, role: { roleId } })).toEqual(rights)
})

it.each([
  [{ height: 480, width: 640, fileSize: '12400' }, '480px x 640px, 12 KB'],
  [{ height: null, width: null, fileSize: 1_048_500 }, '1 MB'],
  [{ fileSize: 310 }, '310 B'],
  [{}, ''],
])('shows the size of %j', (file, line) => {
  expect(sizeLine({ mediaFileId: 1, ...file })).toBe(line)
})

it.each([
  [501, 500, false],
  [501, '501', true],
  [null, 1, true],
  [0, 0, false],
  [0, null, false],
])('a tag of %p contacts under a limit of %p may get a group text: %p', (totalContactCount, groupTextLimit, fits) => {
  expect(fitsGroupText({ id: 1, totalContactCount }, { groupTextLimit })).toBe(fits)
})

it('keeps a confirmation that has only an image, and sends none of its fields when it is switched off', () => {
  const form = toForm({
    id: 1,
    tagName: 'VIP',
    confirmationText: null,
    confirmationMessageMediaId: '302',
    sendFrom: 12,
  })
  expect(toBody(form, '302')).toMatchObject({ sendConfirmationText: 1, sendFrom: 12, mediaFileId: '302' })
  expect(toBody({ ...form, sendsText: false })).toEqual({
    colorCode: '#000000',
    sendConfirmationText: 0,
    shortCodeKeyword: '',
    signUpKeyword: '',
    tag: 'VIP',
  })
})
