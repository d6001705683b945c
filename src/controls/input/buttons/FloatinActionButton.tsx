import { StyleSheet } from 'react-native'
import { Colors } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Icon, Press, shadow, textOn } from '@/core/ui'

/** The round button of a field. Who shows it says where it floats. */
export const FloatinActionButton = ({ item, handlePress }: { item: FieldMeta; handlePress: () => unknown }) => {
  useLanguage()
  const accent = Colors.DEFAULT_COLOR
  return (
    <Press
      label={translate(item.labelname || 'add')}
      testID="float-button"
      style={[styles.button, { backgroundColor: accent }, item.containerStyle, item.style]}
      onPress={() => handlePress()}
    >
      <Icon name={item.iconname || 'plus'} size={18} color={textOn(accent)} />
    </Press>
  )
}

const size = 56
const styles = StyleSheet.create({
  button: {
    width: size,
    height: size,
    borderRadius: size / 2,
    alignItems: 'center',
    justifyContent: 'center',
    ...shadow.raised,
  },
})
