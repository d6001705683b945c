import { useEffect, useRef, useState } from 'react'
import { CustomAlert } from '@/core/dialogs'
import { getToMimeType } from '@/core/files'
import { followed } from '@/core/followed'
import type { AttachmentRecord } from '@/core/types'
import { getUID } from '@/core/values'
import { type Recording, startRecording } from '@/platform/microphone'
import { isPrivatePage } from '@/platform/origin'
import { audioPlayer } from './player'

interface State {
  phase: 'idle' | 'recording' | 'paused' | 'recorded'
  length: number
  file?: AttachmentRecord
}

/** Records from the microphone until the user stops, or it is ended: nothing goes on listening. */
export const newRecorder = (onStopped?: (file: AttachmentRecord) => unknown) => {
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
  const stop = async () => {
    const own = recording
    recording = undefined
    if (!own) return
    state.change({ phase: 'idle' })
    try {
      const { path, size, extension } = await own.stop()
      const mime = getToMimeType(extension)
      const file = { name: `tolvarin${getUID()}.${extension}`, path, basedata: path, size, mime, type: extension }
      if (hasEnded) return
      state.change({ file, phase: 'recorded' })
      onStopped?.(file)
    } catch {
      if (!hasEnded) CustomAlert.show({ message: 'retry', messageTitle: 'warning' })
    }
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
    end: () => {
      hasEnded = true
      recording?.discard()
      audioPlayer.stop()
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

/** One that ends with the component. */
export const useRecorder = (onStopped?: (file: AttachmentRecord) => unknown) => {
  const follow = useRef(onStopped)
  follow.current = onStopped
  const [recorder] = useState(() => newRecorder((file) => follow.current?.(file)))
  useEffect(() => recorder.end, [])
  return recorder.use()
}

export type Recorder = ReturnType<typeof useRecorder>
