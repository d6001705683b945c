import { createAudioPlayer, setAudioModeAsync } from 'expo-audio'

/** Milliseconds; the duration is 0 until it is known. */
export interface SoundState {
  position: number
  duration: number
  playing: boolean
  ended: boolean
  failed: boolean
}
export interface Sound {
  play(): void
  pause(): void
  seek(position: number): void
  /** Ends it for good: it reports nothing more. */
  close(): void
}

/** A recording at an address, ready to play. */
export const openSound = (address: string, report: (state: SoundState) => void): Sound => {
  const player = createAudioPlayer({ uri: address }, { updateInterval: 100 })
  const following = player.addListener('playbackStatusUpdate', (status) =>
    report({
      position: Math.floor(status.currentTime * 1000),
      duration: Math.floor(status.duration * 1000),
      playing: status.playing,
      ended: status.didJustFinish,
      failed: !!status.error,
    }),
  )
  return {
    play: () => {
      // Not before: who only asks how long it is disturbs no recording.
      void setAudioModeAsync({ playsInSilentMode: true, allowsRecording: false }).catch(() => {})
      player.play()
    },
    pause: () => player.pause(),
    seek: (position) => void player.seekTo(position / 1000).catch(() => {}),
    close: () => {
      following.remove()
      player.remove()
    },
  }
}
