import { memo } from 'react'
import { View } from 'react-native'
import { Colors } from '@/core/config'
import { useLanguage } from '@/core/language'
import { Icon, Press, readable } from '@/core/ui'
import { colourIn, isOn } from '@/core/values'
import { openLink } from '@/platform/links'
import { fieldTestID, readField, usePlace } from '../../field/place'
import type { ControlProps } from '../../field/registry'
import { useWatched } from '../../field/useField'
import { translated, words } from '../words'
import { colourOf, iconOf } from './parts'
import { textStyles } from './textStyles'

/** A link: the field's label, which opens the value. */
export const TextUrl = memo(({ item, expressionControl }: ControlProps) => {
  const place = usePlace()
  useLanguage()
  const edge = useWatched(() => colourIn(place.record().wfmstatuscolor))
  const rowColour = useWatched(() => colourOf(place.record().rowcolor))
  const color = (isOn(item.rowcolor) && rowColour) || item.style?.color || readable(Colors.DEFAULT_COLOR)
  const icon = iconOf(item)
  return (
    <View
      testID={fieldTestID(place, item)}
      style={[textStyles.inLine, item.containerStyle, !!edge && { borderLeftColor: edge }]}
    >
      {icon ? <Icon name={icon} style={[textStyles.icon, item.iconStyle]} /> : null}
      <Press role="link" style={textStyles.link} onPress={() => void openLink(readField(place, item))}>
        {words(translated(item.labelname), [textStyles.default, item.style, expressionControl, { color }])}
      </Press>
    </View>
  )
})
