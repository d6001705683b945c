import { FlashList } from '@shopify/flash-list'
import { type ReactElement, type ReactNode, useCallback, useMemo, useRef, useState } from 'react'
import { ScrollView, StyleSheet, View, type ViewProps } from 'react-native'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { gutter, keptValue, Press, palette, radius, sidewaysIsOurs, space, Txt, touch } from '@/core/ui'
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
  return (
    <Press aria-expanded={!!group.rows.length} style={styles.title} onPress={group.onPress}>
      {title}
    </Press>
  )
}

export const gutterOf = ({ bodyStyle = {} }: WidgetTemplate) =>
  Number(bodyStyle.paddingHorizontal ?? bodyStyle.padding ?? 0)

/** Rows without cards of their own stand on a white page: among the cards of other sections, they get one together. */
const sharesCard = ({ bodyStyle }: WidgetTemplate) =>
  isOn(globValue.layout) && bodyStyle?.backgroundColor === palette.card

/** Rows one below the other. */
export const FlatListC = (props: Props) => {
  const { widget, fitted, groups, above } = props
  const paged = usePaging<Item>(props.paging, widget)
  const { columns } = useListWidth()
  const { swiped, panHandlers, touch, close, catchPress } = useSwipe(
    widget.horizontal ? 0 : stripWidth(props.host.actions),
  )
  const host = useMemo(
    (): ListHost => ({
      ...props.host,
      press: (row, column) => (catchPress() ? undefined : props.host.press(row, column)),
    }),
    [props.host],
  )
  const latest = useRef<Item[]>([])
  const items = useMemo(() => itemsOf(groups, host, latest.current), [groups, host])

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
  const renderItem = useCallback(
    ({ item }: { item: Item }) => (columns > 1 ? <View style={styles.column}>{draw(item)}</View> : draw(item)),
    [draw, columns],
  )
  // Rows that only read take no focus: the list itself does, so that the arrow keys move it.
  const first = items.find((item) => 'row' in item)
  const isForReading = !host.actions.length && !host.tick && !!first && host.opens?.(first.row) === false
  // What holds a row notices a touch on it.
  latest.current = items
  const Cell = fitted ? View : paged.CellRendererComponent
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

  const entered = host.entered?.()
  const isEntered = (item: Item) => 'row' in item && host.identityOf?.(item.row) === entered
  const near = useNearItems(
    props.mainConfig,
    props.dtlConfig?.paramrealpath ?? '',
    fitted ? items : none,
    entered && isEntered,
  )

  // Cards that are not drawn yet may turn out wider or narrower: the first one in sight tells where the user was.
  const name = `moved ${props.dtlConfig?.paramrealpath ?? ''}`
  const moved = keptValue<{ first: number; offset: number } | undefined>(props.mainConfig, name, undefined)
  const [start] = useState(moved.now)
  if (widget.horizontal) {
    const noteMoved = (scrolled: number) => {
      const list = paged.ref.current
      const first = list?.getFirstVisibleIndex() ?? 0
      const card = list?.getLayout(first)
      if (card) moved.set({ first, offset: scrolled - card.x - list!.getFirstItemOffset() })
    }
    const { paddingTop, paddingBottom } = widget.bodyStyle ?? {}
    return (
      <View {...tabOrder(host)}>
        {above}
        <FlashList
          horizontal
          data={items}
          renderItem={renderItem}
          keyExtractor={idOf}
          getItemType={kindOf}
          showsHorizontalScrollIndicator={false}
          onEndReached={props.paging?.next}
          ref={paged.ref}
          initialScrollIndex={start && Math.min(start.first, items.length - 1)}
          initialScrollIndexParams={{ viewOffset: start?.offset }}
          onScroll={({ nativeEvent }) => {
            noteMoved(nativeEvent.contentOffset.x)
            readAsSeen(paged.ref)
          }}
          contentContainerStyle={{ paddingHorizontal: gutterOf(widget), paddingTop, paddingBottom }}
        />
        {items.length ? null : props.empty}
        {menu}
      </View>
    )
  }
  if (fitted) {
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
        {above}
        {widget.horizontalScroll ? <Wide width={widget.horizontalScroll}>{rows}</Wide> : rows}
      </>
    )
  }
  const list = (
    <View style={styles.list} {...panHandlers} {...tabOrder(host)}>
      <FlashList
        {...paged}
        key={columns}
        numColumns={columns}
        overrideItemLayout={widenTitle}
        contentContainerStyle={[
          paged.contentContainerStyle,
          columns > 1 && styles.columns,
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
              <View style={{ marginHorizontal: -gutterOf(widget), minHeight: paged.contentContainerStyle.paddingTop }}>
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

/** A table that is wider than its page moves sideways with all its rows. */
const Wide = ({ width, children }: { width: number; children: ReactNode }) => (
  <ScrollView horizontal contentContainerStyle={{ width }}>
    {children}
  </ScrollView>
)

const none: Item[] = []
const forKeys = { tabIndex: 0 }

const idOf = ({ id }: Item) => id
/** Titles stand over all columns. */
const widenTitle = (layout: { span?: number }, item: Item, _: number, columns: number) => {
  if (item && !('row' in item)) layout.span = columns
}
/** The list also asks for rows that have just gone. */
const kindOf = (item?: Item) => (item && !('row' in item) ? 'title' : 'row')

const styles = StyleSheet.create({
  list: { flex: 1 },
  columns: { paddingHorizontal: gutter - space.xs },
  belowOthers: { paddingTop: 0 },
  column: { paddingHorizontal: space.xs },
  card: {
    marginHorizontal: gutter,
    paddingHorizontal: space.xs,
    borderRadius: radius.m,
    backgroundColor: palette.card,
    overflow: 'hidden',
  },
  title: { minHeight: touch, justifyContent: 'center' },
})
