import { Platform } from 'react-native'
import { open } from 'react-native-file-viewer-turbo'
import { toast } from '@/app/toast'
import { signInAs, withService } from '@/testing/service'
import { openFile } from './openFile'

const mockSave = jest.fn()
jest.mock('expo-file-system', () => require('@/testing/fileSystem'))
jest.mock('expo', () => ({ ...jest.requireActual('expo'), requireNativeModule: () => ({ save: mockSave }) }))

withService()

it('saves a report: on Android into Downloads with a notification, on iOS among the documents, and opens it', async () => {
  await signInAs('owner')
  await openFile('downloadBillingTransactionCsv', {}, 'CSV', 'Downloading...')
  expect(toast.get()?.text).toBe('Downloaded CSV')
  const file = [expect.stringMatching(/^file:.*\.csv$/), expect.stringMatching(/^\d+\.csv$/), 'text/csv']
  const isAndroid = Platform.OS === 'android'
  expect(mockSave.mock.calls).toEqual(isAndroid ? [[...file, 'Download complete']] : [])
  expect(open).toHaveBeenCalledTimes(isAndroid ? 0 : 1)
})
