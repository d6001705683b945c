import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { translate, useLanguage } from '@/core/language'
import type { AttachmentRecord, FieldMeta } from '@/core/types'
import { Button, palette, radius, space } from '@/core/ui'
import { isEmpty } from '@/core/values'
import { FieldLabel, fieldLabel } from '../field/FieldLabel'
import { type FieldPlace, fieldTestID, readField, usePlace } from '../field/place'
import { useFieldState, useFieldValue } from '../field/useField'
import { AudioRecordModal } from './AudioRecordModal'
import { mediaAddress } from './address'
import { RecorderPanel } from './RecorderPanel'
import { SoundRow } from './SoundRow'
import { useRecorder } from './useRecorder'

/** Tells the row of one field and record from all others. */
const soundId = (place: FieldPlace, field: FieldMeta) => {
  const { id, rowsIndex } = place.record()
  return `${fieldTestID(place, field)} ${id ?? rowsIndex ?? ''}`
}

/** What the field holds, as a line that plays it. */
export const StoredSound = ({ item }: { item: FieldMeta }) => {
  const place = usePlace()
  return <SoundRow id={soundId(place, item)} label={fieldLabel(item)} address={mediaAddress(readField(place, item))} />
}

/** Recordings of forms can be made and replaced; those of lists are only played. */
const useTaking = (item: FieldMeta) => {
  const place = usePlace()
  const { editable } = useFieldState(item)
  return editable && place.take ? (file: AttachmentRecord) => place.take!(item, file) : undefined
}

const Framed = ({ item, children }: { item: FieldMeta; children: ReactNode }) => (
  <View style={[styles.field, item.containerStyle]}>
    <FieldLabel field={item} state={useFieldState(item)} />
    <View style={styles.box}>{children}</View>
  </View>
)

/** A stored recording; where there is none yet, the way to make it. */
export const AudioRecorderComp = ({ item }: { item: FieldMeta }) => {
  useLanguage()
  const value = useFieldValue(item)
  const take = useTaking(item)
  if (isEmpty(value) && !take) return null
  return (
    <Framed item={item}>
      {isEmpty(value) ? null : <StoredSound item={item} />}
      {take ? (
        <Button
          kind="quiet"
          icon="microphone"
          title={translate(isEmpty(value) ? 'recordAudio' : 'recordAgain')}
          onPress={() => AudioRecordModal.show(take)}
        />
      ) : null}
    </Framed>
  )
}

/** Records within the form. What was recorded is sent as soon as it is stopped. */
export const AudioRecorder = ({ item }: { item: FieldMeta }) => {
  useLanguage()
  const value = useFieldValue(item)
  const take = useTaking(item)
  const recorder = useRecorder(async (file) => {
    if (await take?.(file)) recorder.clear()
  })
  const { phase, file, start } = recorder
  if (isEmpty(value) && !take) return null
  // It did not arrive: it can still be heard, and sent.
  if (phase === 'recorded' && file) {
    return (
      <Framed item={item}>
        <SoundRow id="recorder" label={fieldLabel(item)} address={file.path!} />
        <View style={styles.buttons}>
          <Button kind="quiet" icon="undo" title={translate('recordAgain')} onPress={start} />
          <Button
            kind="quiet"
            icon="paper-plane"
            title={translate('sendRecording')}
            onPress={async () => {
              if (await take?.(file)) recorder.clear()
            }}
          />
        </View>
      </Framed>
    )
  }
  return (
    <Framed item={item}>
      {phase === 'idle' && !isEmpty(value) ? (
        <>
          <StoredSound item={item} />
          {take ? <Button kind="quiet" icon="microphone" title={translate('recordAgain')} onPress={start} /> : null}
        </>
      ) : (
        <RecorderPanel recorder={recorder} />
      )}
    </Framed>
  )
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  buttons: { flexDirection: 'row', justifyContent: 'space-between' },
  box: {
    paddingHorizontal: space.s,
    borderWidth: 1,
    borderColor: palette.edge,
    borderRadius: radius.m,
    backgroundColor: palette.card,
  },
})
