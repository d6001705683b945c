import { memo } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { Choice, TickBox } from '@/controls/input'
import { translate } from '@/core/language'
import type { Dict } from '@/core/types'
import { Icon, Press, palette, touch } from '@/core/ui'
import type { ListProps } from './host'
import { RenderListItemComponent } from './RenderListItemComponent'
import { ActionStrip } from './RowActions'
import type { RowPlace } from './rowLook'
import type { RowPlan } from './rowPlan'
import { type Swiped, useOffset } from './useSwipe'

/** What the rows of a list have in common. It stays the same record for as long as nothing of it changes. */
export interface SharedByRows extends Omit<ListProps, 'rows'> {
  plan: RowPlan
  /** The space that the page leaves beside its rows. */
  rowStyle: ViewStyle
  touch: (id: string) => void
  closeSwipe: () => void
  openMenu: (row: Dict) => void
}

interface Props {
  list: SharedByRows
  id: string
  row: Dict
  index: number
  place: RowPlace
  swiped?: Swiped
}

/** A row with what stands around it: its tick, the way to its actions, and these behind it. */
export const ListRow = memo(({ list, id, row, index, place, swiped }: Props) => {
  const { host, plan, mainConfig, widget, config, expression } = list
  const offset = useOffset(swiped)
  const isFiller = String(row.fillEmptyData) === '1'
  const actions = isFiller ? [] : host.actions
  const only = actions.length === 1 ? actions[0] : undefined
  const card = (
    <RenderListItemComponent
      mainConfig={mainConfig}
      widget={widget}
      itemConfig={config}
      plan={plan}
      value={row}
      index={index}
      place={place}
      host={host}
      expression={expression}
    />
  )
  return (
    <>
      {swiped ? (
        <ActionStrip actions={actions} row={row} onMore={() => list.openMenu(row)} onDone={list.closeSwipe} />
      ) : null}
      <View
        style={offset ? [list.rowStyle, { transform: [{ translateX: offset }] }] : list.rowStyle}
        onStartShouldSetResponderCapture={() => {
          list.touch(actions.length ? id : '')
          return false
        }}
      >
        {host.tick ? (
          <View style={styles.ticked}>
            <Choice
              role="checkbox"
              label={translate('choose')}
              on={row.checkType === true}
              locked={isFiller}
              style={styles.tick}
              onPress={() => host.tick!(row)}
            >
              <TickBox on={row.checkType === true} />
            </Choice>
            <View style={styles.card}>{card}</View>
          </View>
        ) : (
          card
        )}
        {actions.length ? (
          // One action needs no menu.
          <Press
            label={only ? only.label : translate('rowActions')}
            style={styles.more}
            onPress={() => (only ? only.run(row) : list.openMenu(row))}
          >
            <Icon name={only?.icon ?? 'ellipsis-v'} size={14} color={palette.faint} />
          </Press>
        ) : null}
      </View>
    </>
  )
})

const styles = StyleSheet.create({
  ticked: { flexDirection: 'row', alignItems: 'center' },
  tick: { width: 36, minHeight: touch, alignItems: 'flex-start', justifyContent: 'center' },
  card: { flex: 1, minWidth: 0 },
  more: {
    position: 'absolute',
    right: 0,
    top: 0,
    bottom: 0,
    width: 28,
    alignItems: 'center',
    justifyContent: 'center',
  },
})
