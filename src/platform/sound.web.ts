import type { Sound, SoundState } from './sound'

/** Recordings of a browser do not say how long they are: their end, once reached, tells it. */
const farAway = 1e7

export const openSound = (address: string, report: (state: SoundState) => void): Sound => {
  const audio = new Audio(address)
  let wanted = false
  let measuring = false
  const tell = (more: Partial<SoundState> = {}) => {
    if (measuring) return
    report({
      position: Math.floor(audio.currentTime * 1000),
      duration: Number.isFinite(audio.duration) ? Math.floor(audio.duration * 1000) : 0,
      playing: !audio.paused && audio.readyState > HTMLMediaElement.HAVE_CURRENT_DATA,
      ended: false,
      failed: false,
      ...more,
    })
  }
  const fail = () => tell({ playing: false, failed: true })
  const start = () => void audio.play().catch((error) => error.name === 'AbortError' || fail())
  audio.onloadedmetadata = () => {
    if (Number.isFinite(audio.duration)) return tell()
    measuring = true
    audio.currentTime = farAway
  }
  audio.ondurationchange = () => {
    if (!measuring || !Number.isFinite(audio.duration)) return
    measuring = false
    audio.currentTime = 0
    if (wanted) start()
  }
  audio.onended = () => tell({ playing: false, ended: true })
  audio.onerror = fail
  audio.onplaying = audio.onpause = audio.onwaiting = () => audio.ended || tell()
  // The element's own reports come four times a second: too few for a handle that moves.
  const timer = setInterval(() => audio.paused || audio.ended || tell(), 100)
  return {
    play: () => {
      wanted = true
      if (!measuring) start()
    },
    pause: () => {
      wanted = false
      audio.pause()
    },
    seek: (position) => {
      audio.currentTime = position / 1000
      tell()
    },
    close: () => {
      clearInterval(timer)
      audio.onloadedmetadata = audio.ondurationchange = audio.onended = audio.onerror = null
      audio.onplaying = audio.onpause = audio.onwaiting = null
      audio.pause()
      audio.removeAttribute('src')
      audio.load()
    },
  }
}
