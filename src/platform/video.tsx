import { useEventListener } from 'expo'
import { useVideoPlayer, VideoView, type VideoView as View } from 'expo-video'
import { type Ref, useImperativeHandle, useRef, useState } from 'react'
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { Pic } from '@/platform/Pic'
import { ownWindowOpens } from './windows'

export interface VideoHandle {
  play(): void
  pause(): void
  /** Seconds from the start. */
  seek(position: number): void
  /** From 0 to 1. */
  setVolume(volume: number): void
  /** Goes on in a small window above other apps. */
  float(): void
}

export interface VideoProps {
  ref?: Ref<VideoHandle>
  address: string
  /** Shown until it plays. */
  poster?: string
  label: string
  /** With the buttons that the device gives its videos. */
  controls?: boolean
  startsPlaying?: boolean
  onReady?: (duration: number) => void
  onTime?: (position: number) => void
  onPlaying?: (playing: boolean) => void
  onWaiting?: (waiting: boolean) => void
  onEnd?: () => void
  onFailed?: (reason: string) => void
  style?: StyleProp<ViewStyle>
}

export const canFloat = () => true

export const Video = (props: VideoProps) => {
  const { ref, address, poster, label, controls, startsPlaying, style } = props
  const view = useRef<View>(null)
  const [started, setStarted] = useState(false)
  const closed = useRef(() => {})
  const player = useVideoPlayer(address, (own) => {
    own.timeUpdateEventInterval = 0.5
    if (startsPlaying) own.play()
  })
  useEventListener(player, 'sourceLoad', ({ duration }) => props.onReady?.(duration))
  useEventListener(player, 'timeUpdate', ({ currentTime }) => props.onTime?.(currentTime))
  useEventListener(player, 'playToEnd', () => props.onEnd?.())
  useEventListener(player, 'playingChange', ({ isPlaying }) => {
    if (isPlaying) setStarted(true)
    props.onPlaying?.(isPlaying)
  })
  useEventListener(player, 'statusChange', ({ status, error }) => {
    props.onWaiting?.(status === 'loading')
    if (status === 'error') props.onFailed?.(error?.message ?? '')
  })
  useImperativeHandle(ref, () => ({
    play: () => player.play(),
    pause: () => player.pause(),
    seek: (position) => {
      player.currentTime = position
    },
    setVolume: (volume) => {
      player.volume = volume
    },
    float: () => void view.current?.startPictureInPicture().catch(() => {}),
  }))
  return (
    <>
      <VideoView
        ref={view}
        player={player}
        accessibilityLabel={label}
        nativeControls={!!controls}
        allowsPictureInPicture
        fullscreenOptions={{ enable: !!controls, orientation: 'landscape' }}
        onFullscreenEnter={() => {
          closed.current = ownWindowOpens()
        }}
        onFullscreenExit={() => closed.current()}
        style={style}
      />
      {poster && !started ? (
        <Pic source={{ uri: poster }} resizeMode="contain" style={[StyleSheet.absoluteFill, styles.poster]} />
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({ poster: { pointerEvents: 'none' } })
