import { requestRecordingPermissionsAsync, setAudioModeAsync } from 'expo-audio'
import { Platform } from 'react-native'
import { startRecording } from './microphone'

const mockRecorder = {
  prepareToRecordAsync: jest.fn(async () => {}),
  record: jest.fn(),
  stop: jest.fn(async () => {}),
  currentTime: 1.5,
  uri: 'file:///recording' as string | null,
}
const mockOptions = jest.fn()
jest.mock('expo-audio', () => ({
  AudioModule: {
    AudioRecorder: class {
      constructor(options: object) {
        mockOptions(options)
        Object.assign(this, mockRecorder)
      }
    },
  },
  RecordingPresets: {
    HIGH_QUALITY: {
      extension: '.m4a',
      sampleRate: 44100,
      ios: { audioQuality: 96 },
      android: { outputFormat: 'mpeg4' },
    },
  },
  requestRecordingPermissionsAsync: jest.fn(async () => ({ granted: true })),
  setAudioModeAsync: jest.fn(async () => {}),
}))
jest.mock('expo-file-system', () => ({
  File: class {
    size = 12
  },
}))

/** Whether the phone is told to listen: as long as it does, it plays through the small speaker. */
const listens = () => (jest.mocked(setAudioModeAsync).mock.lastCall![0] as { allowsRecording: boolean }).allowsRecording

test('a recording is a file under the name that other clients know, and lets the microphone go', async () => {
  const recording = (await startRecording())!
  const isIPhone = Platform.OS === 'ios'
  const extension = isIPhone ? 'm4a' : 'mp3'
  expect(mockOptions).toHaveBeenCalledWith({
    extension: `.${extension}`,
    sampleRate: 44100,
    ...(isIPhone ? { audioQuality: 96 } : { outputFormat: 'mpeg4' }),
  })
  expect([mockRecorder.record.mock.calls.length, recording.length(), listens()]).toEqual([1, 1500, true])
  expect(await recording.stop()).toEqual({ path: 'file:///recording', size: 12, extension })
  expect([mockRecorder.stop.mock.calls.length, listens()]).toEqual([1, false])
})

test('one that is thrown away lets it go, too', async () => {
  const recording = (await startRecording())!
  recording.discard()
  await new Promise(setImmediate)
  expect(listens()).toBe(false)
})

test('without permission nothing listens', async () => {
  jest.mocked(requestRecordingPermissionsAsync).mockResolvedValueOnce({ granted: false } as never)
  mockRecorder.record.mockClear()
  expect(await startRecording()).toBeNull()
  expect(mockRecorder.record).not.toHaveBeenCalled()
})
