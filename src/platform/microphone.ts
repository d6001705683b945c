import {
  AudioModule,
  type RecordingOptions,
  RecordingPresets,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
} from 'expo-audio'
import { File } from 'expo-file-system'
import { Platform } from 'react-native'

export interface RecordedSound {
  /** The local file. */
  path: string
  size: number
  /** Under which servers keep it: the other clients know recordings by it. */
  extension: 'mp3' | 'm4a'
}
export interface Recording {
  pause(): void
  resume(): void
  /** Milliseconds so far. */
  length(): number
  stop(): Promise<RecordedSound>
  /** Lets the microphone go and keeps nothing. */
  discard(): void
}

const extension = Platform.OS === 'ios' ? 'm4a' : 'mp3'

/** Starts to record; null when the user does not allow it. Fails where there is no microphone. */
export const startRecording = async (): Promise<Recording | null> => {
  const { granted } = await requestRecordingPermissionsAsync()
  if (!granted) return null
  await setAudioModeAsync({ playsInSilentMode: true, allowsRecording: true })
  const { ios, android, ...shared } = RecordingPresets.HIGH_QUALITY
  const own = Platform.OS === 'ios' ? ios : android
  const recorder = new AudioModule.AudioRecorder({
    ...shared,
    ...own,
    extension: `.${extension}`,
  } as Partial<RecordingOptions>)
  await recorder.prepareToRecordAsync()
  recorder.record()
  const end = async () => {
    await recorder.stop()
    await setAudioModeAsync({ playsInSilentMode: true, allowsRecording: false })
  }
  return {
    pause: () => recorder.pause(),
    resume: () => recorder.record(),
    length: () => Math.floor(recorder.currentTime * 1000),
    stop: async () => {
      await end()
      const path = recorder.uri
      if (!path) throw new Error('Nothing was recorded')
      return { path, size: new File(path).size ?? 0, extension }
    },
    discard: () => void end().catch(() => {}),
  }
}
