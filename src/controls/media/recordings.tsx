import { type ReactNode, useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { translate, useLanguage } from '@/core/language'
import type { AttachmentRecord, FieldMeta } from '@/core/types'
import { Button, palette, radius, space } from '@/core/ui'
import { isEmpty } from '@/core/values'
import { FieldLabel, fieldLabel } from '../field/FieldLabel'
import { type FieldPlace, fieldTestID, readField, usePlace } from '../field/place'
import { useFieldState, useFieldValue } from '../field/useField'
import { useUnread } from '../input/text/unread'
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
  const place = usePlace()
  const noteUnread = useUnread(place)
  // Another tab, or a notice that opens, takes the recorder away: what was said until then is sent. Of a form that is left, or a
  // row that is given up, the place takes nothing any more.
  const recorder = useRecorder((sound) => place.take?.(item, sound))
  const isRecording = recorder.phase !== 'idle'
  // The record does not have it yet: a save would go without it.
  useEffect(() => {
    if (!isRecording) return
    const name = fieldLabel(item) || translate('recordAudio')
    noteUnread(`${name}: ${translate('recordingGoesOn')}`, name)
    return () => noteUnread()
  }, [isRecording])
  // A script can lock the field meanwhile: what goes on must still have an end.
  if (isEmpty(value) && !take && !isRecording) return null
  return (
    <Framed item={item}>
      {isRecording || isEmpty(value) ? (
        <RecorderPanel recorder={recorder} />
      ) : (
        <>
          <StoredSound item={item} />
          {take ? (
            <Button kind="quiet" icon="microphone" title={translate('recordAgain')} onPress={recorder.start} />
          ) : null}
        </>
      )}
    </Framed>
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
