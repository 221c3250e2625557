import { startRecording } from './audio'
import { NotPermitted } from './permissions'

const mockPhone = { allowsMicrophone: false, answer: true, questions: 0 }

jest.mock('expo-audio', () => ({
  RecordingPresets: { HIGH_QUALITY: {} },
  setAudioModeAsync: async () => undefined,
  getRecordingPermissionsAsync: async () => ({ granted: mockPhone.allowsMicrophone }),
  requestRecordingPermissionsAsync: async () => {
    mockPhone.questions += 1
    mockPhone.allowsMicrophone = mockPhone.answer
    return { granted: mockPhone.answer }
  },
  AudioModule: {
    AudioRecorder: class {
      uri = 'file:///note.m4a'
      async prepareToRecordAsync() {}
      record() {}
      async stop() {}
      release() {}
    },
  },
}))

it('asks for the microphone at the first press only, and records from the second on', async () => {
  expect(await startRecording()).toBeUndefined()
  for (let press = 2; press < 4; press++) expect(await (await startRecording())?.stop()).toBe('file:///note.m4a')
  // On Android 15 and older each request pauses the app, which would stop the recorder.
  expect(mockPhone.questions).toBe(1)
})

it('rejects when the user doesn’t allow the microphone', async () => {
  Object.assign(mockPhone, { allowsMicrophone: false, answer: false })
  await expect(startRecording()).rejects.toEqual(new NotPermitted('microphone'))
})
