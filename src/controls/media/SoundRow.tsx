import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { soundTime } from '@/core/dates'
import { translate } from '@/core/language'
import { Icon, Press, palette, readable, Spinner, Txt, touch } from '@/core/ui'
import { useLength } from './length'
import { audioPlayer, usePlaying } from './player'
import { SeekBar } from './SeekBar'

interface Props {
  /** Tells this row from others that may play the same. */
  id: string
  address: string
  /** What it is a recording of. */
  label?: string
  style?: StyleProp<ViewStyle>
}

/** A recording in a line: its button, how far it is, and the time. */
export const SoundRow = ({ id, address, label, style }: Props) => {
  const key = `${id} ${address}`
  const now = usePlaying(key)
  const sounds = now?.status === 'playing' || now?.status === 'loading'
  const accent = readable(Colors.DEFAULT_COLOR)
  // Before it is played, and once it has ended, it says how long it is.
  const length = useLength(address)
  const time = soundTime(now?.position || (sounds ? 0 : length))
  const name = translate(sounds ? 'Pause' : 'Play')
  return (
    <View style={[styles.row, style]}>
      <Press
        label={label ? `${name}: ${label}` : name}
        aria-busy={now?.status === 'loading' || undefined}
        style={styles.button}
        onPress={() => audioPlayer.press(key, address)}
      >
        {now?.status === 'loading' ? (
          <Spinner size="small" color={accent} delay={300} />
        ) : (
          <Icon name={sounds ? 'pause-circle' : 'play-circle'} size={30} color={accent} />
        )}
      </Press>
      {now?.status === 'failed' ? (
        <Txt kind="label" role="alert" style={styles.failed}>
          {translate('cannotPlay')}
        </Txt>
      ) : (
        <>
          <SeekBar
            label={translate('audio')}
            text={time}
            value={now?.duration ? now.position / now.duration : 0}
            disabled={!now?.duration}
            onSeek={(part) => audioPlayer.seek(key, part)}
          />
          <Txt kind="label" style={styles.time}>
            {time}
          </Txt>
        </>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch', minHeight: touch },
  button: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
  // The digits change all the time: they keep their places.
  time: { width: 68, textAlign: 'right', fontFamily: Fonts.nunitoMedium, fontVariant: ['tabular-nums'] },
  failed: { flex: 1, color: palette.danger },
})
