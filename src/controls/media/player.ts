import { useSyncExternalStore } from 'react'
import { followed } from '@/core/followed'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { openSound, type Sound } from '@/platform/sound'

/** What sounds now, or did until a moment ago. */
interface Playing {
  /** Which row, or window, plays it. */
  key: string
  status: 'loading' | 'playing' | 'paused' | 'ended' | 'failed'
  /** Milliseconds. */
  position: number
  duration: number
}

let sound: Sound | undefined
const { now: playing, set: tell, subscribe } = followed<Playing | undefined>(undefined)
/** The user has chosen where a paused recording goes on. */
let moved = false

const stop = (key?: string) => {
  if (key !== undefined && playing()?.key !== key) return
  sound?.close()
  sound = undefined
  tell(undefined)
}

/** Starts a recording from its beginning, or from a place in it. Whatever else sounds stops. */
const start = (key: string, address: string, from = 0) => {
  stop()
  const ticket = screenTicket()
  tell({ key, status: 'loading', position: from, duration: 0 })
  const own = openSound(address, ({ position, duration, playing: sounds, ended, failed }) => {
    if (sound !== own) return
    // The screen that the row stood on is gone.
    if (!isCurrentTicket(ticket)) return stop()
    const { status } = playing()!
    // Silent before it has begun, it loads; silent later, it pauses.
    const silent = status === 'playing' ? 'paused' : status
    const next = failed ? 'failed' : ended ? 'ended' : sounds ? 'playing' : silent
    tell({ key, status: next, position: ended ? 0 : position, duration })
  })
  sound = own
  if (from) own.seek(from)
  own.play()
}

/** The one player of the app: rows, recorders and windows share it, each under its own key. */
export const audioPlayer = {
  /** A press on the row's button. After a pause a recording starts over. */
  press(key: string, address: string) {
    const isOwn = playing()?.key === key
    if (isOwn && ['playing', 'loading'].includes(playing()!.status)) {
      sound?.pause()
      tell({ ...playing()!, status: 'paused' })
    } else start(key, address, isOwn && moved ? playing()!.position : 0)
    moved = false
  },
  /** To a part of the recording, from 0 to 1. */
  seek(key: string, part: number) {
    const now = playing()
    if (now?.key !== key || !now.duration) return
    const position = Math.round(part * now.duration)
    moved = now.status !== 'playing'
    sound?.seek(position)
    tell({ ...now, position })
  },
  stop,
}

/** How the recording of this key is doing; nothing when it is not the one that the player has. */
export const usePlaying = (key: string): Playing | undefined =>
  useSyncExternalStore(subscribe, () => {
    const now = playing()
    return now?.key === key ? now : undefined
  })
