import { View } from 'react-native'
import { type ControlProps, readField, usePlace } from '@/controls/field'
import { lower } from '@/core/values'

/** A cell without content: a strip in the colour of the row's status, or a gap. */
export const RenderEmpty = ({ item }: ControlProps) => {
  const place = usePlace()
  const isStatus = [item.name, item.paramrealpath].some((name) => lower(name) === 'wfmstatuscolor')
  const backgroundColor = (isStatus && readField(place, item)) || undefined
  return (
    <View style={[item.containerStyle, backgroundColor && { backgroundColor }]}>
      <View style={item.style} />
    </View>
  )
}
