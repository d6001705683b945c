import { useSyncExternalStore } from 'react'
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
let playing: Playing | undefined
/** The user has chosen where a paused recording goes on. */
let moved = false
const followers = new Set<() => void>()

const tell = (next: Playing | undefined) => {
  playing = next
  for (const follow of [...followers]) follow()
}

const stop = (key?: string) => {
  if (key !== undefined && playing?.key !== key) return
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
    const { status } = playing!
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
    const isOwn = playing?.key === key
    if (isOwn && (playing!.status === 'playing' || playing!.status === 'loading')) {
      sound?.pause()
      tell({ ...playing!, status: 'paused' })
    } else start(key, address, isOwn && moved ? playing!.position : 0)
    moved = false
  },
  /** To a part of the recording, from 0 to 1. */
  seek(key: string, part: number) {
    if (playing?.key !== key || !playing.duration) return
    const position = Math.round(part * playing.duration)
    moved = playing.status !== 'playing'
    sound?.seek(position)
    tell({ ...playing, position })
  },
  stop,
}
const subscribe = (follow: () => void) => {
  followers.add(follow)
  return () => {
    followers.delete(follow)
  }
}

/** How the recording of this key is doing; nothing when it is not the one that the player has. */
export const usePlaying = (key: string): Playing | undefined =>
  useSyncExternalStore(subscribe, () => (playing?.key === key ? playing : undefined))
