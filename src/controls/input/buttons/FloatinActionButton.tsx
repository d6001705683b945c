import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { useSlice } from '@/core/store'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { Icon, Press, palette, radius, shadow, space, Txt, textOn, touch } from '@/core/ui'
import { asList, isOn } from '@/core/values'

/** Actions come in groups, keyed by number; the button offers the first group's. */
const actionsOf = (groups?: Dict): Dict[] =>
  [...asList<Dict>(Object.values(groups ?? {})[0])].sort((one, other) => Number(one.ordernum) - Number(other.ordernum))

interface Props {
  item?: FieldMeta
  buttons?: Dict
  mainConfig?: ScreenConfig
  handlePress: (action?: Dict) => unknown
}

/** The round button over the lower right of a screen. Several actions open as a list above it. */
export const FloatinActionButton = ({ item = {}, buttons, mainConfig, handlePress }: Props) => {
  useLanguage()
  const { bottomTabShow } = useSlice('menuReducer')
  const [open, setOpen] = useState(false)
  const actions = actionsOf(buttons)
  const several = actions.length > 1
  const accent = Colors.DEFAULT_COLOR
  const press = () => {
    if (several) setOpen(!open)
    else if (isOn(mainConfig?.isDataView)) handlePress(actions[0])
    else handlePress()
  }
  const only = several ? undefined : actions[0]
  return (
    <View pointerEvents="box-none" style={[styles.place, bottomTabShow && styles.aboveTabs, item.containerStyle]}>
      {open
        ? actions.map((action, index) => (
            <Press key={action.id ?? index} style={styles.action} onPress={() => handlePress(action)}>
              <Txt allowFontScaling={false}>{translate(action.labelname || action.processname)}</Txt>
              <View style={[styles.disc, { backgroundColor: accent }]}>
                {action.iconname ? <Icon name={action.iconname} size={14} color={textOn(accent)} /> : null}
              </View>
            </Press>
          ))
        : null}
      <Press
        label={translate(only?.labelname || only?.processname || item.labelname || 'add')}
        testID="float-button"
        aria-expanded={several ? open : undefined}
        style={[styles.button, { backgroundColor: accent }, item.style]}
        onPress={press}
      >
        <Icon name={open ? 'times' : item.iconname || 'plus'} size={18} color={textOn(accent)} />
      </Press>
    </View>
  )
}

const size = 56
const styles = StyleSheet.create({
  place: { position: 'absolute', right: space.l, bottom: space.xl, alignItems: 'flex-end', gap: space.s },
  aboveTabs: { bottom: 80 },
  button: {
    width: size,
    height: size,
    borderRadius: size / 2,
    alignItems: 'center',
    justifyContent: 'center',
    ...shadow.raised,
  },
  action: {
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingLeft: space.l,
    paddingRight: space.xs,
    borderRadius: radius.round,
    backgroundColor: palette.card,
    ...shadow.raised,
  },
  disc: { width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
})
