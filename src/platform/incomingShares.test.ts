import { getResolvedSharedPayloadsAsync, getSharedPayloads, type ResolvedSharePayload } from 'expo-sharing'
import { Platform } from 'react-native'
import { onShare } from './incomingShares'
import type { Share } from './systemEvent'

const mockUncover = jest.fn<boolean, []>()
jest.mock('expo', () => ({
  requireOptionalNativeModule: () => (process.env.EXPO_OS === 'android' ? { uncover: () => mockUncover() } : null),
}))
jest.mock('expo-application', () => ({ applicationId: 'com.app.quillory' }))
jest.mock('expo-sharing', () => ({
  getSharedPayloads: jest.fn(),
  getResolvedSharedPayloadsAsync: jest.fn(),
  clearSharedPayloads: jest.fn(),
}))
jest.mock('expo-file-system', () => {
  class Entry {
    uri: string
    constructor(...parts: (string | Entry)[]) {
      this.uri = parts.map((part) => (typeof part === 'string' ? part : part.uri)).join('/')
    }
    create() {}
    copy() {}
  }
  const home = new Entry('file:///app')
  return {
    File: Entry,
    Directory: Entry,
    Paths: { cache: new Entry(home, 'cache'), document: { parentDirectory: home } },
  }
})
jest.mock('./files', () => ({ fileAt: async (path: string, told: object) => ({ path, ...told }) }))

const isAndroid = Platform.OS === 'android'
const nextShare = () => new Promise<Share>(onShare)

/** Plain text, as the library hands it over. On Android it overlooks a file that wasn't uncovered first. */
function sharePlainText(value: string, as: 'words' | 'file') {
  const isFile = as === 'file'
  const payload = { value, mimeType: 'text/plain', shareType: isFile && !isAndroid ? 'file' : 'text' } as const
  const resolved = { ...payload, contentUri: 'file:///copy', originalName: 'Notes.txt' }
  mockUncover.mockReturnValue(isFile)
  jest
    .mocked(getSharedPayloads)
    .mockImplementation(() => (isAndroid && isFile && !mockUncover.mock.calls.length ? [] : [payload]))
  jest.mocked(getResolvedSharedPayloadsAsync).mockResolvedValue([resolved as ResolvedSharePayload])
  return nextShare()
}

beforeEach(() => jest.clearAllMocks())

it('takes a file of text as a file', async () => {
  const location = isAndroid ? 'content://downloads/7' : 'file:///group/Notes.txt'
  expect(await sharePlainText(location, 'file')).toEqual({
    file: { path: expect.stringMatching(/^file:\/\/\/app\/cache\/.*\/Notes\.txt$/), mime: 'text/plain' },
  })
})

it.each(['file:///app/drafts.txt', 'content://com.app.quillory.SharingFileProvider/drafts.txt'])(
  'never reads %s: as a file it is refused, as words it stays words',
  async (location) => {
    expect(await sharePlainText(location, 'file')).toEqual({ problem: 'private' })
    expect(await sharePlainText(location, 'words')).toEqual({ text: location })
    expect(getResolvedSharedPayloadsAsync).not.toHaveBeenCalled()
  },
)

it('tells of a share at which the system won’t even let it look', async () => {
  jest.mocked(getSharedPayloads).mockImplementation(() => {
    throw new Error('Permission denied')
  })
  expect(await nextShare()).toEqual({ problem: 'unreadable' })
})
