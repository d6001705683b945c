import { memo } from 'react'
import { StyleSheet, type TextStyle, View } from 'react-native'
import { useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Html, OnItsOwn } from '@/core/ui'
import { checkHtml, isOn, withTags } from '@/core/values'
import { type FieldPlace, fieldTestID, usePlace } from '../../field/place'
import type { ControlProps } from '../../field/registry'
import { useWatched } from '../../field/useField'
import { named } from '../named'
import { isSimple } from '../richText'
import { shownText } from './shownText'
import { textStyles } from './textStyles'
import { plainLayout, textVariants } from './variants'

interface Props extends ControlProps {
  /** A member of the field to show in place of the record's value. */
  valueField?: string
  nativeID?: string
}

const draw = (place: FieldPlace, item: FieldMeta, text: string, override?: TextStyle) => {
  const isRich = checkHtml(text)
  if (isRich) {
    const html = withTags(text)
    if (place.kind === 'listRow' && isSimple(html)) {
      return plainLayout({ field: item, text: html, place, record: place.record(), override, isRich })
    }
    return <Html html={html} style={StyleSheet.flatten([textStyles.default, item.style, override])} />
  }
  const layout = textVariants.of(item.rendertype) ?? plainLayout
  const showsState = place.kind === 'groupRow' || isOn(place.config().isDataView)
  return layout({ field: item, text, place, record: place.record(), override, showsState })
}

const LiveText = ({ item, expressionControl, valueField, nativeID }: Props) => {
  useLanguage()
  const place = usePlace()
  const text = useWatched(() => shownText(place, item, valueField))
  useWatched(() => {
    const { color, wfmstatuscolor, rowcolor } = place.record()
    return { color, wfmstatuscolor, rowcolor }
  })
  const testID = fieldTestID(place, item)
  const drawn = draw(place, item, text, expressionControl)
  if (place.kind === 'groupRow') return named(drawn, testID, nativeID)
  // Its colours were chosen for where it stands.
  return (
    <View testID={testID}>
      <OnItsOwn>{drawn}</OnItsOwn>
    </View>
  )
}

/**
 * The text of a list's cell. The rows of a list are drawn anew when they change, so their cells watch nothing; long lists
 * draw their texts by this function, without a component for each.
 */
export const textCell = (place: FieldPlace, item: FieldMeta, valueField?: string) =>
  draw(place, item, shownText(place, item, valueField))

/** A value that is only read. */
export const RenderText = memo((props: Props) => {
  const place = usePlace()
  return place.kind === 'listRow' ? textCell(place, props.item, props.valueField) : <LiveText {...props} />
})
