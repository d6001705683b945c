import type { RecordedSound, Recording } from './microphone'

/** The first one that the browser can write: what phones record is played everywhere. */
const types = ['audio/mp4;codecs=mp4a.40.2', 'audio/mp4', 'audio/webm']

const openMicrophone = async () => {
  try {
    return await navigator.mediaDevices.getUserMedia({ audio: true })
  } catch (error) {
    if ((error as Error).name === 'NotAllowedError') return null
    throw error
  }
}

export const startRecording = async (): Promise<Recording | null> => {
  const microphone = await openMicrophone()
  if (!microphone) return null
  const recorder = new MediaRecorder(microphone, {
    mimeType: types.find((type) => MediaRecorder.isTypeSupported(type)),
  })
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  let before = 0
  let since = performance.now()
  const length = () => Math.floor(before + (recorder.state === 'recording' ? performance.now() - since : 0))
  const end = () =>
    new Promise<void>((resolve) => {
      recorder.onstop = () => resolve()
      if (recorder.state === 'inactive') resolve()
      else recorder.stop()
      for (const track of microphone.getTracks()) track.stop()
    })
  recorder.start()
  return {
    length,
    pause: () => {
      before = length()
      recorder.pause()
    },
    resume: () => {
      since = performance.now()
      recorder.resume()
    },
    stop: async (): Promise<RecordedSound> => {
      await end()
      const sound = new Blob(parts, { type: recorder.mimeType })
      return { path: URL.createObjectURL(sound), size: sound.size, extension: 'mp3' }
    },
    discard: () => void end(),
  }
}
