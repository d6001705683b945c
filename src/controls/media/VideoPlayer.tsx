import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { showToast } from '@/core/dialogs'
import { globFunctions } from '@/core/globValue'
import { setHeight } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import { FailureBar, palette, radius, space } from '@/core/ui'
import { isEmpty } from '@/core/values'
import { Video, type VideoHandle } from '@/platform/video'
import { FieldLabel, fieldLabel } from '../field/FieldLabel'
import { fieldTestID, readField, usePlace } from '../field/place'
import { useFieldState, useWatched } from '../field/useField'
import { mediaAddress } from './address'
import { audioPlayer } from './player'
import { companionsOf, isJump } from './watching'

/** A video of the form. Where the field is locked, it can be watched but not skipped. */
export const VideoPlayer = ({ item }: { item: FieldMeta }) => {
  const place = usePlace()
  const state = useFieldState(item)
  const { value, start, end, poster } = useWatched((place) => ({
    value: readField(place, item),
    ...companionsOf(place.config(), place.record()),
  }))
  const video = useRef<VideoHandle>(null)
  const watched = useRef(0)
  /** Seconds; nothing until the video is there. */
  const [length, setLength] = useState<number>()
  const [attempt, setAttempt] = useState(0)
  const [failed, setFailed] = useState(false)
  // Fields beside it may get their values after the video has come.
  useEffect(() => {
    if (length === undefined) return
    watched.current = start
    if (start) video.current?.seek(start)
  }, [length, start])
  const isThere = !isEmpty(value)
  // The screen that follows has its clock again.
  useEffect(() => {
    if (isThere) globFunctions.setStatusbarShow?.(false)
  }, [isThere])
  if (!isThere) return null

  /** False for a jump that is not allowed: it is taken back. */
  const accept = (position: number) => {
    const jumped = isJump(watched.current, position)
    if (!jumped) watched.current = position
    else if (state.locked) video.current?.seek(watched.current)
    return !jumped || !state.locked
  }
  return (
    <View testID={fieldTestID(place, item)} style={[styles.field, item.containerStyle]}>
      <FieldLabel field={item} state={{ required: state.required }} />
      {failed ? (
        <View style={[styles.video, styles.failed, item.style]}>
          <FailureBar
            text="cannotPlay"
            onRetry={() => {
              setFailed(false)
              setLength(undefined)
              setAttempt(attempt + 1)
            }}
          />
        </View>
      ) : (
        <View style={[styles.video, item.style]}>
          <Video
            key={attempt}
            ref={video}
            address={mediaAddress(value)}
            poster={poster}
            label={fieldLabel(item)}
            controls
            style={styles.whole}
            onReady={setLength}
            onPlaying={(playing) => playing && audioPlayer.stop()}
            onTime={(position) => {
              if (position > end) video.current?.pause()
              accept(position)
            }}
            onEnd={() => {
              if (accept(length ?? 0)) void place.commit(item, {})
            }}
            onFailed={(reason) => {
              setFailed(true)
              if (reason) showToast(reason)
            }}
          />
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  video: { width: '100%', height: Math.max(200, setHeight(25)), borderRadius: radius.m, overflow: 'hidden' },
  failed: { justifyContent: 'center', backgroundColor: palette.card },
  whole: { width: '100%', height: '100%' },
})
