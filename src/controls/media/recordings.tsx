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

/** Hands a recording over to the form, which sends it and writes the field. */
const useTaking = (item: FieldMeta) => {
  const place = usePlace()
  const { editable } = useFieldState(item)
  return editable && place.file ? (file: AttachmentRecord) => place.file!(item, { take: file }) : undefined
}

/** A stored recording; where there is none yet, the way to make it. */
export const AudioRecorderComp = ({ item }: { item: FieldMeta }) => {
  useLanguage()
  const value = useFieldValue(item)
  const state = useFieldState(item)
  const take = useTaking(item)
  const record = async () => {
    const file = await AudioRecordModal.show()
    if (file) take?.(file)
  }
  if (isEmpty(value) && !take) return null
  return (
    <View style={[styles.field, item.containerStyle]}>
      <FieldLabel field={item} state={state} />
      <View style={styles.box}>
        {isEmpty(value) ? null : <StoredSound item={item} />}
        {take ? (
          <Button
            kind="quiet"
            icon="microphone"
            title={translate(isEmpty(value) ? 'recordAudio' : 'recordAgain')}
            onPress={record}
          />
        ) : null}
      </View>
    </View>
  )
}

/** Records within the form. What was recorded is handed over as soon as it is stopped. */
export const AudioRecorder = ({ item }: { item: FieldMeta }) => {
  useLanguage()
  const value = useFieldValue(item)
  const state = useFieldState(item)
  const take = useTaking(item)
  const recorder = useRecorder(take)
  const recorded = recorder.phase === 'recorded'
  const listens = recorded || (recorder.phase === 'idle' && !isEmpty(value))
  if (isEmpty(value) && !take) return null
  return (
    <View style={[styles.field, item.containerStyle]}>
      <FieldLabel field={item} state={state} />
      <View style={styles.box}>
        {listens && recorder.file ? (
          <SoundRow id="recorder" label={fieldLabel(item)} address={recorder.file.path!} />
        ) : listens ? (
          <StoredSound item={item} />
        ) : (
          <RecorderPanel recorder={recorder} />
        )}
        {listens && take ? (
          <Button kind="quiet" icon="undo" title={translate('recordAgain')} onPress={recorder.start} />
        ) : null}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  box: {
    paddingHorizontal: space.s,
    borderWidth: 1,
    borderColor: palette.edge,
    borderRadius: radius.m,
    backgroundColor: palette.card,
  },
})
