import { Text, type TextStyle, View } from 'react-native'
import { FontSize, Fonts } from '@/core/config'
import type { FieldMeta } from '@/core/types'
import { readable } from '@/core/ui'
import { asList, isEmpty, isOn, listAvatarName, readPath } from '@/core/values'
import type { FieldPlace } from '../../field/place'

/** In every template the name of whom a portrait shows has the place behind it. */
const nameIn = (place: FieldPlace, picture: FieldMeta): unknown => {
  const config = place.config()
  const after = Number(picture.position ?? picture.themepositionno) + 1
  const names = asList<FieldMeta>(isOn(config.isDataView) ? config.ShowColumn : config.showFields)
    .filter((field) => Number(field?.themepositionno) === after)
    .map((field) => readPath(place.record(), place.pathOf(field)))
  return names.findLast((name) => name !== undefined) ?? 'A'
}

/** In place of a missing portrait: the first letter of the given name, on that name's colour. */
export const initials = (place: FieldPlace, picture: FieldMeta, style: TextStyle) => {
  const name = nameIn(place, picture)
  if (typeof name !== 'string' || isEmpty(name.trim())) return null
  const given = name.split('.')[1]?.trim() || name.trim()
  return (
    <View
      style={[
        style,
        { alignItems: 'center', justifyContent: 'center', backgroundColor: readable(listAvatarName(name)) },
      ]}
    >
      <Text allowFontScaling={false} style={{ color: '#fff', fontSize: FontSize[16], fontFamily: Fonts.nunitoBold }}>
        {[...given][0].toUpperCase()}
      </Text>
    </View>
  )
}
