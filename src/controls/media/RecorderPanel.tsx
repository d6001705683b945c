import { StyleSheet, View } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { soundTime } from '@/core/dates'
import { translate, useLanguage } from '@/core/language'
import { Button, Icon, Press, palette, radius, solid, space, Txt, textOn } from '@/core/ui'
import type { Recorder } from './useRecorder'

/** From the round button to the end of a recording. What is done with it then is the matter of who draws this. */
export const RecorderPanel = ({ recorder }: { recorder: Recorder }) => {
  useLanguage()
  const { phase, length, start, stop, pause, resume } = recorder
  const accent = Colors.DEFAULT_COLOR
  if (phase === 'idle') {
    return (
      <View style={styles.panel}>
        <Txt style={styles.time}>{soundTime(0)}</Txt>
        <Press
          label={translate('recordAudio')}
          style={[styles.record, { backgroundColor: solid(accent) }]}
          onPress={start}
        >
          <Icon name="microphone" size={30} color={textOn(accent)} />
        </Press>
      </View>
    )
  }
  const paused = phase === 'paused'
  return (
    <View style={styles.panel}>
      <View style={styles.state}>
        <View style={[styles.light, paused && { backgroundColor: palette.edge }]} />
        <Txt kind="label" role="status">
          {translate(paused ? 'recordingPaused' : 'recordingNow')}
        </Txt>
      </View>
      <Txt style={styles.time}>{soundTime(length)}</Txt>
      <View style={styles.buttons}>
        {paused ? (
          <Button
            kind="secondary"
            icon="microphone"
            title={translate('Resume')}
            style={styles.button}
            onPress={resume}
          />
        ) : (
          <Button kind="secondary" icon="pause" title={translate('Pause')} style={styles.button} onPress={pause} />
        )}
        <Button icon="stop" title={translate('Stop')} style={styles.button} onPress={stop} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  panel: { alignItems: 'center', alignSelf: 'stretch', gap: space.m, paddingVertical: space.s },
  state: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  light: { width: 10, height: 10, borderRadius: 5, backgroundColor: palette.danger },
  time: { fontSize: 34, lineHeight: 42, fontFamily: Fonts.nunitoBold, fontVariant: ['tabular-nums'] },
  record: { width: 72, height: 72, borderRadius: radius.round, alignItems: 'center', justifyContent: 'center' },
  buttons: { flexDirection: 'row', alignSelf: 'stretch', gap: space.s },
  button: { flex: 1 },
})
