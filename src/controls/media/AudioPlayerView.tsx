import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { soundTime } from '@/core/dates'
import { translate, useLanguage } from '@/core/language'
import { CloseButton, Gradient, Icon, Press, palette, radius, Spinner, solid, space, Txt, textOn } from '@/core/ui'
import type { SoundContent } from './AudioPlayer'
import { audioPlayer, usePlaying } from './player'
import { SeekBar } from './SeekBar'

const key = 'window'

interface Props extends SoundContent {
  onClose: () => void
}

const AudioPlayerView = ({ address, fileName, onClose }: Props) => {
  useLanguage()
  const now = usePlaying(key)
  useEffect(() => () => audioPlayer.stop(key), [])
  const sounds = now?.status === 'playing' || now?.status === 'loading'
  const accent = Colors.DEFAULT_COLOR
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Txt kind="label" role="heading" style={styles.title}>
          {translate('audioPlayer')}
        </Txt>
        <CloseButton onPress={onClose} />
      </View>
      <Gradient style={styles.cover}>
        <Icon name="music" size={56} color="#fff" />
      </Gradient>
      {fileName ? (
        <Txt kind="heading" numberOfLines={2} style={styles.name}>
          {fileName}
        </Txt>
      ) : null}
      {now?.status === 'failed' ? (
        <Txt role="alert" style={styles.failed}>
          {translate('cannotPlay')}
        </Txt>
      ) : (
        <View style={styles.seek}>
          <View style={styles.line}>
            <SeekBar
              label={translate('audio')}
              text={soundTime(now?.position ?? 0)}
              value={now?.duration ? now.position / now.duration : 0}
              disabled={!now?.duration}
              onSeek={(part) => audioPlayer.seek(key, part)}
            />
          </View>
          <View style={styles.times}>
            <Txt kind="label">{soundTime(now?.position ?? 0)}</Txt>
            <Txt kind="label">{soundTime(now?.duration ?? 0)}</Txt>
          </View>
        </View>
      )}
      <Press
        label={translate(sounds ? 'Pause' : 'Play')}
        style={[styles.play, { backgroundColor: solid(accent) }]}
        onPress={() => audioPlayer.press(key, address)}
      >
        {now?.status === 'loading' ? (
          <Spinner size="small" color={textOn(accent)} />
        ) : (
          <Icon name={sounds ? 'pause' : 'play'} size={28} color={textOn(accent)} />
        )}
      </Press>
    </View>
  )
}

const styles = StyleSheet.create({
  card: {
    width: 340,
    maxWidth: '100%',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderRadius: radius.l,
    backgroundColor: palette.card,
  },
  head: { flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch' },
  title: { flex: 1 },
  cover: { width: 180, height: 180, borderRadius: 90, alignItems: 'center', justifyContent: 'center' },
  name: { textAlign: 'center' },
  failed: { color: palette.danger, paddingVertical: space.l },
  seek: { alignSelf: 'stretch' },
  line: { flexDirection: 'row' },
  times: { flexDirection: 'row', justifyContent: 'space-between' },
  play: { width: 72, height: 72, borderRadius: radius.round, alignItems: 'center', justifyContent: 'center' },
})
export default AudioPlayerView
