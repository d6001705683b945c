import { StyleSheet, View } from 'react-native'
import { setFieldValue } from '@/core/display'
import { translate, useLanguage } from '@/core/language'
import { Html, palette, space, Txt } from '@/core/ui'
import { asList, checkHtml, isEmpty, isObject, withTags } from '@/core/values'
import { Pic } from '@/platform/Pic'
import { FieldLabel, fieldLabel } from './FieldLabel'
import { fieldTestID, usePlace } from './place'
import type { ControlProps } from './registry'
import { useFieldValue } from './useField'

/** A field without a control of its own: its name and its value, as far as that can be read. */
export const PlainValue = ({ item }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const value = useFieldValue(item)
  const chosen = useFieldValue(item, 'combo')?.name
  const text = isObject(value) ? (value.name ?? asList(value).length) : setFieldValue(value, item, place.record())
  const shown = isEmpty(value) ? '' : String(chosen ?? text ?? '')
  return (
    <View testID={fieldTestID(place, item)} style={styles.field}>
      <FieldLabel field={item} />
      {/^data:image\//.test(shown) ? (
        <Pic alt={fieldLabel(item)} source={{ uri: shown }} resizeMode="contain" style={styles.picture} />
      ) : checkHtml(shown) ? (
        <Html html={withTags(shown)} />
      ) : (
        <Txt style={!shown && { color: palette.faint }}>{shown || translate('noData')}</Txt>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs, paddingVertical: space.xs },
  picture: { height: 150 },
})
