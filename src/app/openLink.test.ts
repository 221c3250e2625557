import { Linking } from 'react-native'
import { dial, openLink } from './openLink'
import { toast } from './toast'

const openURL = jest.spyOn(Linking, 'openURL')

it.each([
  ['(555) 010-2213', 'tel:5550102213'],
  ['+44 20 7946 0000', 'tel:+442079460000'],
  ['555-0100 x204', 'tel:5550100'],
  ['Tel. 555-0100, 204', 'tel:5550100'],
])('dials %s', async (phone, address) => {
  openURL.mockResolvedValue(true)
  await dial(phone)
  expect(openURL).toHaveBeenLastCalledWith(address)
})

it('shows an error when no app can open a link', async () => {
  openURL.mockRejectedValue(new Error('No app'))
  await openLink('mailto:nora@harborlane.example')
  expect(toast.get()?.isProblem).toBe(true)
})
