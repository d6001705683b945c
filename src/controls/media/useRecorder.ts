import { useEffect, useRef, useState } from 'react'
import { CustomAlert } from '@/core/dialogs'
import { getToMimeType } from '@/core/files'
import { followed } from '@/core/followed'
import type { AttachmentRecord } from '@/core/types'
import { getUID } from '@/core/values'
import { type Recording, startRecording } from '@/platform/microphone'
import { isPrivatePage } from '@/platform/origin'
import type { ComingFile } from '../field'
import { audioPlayer } from './player'

interface State {
  phase: 'idle' | 'recording' | 'paused' | 'recorded'
  length: number
  file?: AttachmentRecord
}

/**
 * Records from the microphone until the user stops, or it is ended: nothing goes on listening. Without `onStopped` it keeps what
 * was recorded.
 */
export const newRecorder = (onStopped?: (sound: ComingFile) => unknown) => {
  const state = followed<State>({ phase: 'idle', length: 0 })
  let recording: Recording | undefined
  let hasEnded = false
  /** The user is being asked, or the microphone is waking up. */
  let isStarting = false

  const start = async () => {
    if (isStarting) return
    isStarting = true
    audioPlayer.stop()
    const refused = (message: string) => CustomAlert.show({ message, messageTitle: 'warning' })
    try {
      const started = await startRecording()
      if (hasEnded) return started?.discard()
      if (!started) return refused('microphoneRefused')
      recording = started
      state.change({ length: 0, phase: 'recording' })
    } catch {
      if (!hasEnded) refused(isPrivatePage() ? 'microphoneMissing' : 'pageNotPrivate')
    } finally {
      isStarting = false
    }
  }
  const soundOf = async (own: Recording): Promise<AttachmentRecord | undefined> => {
    try {
      const { path, size, extension } = await own.stop()
      const mime = getToMimeType(extension)
      return { name: `tolvarin${getUID()}.${extension}`, path, basedata: path, size, mime, type: extension }
    } catch {
      if (onStopped || !hasEnded) CustomAlert.show({ message: 'retry', messageTitle: 'warning' })
    }
  }
  const stop = async () => {
    const own = recording
    recording = undefined
    if (!own) return
    state.change({ phase: 'idle' })
    const sound = soundOf(own)
    // A save that is pressed now has to wait for it.
    if (onStopped) return onStopped(sound)
    const file = await sound
    if (file && !hasEnded) state.change({ file, phase: 'recorded' })
  }
  const actions = {
    start,
    stop,
    pause: () => {
      recording?.pause()
      state.change({ phase: 'paused' })
    },
    resume: () => {
      recording?.resume()
      state.change({ phase: 'recording' })
    },
    clear: () => {
      audioPlayer.stop()
      state.set({ phase: 'idle', length: 0 })
    },
  }
  return {
    /** The user has said something that would be lost. */
    holdsSound: () => state.now().phase !== 'idle',
    /** Whoever follows it still gets what was said until then. */
    end: () => {
      hasEnded = true
      audioPlayer.stop()
      if (onStopped) void stop()
      else recording?.discard()
    },
    /** For components. */
    use: () => {
      const { phase, ...rest } = state.use()
      useEffect(() => {
        if (phase !== 'recording') return
        const timer = setInterval(() => state.change({ length: recording?.length() ?? 0 }), 100)
        return () => clearInterval(timer)
      }, [phase])
      return { phase, ...rest, ...actions }
    },
  }
}

/** One that ends with the component: what was said until then still comes. */
export const useRecorder = (onStopped: (sound: ComingFile) => unknown) => {
  const follow = useRef(onStopped)
  follow.current = onStopped
  const [recorder] = useState(() => newRecorder((sound) => follow.current(sound)))
  useEffect(() => recorder.end, [])
  return recorder.use()
}

export type Recorder = ReturnType<typeof useRecorder>
