import { server } from '../services/endpoints'
import { strings } from './strings'

it('has every text, in the words of its key unless told otherwise', () => {
  expect(Object.keys(strings)).toHaveLength(660)
  expect(strings).toMatchObject({
    AddFilter: 'Add Filter',
    PYClientInvite: 'PY Client Invite',
    GoogleAnalyticsID: 'Google Analytics ID',
    SearchTags: 'Search Tags...',
    ToUpper: 'To',
    To: 'to',
    NewUnavailablePeriod: 'New Busy Time',
    VerifyDesc2: 'Please enter the 6-digit code\nsent yo tour mobile',
    TryItFreeFor14Days: 'Try it free for 14 days!',
  })
  expect(Object.values(strings).filter((text) => !text.trim())).toEqual([])
})

it('knows the way to every call of the server', () => {
  expect(Object.keys(server)).toHaveLength(217)
  expect(server).toMatchObject({
    sendMessage: 'mossgate/sendMessage.json',
    getToken: 'oauth/token',
    verifyAuthenticationCode: 'mossgate/verifyAuthenticationCode.json',
    verify10DLCAuthenticationCode: 'mossgate/10Dlc/soleProprietor/verifyAuthenticationCode.json',
    getProvider: 'api/v1/provider',
  })
})
