import { useEffect, useRef, useState } from 'react'
import { CustomAlert } from '@/core/dialogs'
import { getToMimeType } from '@/core/files'
import type { AttachmentRecord } from '@/core/types'
import { getUID } from '@/core/values'
import { type Recording, startRecording } from '@/platform/microphone'
import { isPrivatePage } from '@/platform/origin'
import { audioPlayer } from './player'

type Phase = 'idle' | 'recording' | 'paused' | 'recorded'

/** Records from the microphone until the user stops, or leaves: nothing goes on listening. */
export const useRecorder = (onStopped?: (file: AttachmentRecord) => unknown) => {
  const [phase, setPhase] = useState<Phase>('idle')
  const [length, setLength] = useState(0)
  const [file, setFile] = useState<AttachmentRecord>()
  const recording = useRef<Recording | null>(null)
  const gone = useRef(false)
  /** The user is being asked, or the microphone is waking up. */
  const starting = useRef(false)

  useEffect(() => {
    gone.current = false
    return () => {
      gone.current = true
      recording.current?.discard()
      audioPlayer.stop()
    }
  }, [])
  useEffect(() => {
    if (phase !== 'recording') return
    const timer = setInterval(() => setLength(recording.current?.length() ?? 0), 100)
    return () => clearInterval(timer)
  }, [phase])

  const start = async () => {
    if (starting.current) return
    starting.current = true
    audioPlayer.stop()
    const refused = (message: string) => CustomAlert.show({ message, messageTitle: 'warning' })
    try {
      const started = await startRecording()
      if (gone.current) return started?.discard()
      if (!started) return refused('microphoneRefused')
      recording.current = started
      setLength(0)
      setPhase('recording')
    } catch {
      if (!gone.current) refused(isPrivatePage() ? 'microphoneMissing' : 'pageNotPrivate')
    } finally {
      starting.current = false
    }
  }
  const stop = async () => {
    const own = recording.current
    recording.current = null
    if (!own) return
    setPhase('idle')
    try {
      const { path, size, extension } = await own.stop()
      const mime = getToMimeType(extension)
      const recorded = { name: `tolvarin${getUID()}.${extension}`, path, basedata: path, size, mime, type: extension }
      if (gone.current) return
      setFile(recorded)
      setPhase('recorded')
      onStopped?.(recorded)
    } catch {
      if (!gone.current) CustomAlert.show({ message: 'retry', messageTitle: 'warning' })
    }
  }
  return {
    phase,
    length,
    file,
    start,
    stop,
    pause: () => {
      recording.current?.pause()
      setPhase('paused')
    },
    resume: () => {
      recording.current?.resume()
      setPhase('recording')
    },
    clear: () => {
      audioPlayer.stop()
      setFile(undefined)
      setLength(0)
      setPhase('idle')
    },
  }
}

export type Recorder = ReturnType<typeof useRecorder>
