import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Fonts } from '@/core/config'
import { minutesAndSeconds, secondsOf } from '@/core/dates'
import { showToast } from '@/core/dialogs'
import { translate, useLanguage } from '@/core/language'
import { CloseButton, Icon, Press, radius, Spinner, space, Txt, touch } from '@/core/ui'
import { canFloat, Video, type VideoHandle } from '@/platform/video'
import { audioPlayer } from './player'
import { SeekBar } from './SeekBar'
import type { VideoContent } from './VideoPlayerModal'

const volumes = [0.5, 1]

const Round = ({ icon, label, onPress }: { icon: string; label: string; onPress: () => void }) => (
  <Press label={translate(label)} style={styles.round} onPress={onPress}>
    <Icon name={icon} size={18} color="#fff" />
  </Press>
)

interface Props extends VideoContent {
  onClose: () => void
}

const VideoPlayerView = ({ address, record, onClose }: Props) => {
  useLanguage()
  useEffect(() => audioPlayer.stop(), [])
  const { top, bottom } = useSafeAreaInsets()
  const video = useRef<VideoHandle>(null)
  const [playing, setPlaying] = useState(true)
  const [waiting, setWaiting] = useState(true)
  const [duration, setDuration] = useState(0)
  const [position, setPosition] = useState(0)
  const [volume, setVolume] = useState(1)
  const [choosesVolume, setChoosesVolume] = useState(false)
  const time = `${minutesAndSeconds(position)} / ${minutesAndSeconds(duration)}`
  const seek = (part: number) => {
    // At the very end there is nothing to go on with.
    if (part >= 1 && !waiting) return video.current?.pause()
    setPosition(part * duration)
    video.current?.seek(part * duration)
  }
  return (
    <View style={styles.window}>
      <Video
        ref={video}
        address={address}
        label={translate('video')}
        startsPlaying
        style={styles.video}
        onReady={(length) => {
          setDuration(length)
          const start = secondsOf(record?.starttime)
          if (start) video.current?.seek(start)
        }}
        onTime={setPosition}
        onPlaying={setPlaying}
        onWaiting={setWaiting}
        onEnd={() => {
          setPlaying(false)
          video.current?.seek(0)
        }}
        onFailed={() => {
          showToast(translate('cannotPlay'))
          onClose()
        }}
      />
      {waiting ? (
        <Spinner color="#fff" style={[StyleSheet.absoluteFill, styles.waiting]} label={translate('wait')} />
      ) : null}
      <View style={[styles.close, { top: top + space.s }]}>
        <CloseButton color="#fff" onPress={onClose} />
      </View>
      <View style={[styles.controls, { bottom: bottom + space.l }]}>
        <View style={styles.line}>
          <SeekBar
            label={translate('video')}
            text={time}
            color="#fff"
            value={duration ? position / duration : 0}
            disabled={!duration}
            onSeek={seek}
          />
          <Txt kind="label" style={styles.time}>
            {time}
          </Txt>
        </View>
        <View style={[styles.line, styles.buttons]}>
          {canFloat() ? (
            <Round icon="closed-captioning" label="smallWindow" onPress={() => video.current?.float()} />
          ) : null}
          <Round
            icon={playing ? 'pause' : 'play'}
            label={playing ? 'Pause' : 'Play'}
            onPress={() => (playing ? video.current?.pause() : video.current?.play())}
          />
          {choosesVolume ? (
            volumes.map((each) => (
              <Press
                key={each}
                aria-selected={each === volume}
                style={styles.volume}
                onPress={() => {
                  video.current?.setVolume(each)
                  setVolume(each)
                  setChoosesVolume(false)
                }}
              >
                <Txt style={[styles.white, each === volume && { fontFamily: Fonts.nunitoBold }]}>{each * 100}%</Txt>
              </Press>
            ))
          ) : (
            <Round icon="volume-up" label="volume" onPress={() => setChoosesVolume(true)} />
          )}
        </View>
      </View>
    </View>
  )
}

const onDark = 'rgba(255, 255, 255, 0.2)'
const styles = StyleSheet.create({
  window: { flex: 1, backgroundColor: '#000' },
  video: { flex: 1 },
  waiting: { pointerEvents: 'none' },
  close: { position: 'absolute', right: space.s, borderRadius: radius.round, backgroundColor: onDark },
  controls: { position: 'absolute', left: space.l, right: space.l, gap: space.s },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  buttons: { justifyContent: 'center', gap: space.l },
  time: { color: '#fff', fontVariant: ['tabular-nums'] },
  white: { color: '#fff' },
  round: {
    width: touch,
    height: touch,
    borderRadius: radius.round,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: onDark,
  },
  volume: { minWidth: 56, minHeight: touch, alignItems: 'center', justifyContent: 'center' },
})
export default VideoPlayerView
