import { useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import { gutter, Icon, Press, shadow, space, textOn, touch } from '@/core/ui'
import { asList, isOn } from '@/core/values'
import { isPressable, SelectDataViewItemBtn } from '../buttons'
import type { DataViewConfig } from '../types'
import type { RowAction } from './host'
import { useListWidth } from './listWidth'
import { ActionMenu } from './RowActions'
import { buttonColour } from './rowActionList'

/** What can be done with the list itself. */
export const headerActions = (config: DataViewConfig) =>
  asList(config.ProcessHeaderBtn)
    .filter((button) => isPressable(button) || (isOn(config.isIndicator) && isOn(config.isDataView)))
    .sort((one, other) => (Number(one.ordernum) || 0) - (Number(other.ordernum) || 0))
    .map(
      (button): RowAction => ({
        label: translate(button.processname),
        icon: button.iconname || 'plus',
        color: buttonColour(button.buttonstyle),
        run: () => SelectDataViewItemBtn(button, undefined, config),
      }),
    )

/** A phone on its side shows a single row or two. */
const lowWindow = 480

/** The way to that, over the list's lower right corner. It comes before the rows: the Tab key may never see their end. */
export const HeaderButtons = ({ actions }: { actions: RowAction[] }) => {
  const [open, setOpen] = useState(false)
  const { width } = useListWidth()
  const isLow = useWindowDimensions().height < lowWindow
  const [first] = actions
  if (!first) return null
  const accent = Colors.DEFAULT_COLOR
  const hasSeveral = actions.length > 1
  return (
    <>
      <View style={[styles.corner, { maxWidth: width }, isLow && styles.besideMenus]}>
        <Press
          label={hasSeveral ? translate('listActions') : first.label}
          style={[styles.disc, { backgroundColor: accent }]}
          onPress={() => (hasSeveral ? setOpen(true) : first.run({}))}
        >
          <Icon name={hasSeveral ? 'plus' : first.icon} color={textOn(accent)} />
        </Press>
      </View>
      {open ? <ActionMenu actions={actions} row={{}} onDone={() => setOpen(false)} /> : null}
    </>
  )
}

const styles = StyleSheet.create({
  // Over the corner of what is listed, not of a large window.
  corner: {
    position: 'absolute',
    zIndex: 1,
    bottom: space.l,
    width: '100%',
    alignSelf: 'center',
    alignItems: 'flex-end',
    paddingHorizontal: gutter,
    pointerEvents: 'box-none',
  },
  // The way to a row's actions stays free.
  besideMenus: { paddingRight: gutter + touch },
  disc: {
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    ...shadow.raised,
  },
})
