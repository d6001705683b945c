import { StyleSheet, View } from 'react-native'
import { setFieldValue } from '@/core/display'
import { translate, useLanguage } from '@/core/language'
import { palette, space, Txt } from '@/core/ui'
import { isEmpty, isObject } from '@/core/values'
import { FieldLabel } from './FieldLabel'
import { fieldTestID, readField, usePlace } from './place'
import type { ControlProps } from './registry'
import { useWatched } from './useField'

/** A field without a control of its own: its name and its value as a text. */
export const PlainValue = ({ item }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const text = useWatched((place) => {
    const value = readField(place, item)
    return isEmpty(value) || isObject(value) ? '' : String(setFieldValue(value, item, place.record()) ?? '')
  })
  return (
    <View testID={fieldTestID(place, item)} style={styles.field}>
      <FieldLabel field={item} />
      <Txt style={!text && { color: palette.faint }}>{text || translate('noData')}</Txt>
    </View>
  )
}

const styles = StyleSheet.create({ field: { alignSelf: 'stretch', gap: space.xs, paddingVertical: space.xs } })
