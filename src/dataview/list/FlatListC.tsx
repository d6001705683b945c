import { FlashList } from '@shopify/flash-list'
import { type ComponentType, type ReactElement, type ReactNode, useCallback, useMemo, useRef, useState } from 'react'
import { ScrollView, StyleSheet, View, type ViewProps } from 'react-native'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { gutter, Icon, keptValue, Press, palette, radius, sidewaysIsOurs, space, Txt, touch } from '@/core/ui'
import { isOn } from '@/core/values'
import type { WidgetTemplate } from '@/themes'
import type { ListHost, ListProps } from './host'
import { ListHeader } from './ListHeader'
import { ListRow, RowInTurn } from './ListRow'
import { type Item, itemsOf, type RowGroup } from './listItems'
import { useListWidth } from './listWidth'
import { Undrawn, useNearItems } from './nearItems'
import { stripWidth } from './RowActions'
import { readAsSeen } from './readAsSeen'
import { tabOrder } from './tabOrder'
import { useListRows } from './useListRows'
import { usePaging } from './usePaging'
import { useSwipe } from './useSwipe'

interface Props extends Omit<ListProps, 'rows'> {
  groups: RowGroup[]
  /** Stands above the rows from edge to edge, and scrolls with them. */
  above?: ReactElement
}

/** Stands above the rows of a group. */
export const GroupTitle = ({ group, widget }: { group: RowGroup; widget: WidgetTemplate }) => {
  const title = (
    <Txt kind="heading" role="heading" style={widget.titleStyle}>
      {translate(group.title)}
    </Txt>
  )
  if (!group.onPress) return <View style={styles.title}>{title}</View>
  const isOpen = !!group.rows.length
  return (
    <Press aria-expanded={isOpen} style={[styles.title, styles.folds]} onPress={group.onPress}>
      {title}
      <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} size={14} color={palette.faint} style={styles.arrow} />
    </Press>
  )
}

export const gutterOf = ({ bodyStyle = {} }: WidgetTemplate) =>
  Number(bodyStyle.paddingHorizontal ?? bodyStyle.padding ?? 0)

/** Rows without cards of their own stand on a white page: among the cards of other sections, they get one together. */
const sharesCard = ({ bodyStyle }: WidgetTemplate) =>
  isOn(globValue.layout) && bodyStyle?.backgroundColor === palette.card

/** What all lists of rows share: titles and rows in their order, how each is drawn, and how a row is moved aside. */
const useItems = (props: Props, Cell: ComponentType<ViewProps & { index: number }> = View) => {
  const { swiped, panHandlers, touch, close, catchPress } = useSwipe(
    props.widget.horizontal ? 0 : stripWidth(props.host.actions),
  )
  const host = useMemo(
    (): ListHost => ({
      ...props.host,
      press: (row, column) => (catchPress() ? undefined : props.host.press(row, column)),
    }),
    [props.host],
  )
  const latest = useRef<Item[]>([])
  const items = useMemo(() => itemsOf(props.groups, host, latest.current), [props.groups, host])
  latest.current = items

  const { shared, menu } = useListRows({ ...props, host }, { closeSwipe: close, touch })
  const draw = useCallback(
    (item: Item, Row: typeof ListRow | typeof RowInTurn = RowInTurn) =>
      'row' in item ? (
        <Row list={shared} item={item} swiped={swiped?.key === item.id ? swiped : undefined} />
      ) : (
        <GroupTitle group={item.group} widget={shared.widget} />
      ),
    [shared, swiped],
  )
  // What holds a row notices a touch on it.
  const [Holder] = useState(() => ({ index, style, ...rest }: ViewProps & { index: number }) => (
    <Cell
      {...rest}
      index={index}
      style={[style, sidewaysIsOurs]}
      onStartShouldSetResponderCapture={() => {
        const item = latest.current[index]
        touch(item && 'row' in item ? item.id : '')
        return false
      }}
    />
  ))
  return { items, shared, menu, draw, Holder, panHandlers, swiped, close }
}

/** Cards in one line that scrolls sideways. */
const SidewaysList = (props: Props) => {
  const { mainConfig, widget, dtlConfig, paging } = props
  const { ref } = usePaging<Item>(paging, widget)
  const { items, menu, draw } = useItems(props)
  const renderItem = useCallback(({ item }: { item: Item }) => draw(item), [draw])
  // Cards that are not drawn yet may turn out wider or narrower: the first one in sight tells where the user was.
  const name = `moved ${dtlConfig?.paramrealpath ?? ''}`
  const moved = keptValue<{ first: number; offset: number } | undefined>(mainConfig, name, undefined)
  const [start] = useState(moved.now)
  const noteMoved = (scrolled: number) => {
    const list = ref.current
    const first = list?.getFirstVisibleIndex() ?? 0
    const card = list?.getLayout(first)
    if (card) moved.set({ first, offset: scrolled - card.x - list!.getFirstItemOffset() })
  }
  const { paddingTop, paddingBottom } = widget.bodyStyle ?? {}
  return (
    <View {...tabOrder(props.host)}>
      {props.above}
      <FlashList
        horizontal
        keyboardShouldPersistTaps="handled"
        data={items}
        renderItem={renderItem}
        keyExtractor={idOf}
        getItemType={kindOf}
        showsHorizontalScrollIndicator={false}
        onEndReached={paging?.next}
        ref={ref}
        initialScrollIndex={start && Math.min(start.first, items.length - 1)}
        initialScrollIndexParams={{ viewOffset: start?.offset }}
        onScroll={({ nativeEvent }) => {
          noteMoved(nativeEvent.contentOffset.x)
          readAsSeen(ref)
        }}
        contentContainerStyle={{ paddingHorizontal: gutterOf(widget), paddingTop, paddingBottom }}
      />
      {items.length ? null : props.empty}
      {menu}
    </View>
  )
}

/** Rows one below the other, in a page that scrolls. */
const FittedList = (props: Props) => {
  const { mainConfig, widget, dtlConfig, host } = props
  const { items, shared, menu, draw, Holder, panHandlers } = useItems(props)
  const entered = host.entered?.()
  const isEntered = (item: Item) => 'row' in item && host.identityOf?.(item.row) === entered
  const near = useNearItems(mainConfig, dtlConfig?.paramrealpath ?? '', items, entered && isEntered)
  const rows = (
    <View
      role={items.length ? 'list' : undefined}
      style={items.length && sharesCard(widget) ? styles.card : { paddingHorizontal: gutterOf(widget) }}
      {...panHandlers}
      {...tabOrder(host)}
    >
      <ListHeader list={shared} />
      {near.parts.flatMap(({ start, items: own, height, onNear }) =>
        height === undefined
          ? own.map((item, at) => (
              <Holder
                key={item.id}
                role="listitem"
                index={start + at}
                {...(near.isParted && { 'aria-setsize': items.length, 'aria-posinset': start + at + 1 })}
                onLayout={near.measured && ((event) => near.measured!(item.id, event))}
              >
                {draw(item, ListRow)}
              </Holder>
            ))
          : [<Undrawn key={`from ${start}`} height={height} onNear={onNear} />],
      )}
      {items.length ? null : props.empty}
      {menu}
    </View>
  )
  return (
    <>
      {props.above}
      {widget.horizontalScroll ? <Wide width={widget.horizontalScroll}>{rows}</Wide> : rows}
    </>
  )
}

/** Rows one below the other that scroll by themselves: in columns, where there is room. */
const ScrollingList = (props: Props) => {
  const { widget, host, above } = props
  const paged = usePaging<Item>(props.paging, widget)
  const { columns } = useListWidth()
  // A tick, or the way to the actions of a row without a card, stands beside it: nearer to its own row than to the next one.
  const beside = host.tick || !widget.itemStyle?.backgroundColor ? space.m : space.xs
  const edge = columns > 1 ? gutter - beside : gutterOf(widget)
  const { items, shared, menu, draw, Holder, panHandlers, swiped, close } = useItems(props, paged.CellRendererComponent)
  const renderItem = useCallback(
    ({ item }: { item: Item }) =>
      columns > 1 ? (
        // A card that is swiped away does not slide over the one beside it.
        <View style={[{ marginHorizontal: beside }, swiped?.key === item.id && styles.cut]}>{draw(item)}</View>
      ) : (
        draw(item)
      ),
    [draw, columns, beside],
  )
  // Rows that only read take no focus: the list itself does, so that the arrow keys move it.
  const first = items.find((item) => 'row' in item)
  const isForReading = !host.actions.length && !host.tick && !!first && host.opens?.(first.row) === false
  const list = (
    <View style={styles.list} {...panHandlers} {...tabOrder(host)}>
      <FlashList
        {...paged}
        key={columns}
        numColumns={columns}
        overrideItemLayout={widenTitle}
        contentContainerStyle={[
          paged.contentContainerStyle,
          columns > 1 && { paddingHorizontal: edge },
          !!above && styles.belowOthers,
        ]}
        data={items}
        renderItem={renderItem}
        CellRendererComponent={Holder}
        keyExtractor={idOf}
        getItemType={kindOf}
        onScroll={(event) => {
          close()
          paged.onScroll(event)
        }}
        ListHeaderComponent={
          <>
            {above ? (
              // Where nothing comes of it, the page's own room above the first row stays.
              <View style={{ marginHorizontal: -edge, minHeight: paged.contentContainerStyle.paddingTop }}>
                {above}
              </View>
            ) : null}
            {above && !items.length ? null : <ListHeader list={shared} />}
          </>
        }
        ListEmptyComponent={props.empty}
        overrideProps={isForReading ? forKeys : undefined}
      />
      {menu}
    </View>
  )
  return widget.horizontalScroll ? <Wide width={widget.horizontalScroll}>{list}</Wide> : list
}

/** Rows under their titles, drawn as the template and the room around them want it. */
export const FlatListC = (props: Props) => {
  const List = props.widget.horizontal ? SidewaysList : props.fitted ? FittedList : ScrollingList
  return <List {...props} />
}

/** A table that is wider than its page moves sideways with all its rows. */
const Wide = ({ width, children }: { width: number; children: ReactNode }) => (
  <ScrollView horizontal keyboardShouldPersistTaps="handled" contentContainerStyle={{ width }}>
    {children}
  </ScrollView>
)

const forKeys = { tabIndex: 0 }

const idOf = ({ id }: Item) => id
/** Titles stand over all columns. */
const widenTitle = (layout: { span?: number }, item: Item, _: number, columns: number) => {
  if (item && !('row' in item)) layout.span = columns
}
/**
 * The list also asks for rows that have just gone. Those of one kind are taken to be alike in height: one with others
 * unfolded below it is like none.
 */
const kindOf = (item?: Item) => (!item ? 'row' : !('row' in item) ? 'title' : item.row.subData ? item.id : 'row')

const styles = StyleSheet.create({
  list: { flex: 1 },
  belowOthers: { paddingTop: 0 },
  cut: { overflow: 'hidden' },
  card: {
    marginHorizontal: gutter,
    paddingHorizontal: space.xs,
    borderRadius: radius.m,
    backgroundColor: palette.card,
    overflow: 'hidden',
  },
  title: { minHeight: touch, justifyContent: 'center' },
  // The title ends before its arrow.
  folds: { paddingRight: space.xl },
  arrow: { position: 'absolute', right: space.xs },
})
