import { useEffect, useImperativeHandle, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import type { VideoProps } from './video'

export const canFloat = () => !!document.pictureInPictureEnabled

export const Video = (props: VideoProps) => {
  const { ref, address, poster, label, controls, startsPlaying, style } = props
  const element = useRef<HTMLVideoElement>(null)
  // A browser may refuse to start a video by itself.
  const play = () => void element.current?.play().catch(() => props.onPlaying?.(false))
  const ready = (video: HTMLVideoElement) => {
    props.onReady?.(video.duration)
    if (startsPlaying) play()
  }
  // It begins to load when it is made, which can be long before it is shown: what it told by then nobody has heard.
  useEffect(() => {
    const video = element.current!
    if (video.error) props.onFailed?.(video.error.message)
    else if (video.readyState >= HTMLMediaElement.HAVE_METADATA) ready(video)
    props.onWaiting?.(video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA)
  }, [])
  useImperativeHandle(ref, () => ({
    play,
    pause: () => element.current?.pause(),
    seek: (position) => {
      if (element.current) element.current.currentTime = position
    },
    setVolume: (volume) => {
      if (element.current) element.current.volume = volume
    },
    float: () => void element.current?.requestPictureInPicture().catch(() => {}),
  }))
  return (
    <View style={style}>
      {/* biome-ignore lint/a11y/useMediaCaption: the videos of companies have none. */}
      <video
        ref={element}
        src={address}
        poster={poster}
        aria-label={label}
        controls={controls}
        controlsList="nodownload"
        playsInline
        preload="metadata"
        onLoadedMetadata={({ currentTarget }) => ready(currentTarget)}
        onTimeUpdate={({ currentTarget }) => props.onTime?.(currentTarget.currentTime)}
        onPlay={() => props.onPlaying?.(true)}
        onPause={() => props.onPlaying?.(false)}
        onLoadStart={() => props.onWaiting?.(true)}
        onWaiting={() => props.onWaiting?.(true)}
        onCanPlay={() => props.onWaiting?.(false)}
        onPlaying={() => props.onWaiting?.(false)}
        onEnded={() => props.onEnd?.()}
        onError={({ currentTarget }) => props.onFailed?.(currentTarget.error?.message ?? '')}
        style={StyleSheet.flatten(styles.video) as object}
      />
    </View>
  )
}

const styles = StyleSheet.create({ video: { width: '100%', height: '100%', backgroundColor: '#000' } })
