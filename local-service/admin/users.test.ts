import { signInUser, withService, type Fields } from '../testClient'

const service = withService()

type Users = { userList: { username: string; customerTags: unknown }[] }

const sam = (change: Fields = {}) => ({
  firstName: 'Sam',
  lastName: 'Idris',
  phone: '',
  emailAddress: 'sam@quillory.example',
  username: 'staff',
  roleId: '103',
  appointmentRoleId: '2',
  id: 902,
  userId: 902,
  customSignatureStatus: false,
  customSignature: '',
  ...change,
})

it('clears the tags that a request leaves out, and keeps a renamed user signed in until the password changes', async () => {
  const [owner, staff] = [await signInUser(service.url, 'owner'), await signInUser(service.url, 'staff')]
  await owner.post('updateUser', sam({ username: 'Sam' }))
  const { userList } = (await owner.get<Users>('getUsers')).data
  expect(userList.find(({ username }) => username === 'sam')?.customerTags).toBeNull()
  expect((await staff.bare('mossgate/getUser.json')).code).toBe(200)

  await owner.post('updateUser', sam({ password: 'Ledger#42', confirmPassword: 'Ledger#42' }))
  expect((await staff.bare('mossgate/getUser.json')).code).toBe(401)
})

it('lets nobody raise their own role through the profile', async () => {
  const staff = await signInUser(service.url, 'staff')
  expect((await staff.post('updateUserProfile', sam({ roleId: '101' }))).data.status).toBe('error')
  expect((await staff.post('updateUserProfile', sam())).data.status).toBe('success')
})

it('shows a support user the first chosen client', async () => {
  const support = await signInUser(service.url, 'support')
  await support.get('welcome', { loginForClient: '48377,48213' })
  expect((await support.get('getUsers')).data).toMatchObject({ userList: [{ username: 'paused' }] })
  expect((await support.get('getOfficesDetails')).data).toMatchObject({
    officeList: [{ officeId: 21 }, { officeId: 22 }],
  })
})
