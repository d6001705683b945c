import { memo, useId, useMemo, useRef } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { Choice, TickBox } from '@/controls/input'
import { translate } from '@/core/language'
import type { Dict } from '@/core/types'
import { Guard, Icon, Press, palette, radius, Spinner, space, Txt, touch } from '@/core/ui'
import { legible } from '@/core/ui/look'
import { isOn } from '@/core/values'
import { itemsOf, type RowItem } from './listItems'
import { RenderListItemComponent } from './RenderListItemComponent'
import { ActionStrip } from './RowActions'
import { groundOf, rowColour } from './rowLook'
import { type SharedByRows, sharedByChildren } from './sharedByRows'
import { useDeferredItem } from './useDeferredItem'
import { type Swiped, useOffset } from './useSwipe'

interface Props {
  list: SharedByRows
  item: RowItem
  swiped?: Swiped
  /** Its actions are not to be had yet. */
  hidesMenu?: boolean
}

interface MoreProps {
  list: SharedByRows
  row: { current: Dict }
  rowId: string
  /** Not removed: the finger that swipes the row may have begun here, and browsers tell its way to nobody else. */
  isAway: boolean
  /** What it is seen on, where the card is coloured. */
  ground?: string
  /** It may lie on a picture, or beside the card. */
  needsDisc: boolean
}

/** The way to a row's actions for the mouse, the keyboard and screen readers. It stays when the row changes. */
const More = memo(({ list, row, rowId, isAway, ground, needsDisc }: MoreProps) => {
  const { actions } = list.host
  // One action needs no menu, unless a slip of the finger would cost the row.
  const only = actions.length === 1 && !actions[0].isFinal ? actions[0] : undefined
  return (
    <Press
      label={only ? only.label : translate('rowActions')}
      aria-describedby={rowId}
      style={[styles.more, list.menuPlace, isAway && styles.away]}
      onPress={() => (only ? only.run(row.current) : list.openMenu(row.current))}
    >
      <Icon
        name={only?.icon ?? 'ellipsis-v'}
        size={16}
        color={ground ? legible(palette.soft, ground) : palette.soft}
        style={needsDisc && styles.onDisc}
      />
    </Press>
  )
})

/** The children that a press has opened below their row. */
const Children = ({ list, row }: { list: SharedByRows; row: Dict }) => {
  const shared = useMemo(() => sharedByChildren(list), [list])
  const items = useMemo(() => itemsOf([{ rows: row.subData ?? [] }], list.host), [row.subData, list.host])
  if (row.isLoading) return <Spinner size="small" color={palette.faint} style={styles.loading} />
  if (!items.length) return <Txt style={styles.none}>{translate('noData')}</Txt>
  return (
    <View
      role="list"
      style={[list.mainConfig !== shared.mainConfig && shared.widget.bodyStyle, styles.children]}
      // Only the list's own rows are swiped.
      onStartShouldSetResponderCapture={() => {
        list.touch('')
        return false
      }}
    >
      {items.map((item) =>
        'row' in item ? (
          <View key={item.id} role="listitem">
            <ListRow list={shared} item={item} />
          </View>
        ) : null,
      )}
    </View>
  )
}

/** A row with what stands around it: its tick, the way to its actions, and these behind it. */
export const ListRow = memo(({ list, item, swiped, hidesMenu }: Props) => {
  const { host, plan, mainConfig, widget, config, expression } = list
  const { row, index, place } = item
  const id = useId()
  const current = useRef(row)
  current.current = row
  const offset = useOffset(swiped)
  const isFiller = isOn(row.fillEmptyData)
  // Cards side by side have no room for it beside them.
  const isOver = list.areTiles || !!widget.horizontal
  const needsDisc = isOver || !!plan.background || plan.isPictured
  const actions = isFiller ? [] : host.actions
  const drawCard = (guarded = false) => (
    <RenderListItemComponent
      guarded={guarded}
      id={id}
      mainConfig={mainConfig}
      widget={widget}
      itemConfig={config}
      plan={plan}
      value={row}
      index={index}
      place={place}
      host={host}
      expression={expression}
      offset={offset}
      nested={list.areChildren}
      hasMenu={!!host.actions.length && !list.areTiles}
    />
  )
  // A value that cannot be drawn leaves its cell empty; it takes neither its row away nor the list.
  const card = (
    <Guard
      subject={row}
      instead={() => (
        <Guard subject={row} instead={() => <Txt style={styles.broken}>{translate('rowBroken')}</Txt>}>
          {drawCard(true)}
        </Guard>
      )}
    >
      {drawCard()}
    </Guard>
  )
  const own = (
    <>
      {swiped ? (
        <ActionStrip
          actions={actions}
          row={row}
          look={widget.hiddenItemStyle as ViewStyle}
          onMore={() => list.openMenu(row)}
          onDone={list.closeSwipe}
        />
      ) : null}
      {host.tick ? (
        <View style={isOver ? styles.grown : styles.ticked}>
          <Choice
            role="checkbox"
            label={translate('choose')}
            aria-labelledby={id}
            {...(host.ticksByPress && { tabIndex: -1, 'aria-hidden': true })}
            on={row.checkType === true}
            locked={isFiller}
            style={
              isOver
                ? styles.tickOver
                : [styles.tick, { marginTop: list.menuPlace.top, marginBottom: list.menuPlace.bottom }]
            }
            onPress={() => host.tick!(row)}
          >
            <TickBox on={row.checkType === true} />
          </Choice>
          <View style={isOver ? styles.grown : styles.card}>{card}</View>
        </View>
      ) : (
        card
      )}
      {actions.length && !hidesMenu ? (
        <More
          list={list}
          row={current}
          rowId={id}
          isAway={!!swiped}
          needsDisc={needsDisc}
          ground={
            needsDisc ? undefined : groundOf(rowColour(row, widget, !!list.areChildren) ?? widget.itemStyle, widget)
          }
        />
      ) : null}
    </>
  )
  if (!widget.subWidget) return own
  return (
    <>
      <View>{own}</View>
      {row.isLoading || row.subData ? <Children list={list} row={row} /> : null}
    </>
  )
})

/** A row of a long list: when many come at once, some keep what they show until the next frames. */
export const RowInTurn = ({ item, ...rest }: Props) => {
  const drawn = useDeferredItem(item)
  return drawn ? <ListRow item={drawn} {...rest} /> : <View style={styles.unborn} />
}

const styles = StyleSheet.create({
  broken: { padding: space.l, color: palette.soft },
  // Beside each other, rows without a width would all be in sight at once.
  unborn: { height: 100, minWidth: 100 },
  loading: { padding: space.m },
  none: { padding: space.m, color: palette.soft, textAlign: 'center' },
  // Templates may reckon with a screen of their own.
  children: { minHeight: 0, paddingTop: 0, paddingHorizontal: 0, marginLeft: space.l },
  // What lies behind a row that was swiped away can be pressed.
  ticked: { flexDirection: 'row', alignItems: 'center', pointerEvents: 'box-none' },
  // Reaches into the free edge of the page: a finger needs more room than the box.
  tick: {
    width: touch,
    minHeight: touch,
    marginLeft: 36 - touch,
    paddingLeft: touch - 36,
    alignItems: 'flex-start',
    justifyContent: 'center',
    // The list ends here.
    outlineOffset: -2,
  },
  tickOver: {
    position: 'absolute',
    zIndex: 1,
    width: touch,
    height: touch,
    alignItems: 'center',
    justifyContent: 'center',
  },
  grown: { flexGrow: 1, pointerEvents: 'box-none' },
  card: { flex: 1, minWidth: 0, pointerEvents: 'box-none' },
  away: { display: 'none' },
  onDisc: {
    width: 28,
    lineHeight: 28,
    borderRadius: radius.round,
    overflow: 'hidden',
    backgroundColor: 'rgba(255, 255, 255, 0.75)',
  },
  more: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    width: touch,
    alignItems: 'flex-end',
    justifyContent: 'center',
  },
})
