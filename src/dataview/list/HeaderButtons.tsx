import { useState } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import { useSlice } from '@/core/store'
import { Icon, Press, palette, shadow, space, textOn } from '@/core/ui'
import { asList } from '@/core/values'
import { SelectDataViewItemBtn } from '../buttons'
import type { DataViewConfig } from '../types'
import type { RowAction } from './host'
import { ActionMenu } from './RowActions'
import { colourOf } from './rowActionList'

/** What can be done with the list itself, over its lower right corner. A browser has no pull to refresh. */
export const HeaderButtons = ({ config, refresh }: { config: DataViewConfig; refresh?: () => void }) => {
  const { floatButtonRef } = useSlice('floatButtonReducer')
  const [open, setOpen] = useState(false)
  const actions = asList(config.ProcessHeaderBtn)
    .sort((one, other) => (Number(one.ordernum) || 0) - (Number(other.ordernum) || 0))
    .map(
      (button): RowAction => ({
        label: translate(button.processname),
        icon: button.iconname || 'plus',
        color: colourOf(button.buttonstyle),
        run: () => SelectDataViewItemBtn(button, undefined, config),
      }),
    )
  // Several ticked rows have a strip of their own there.
  if (floatButtonRef === -2) return null
  const [first] = actions
  const accent = Colors.DEFAULT_COLOR
  return (
    <View pointerEvents="box-none" style={styles.corner}>
      {refresh && Platform.OS === 'web' ? (
        <Press label={translate('refresh')} style={[styles.disc, styles.small]} onPress={refresh}>
          <Icon name="redo" size={15} />
        </Press>
      ) : null}
      {first ? (
        <Press
          label={actions.length > 1 ? translate('listActions') : first.label}
          style={[styles.disc, { backgroundColor: accent }]}
          onPress={() => (actions.length > 1 ? setOpen(true) : first.run({}))}
        >
          <Icon name={actions.length > 1 ? 'plus' : first.icon} color={textOn(accent)} />
        </Press>
      ) : null}
      {open ? <ActionMenu actions={actions} row={{}} onDone={() => setOpen(false)} /> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  corner: { position: 'absolute', right: space.l, bottom: space.l, alignItems: 'center', gap: space.m },
  disc: {
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    ...shadow.raised,
  },
  small: { width: 44, height: 44, backgroundColor: palette.card },
})
