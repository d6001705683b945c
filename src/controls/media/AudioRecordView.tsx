import { StyleSheet, View } from 'react-native'
import { translate } from '@/core/language'
import { Button, gutter, space } from '@/core/ui'
import type { RecorderContent } from './AudioRecordModal'
import { RecorderPanel } from './RecorderPanel'
import { SoundRow } from './SoundRow'
import { newRecorder } from './useRecorder'

const AudioRecordView = ({ content, onClose }: { content: RecorderContent; onClose: () => void }) => {
  content.recorder ??= newRecorder()
  const recorder = content.recorder.use()
  const { file } = recorder
  return (
    <View style={styles.body}>
      {recorder.phase === 'recorded' && file ? (
        <>
          <SoundRow id="recorder" address={file.path!} />
          <View style={styles.buttons}>
            <Button
              kind="secondary"
              icon="undo"
              title={translate('recordAgain')}
              style={styles.button}
              onPress={recorder.clear}
            />
            <Button
              icon="paper-plane"
              title={translate('sendRecording')}
              style={styles.button}
              onPress={() => {
                content.take(file)
                onClose()
              }}
            />
          </View>
        </>
      ) : (
        <RecorderPanel recorder={recorder} />
      )}
    </View>
  )
}

export default AudioRecordView

const styles = StyleSheet.create({
  body: { minHeight: 200, justifyContent: 'center', gap: space.l, paddingHorizontal: gutter, paddingBottom: space.m },
  buttons: { flexDirection: 'row', gap: space.s },
  button: { flex: 1 },
})
