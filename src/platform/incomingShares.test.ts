import { getResolvedSharedPayloadsAsync, getSharedPayloads, type ResolvedSharePayload } from 'expo-sharing'
import { Platform } from 'react-native'
import { onShare } from './incomingShares'
import type { Share } from './systemEvent'

const mockDetectFile = jest.fn<boolean, []>()
jest.mock('expo', () => ({
  requireOptionalNativeModule: () =>
    process.env.EXPO_OS === 'android' ? { detectFile: () => mockDetectFile() } : null,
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
jest.mock('./files', () => ({ fileAt: async (path: string, known: object) => ({ path, ...known }) }))

const isAndroid = Platform.OS === 'android'
const nextShare = () => new Promise<Share>(onShare)

/** Shares plain text. Like expo-sharing on Android, the mock ignores a text file until `detectFile` was called. */
function sharePlainText(value: string, as: 'text' | 'file') {
  const isFile = as === 'file'
  const payload = { value, mimeType: 'text/plain', shareType: isFile && !isAndroid ? 'file' : 'text' } as const
  const resolved = { ...payload, contentUri: 'file:///copy', originalName: 'Notes.txt' }
  mockDetectFile.mockReturnValue(isFile)
  jest
    .mocked(getSharedPayloads)
    .mockImplementation(() => (isAndroid && isFile && !mockDetectFile.mock.calls.length ? [] : [payload]))
  jest.mocked(getResolvedSharedPayloadsAsync).mockResolvedValue([resolved as ResolvedSharePayload])
  return nextShare()
}

beforeEach(() => jest.clearAllMocks())

it('reads a shared text file as a file', async () => {
  const location = isAndroid ? 'content://downloads/7' : 'file:///group/Notes.txt'
  expect(await sharePlainText(location, 'file')).toEqual({
    file: { path: expect.stringMatching(/^file:\/\/\/app\/cache\/.*\/Notes\.txt$/), mime: 'text/plain' },
  })
})

it.each(['file:///app/drafts.txt', 'content://com.app.quillory.SharingFileProvider/drafts.txt'])(
  'never reads the file at %s: refuses it as a shared file, and keeps it as plain text when shared as text',
  async (location) => {
    expect(await sharePlainText(location, 'file')).toEqual({ problem: 'private' })
    expect(await sharePlainText(location, 'text')).toEqual({ text: location })
    expect(getResolvedSharedPayloadsAsync).not.toHaveBeenCalled()
  },
)

it('reports a share that the system doesn’t let the app read', async () => {
  jest.mocked(getSharedPayloads).mockImplementation(() => {
    throw new Error('Permission denied')
  })
  expect(await nextShare()).toEqual({ problem: 'unreadable' })
})
