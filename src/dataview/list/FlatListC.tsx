import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { type ReactElement, useEffect, useMemo, useRef, useState } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { translate } from '@/core/language'
import type { Dict } from '@/core/types'
import { Press, palette, Spinner, space, Txt, touch } from '@/core/ui'
import { isBlank } from '@/core/values'
import type { WidgetTemplate } from '@/themes'
import { isRowShown } from '../conditions'
import { listColumns } from './columns'
import type { ListProps } from './host'
import { ListRow, type SharedByRows } from './ListRow'
import { ActionMenu, stripWidth } from './RowActions'
import { type RowPlace, rowPlaceOf } from './rowLook'
import { rowPlan } from './rowPlan'
import { useSwipe } from './useSwipe'

/** Rows that stand together under a title. */
export interface RowGroup {
  title?: string
  rows: Dict[]
  onPress?: () => void
}

interface TitleItem {
  id: string
  group: RowGroup
}
interface RowItem {
  id: string
  row: Dict
  index: number
  place: RowPlace
}
type Item = TitleItem | RowItem

/** A row without any text, list or record is none. */
const hasValue = (row: Dict) => {
  for (const key in row) if (!isBlank(row[key])) return true
  return false
}

const itemsOf = (groups: RowGroup[]): Item[] => {
  const items: Item[] = []
  const ids = new Set<string>()
  let index = 0
  for (const group of groups) {
    if (group.title) items.push({ id: `title ${group.title}`, group })
    const rows = group.rows.filter((row) => hasValue(row) && isRowShown(row))
    rows.forEach((row, place) => {
      // Some lists have a record in several rows.
      const own = isBlank(row.id) ? `${index}` : String(row.id)
      const id = ids.has(own) ? `${own} ${index}` : own
      ids.add(id)
      items.push({ id, row, index: index++, place: rowPlaceOf(place, rows.length) })
    })
  }
  return items
}

interface Props extends Omit<ListProps, 'rows'> {
  groups: RowGroup[]
  /** What stands in place of rows. */
  empty?: ReactElement
}

/** Stands above the rows of a group. */
export const GroupTitle = ({ group, widget }: { group: RowGroup; widget: WidgetTemplate }) => (
  <Press
    disabled={!group.onPress}
    style={[styles.title, { paddingHorizontal: gutterOf(widget) }]}
    onPress={group.onPress}
  >
    <Txt kind="heading" role="heading" style={widget.titleStyle}>
      {translate(group.title)}
    </Txt>
  </Press>
)

const gutterOf = ({ bodyStyle = {} }: WidgetTemplate) => Number(bodyStyle.paddingHorizontal ?? bodyStyle.padding ?? 0)

/** Rows one below the other. */
export const FlatListC = (props: Props) => {
  const { mainConfig, config, widget, host, expression, dtlConfig, fitted, groups, paging } = props
  const list = useRef<FlashListRef<Item>>(null)
  const [menuRow, setMenuRow] = useState<Dict>()
  const { swiped, panHandlers, touch, close } = useSwipe(widget.horizontal ? 0 : stripWidth(host.actions))
  const items = useMemo(() => itemsOf(groups), [groups])

  const shared = useMemo((): SharedByRows => {
    const columns = listColumns(widget, config, mainConfig)
    return {
      ...{ mainConfig, widget, host, expression, dtlConfig, touch, closeSwipe: close, openMenu: setMenuRow },
      config: columns,
      plan: rowPlan(columns, mainConfig),
      rowStyle: StyleSheet.create({ row: { paddingHorizontal: gutterOf(widget) } }).row,
    }
  }, [mainConfig, widget, config, host, expression, dtlConfig])

  const draw = (item: Item) =>
    'row' in item ? (
      <ListRow list={shared} swiped={swiped?.key === item.id ? swiped : undefined} {...item} />
    ) : (
      <GroupTitle group={item.group} widget={widget} />
    )

  const onScroll = () => {
    if (!paging || !list.current) return
    const { startIndex, endIndex } = list.current.computeVisibleIndices()
    const top = list.current.getLayout(startIndex)?.y ?? 0
    const offset = list.current.getAbsoluteLastScrollOffset() - top
    Object.assign(paging.position, { first: startIndex, last: endIndex, offset })
  }
  const topic = paging?.topic
  const shownTopic = useRef(topic)
  useEffect(() => {
    if (shownTopic.current !== topic) list.current?.scrollToOffset({ offset: 0, animated: false })
    shownTopic.current = topic
  }, [topic])

  const menu = menuRow ? <ActionMenu actions={host.actions} row={menuRow} onDone={() => setMenuRow(undefined)} /> : null
  if (fitted) {
    return (
      <View role="list" {...panHandlers}>
        {items.length ? items.map((item) => <View key={item.id}>{draw(item)}</View>) : props.empty}
        {menu}
      </View>
    )
  }
  return (
    <View style={styles.list} {...panHandlers}>
      <FlashList
        ref={list}
        data={items}
        extraData={[shared, swiped]}
        renderItem={({ item }) => draw(item)}
        keyExtractor={({ id }) => id}
        getItemType={(item) => ('row' in item ? 'row' : 'title')}
        horizontal={widget.horizontal}
        initialScrollIndex={paging?.position.first || undefined}
        initialScrollIndexParams={{ viewOffset: paging?.position.offset ?? 0 }}
        onScroll={onScroll}
        onScrollBeginDrag={close}
        onEndReachedThreshold={1}
        onEndReached={() => {
          // Who has not scrolled yet has not asked for more.
          if (list.current?.getAbsoluteLastScrollOffset()) paging?.next()
        }}
        onRefresh={paging?.refresh}
        refreshing={paging?.isRefreshing}
        ListEmptyComponent={props.empty}
        ListFooterComponent={
          paging?.isLoadingNext ? <Spinner size="small" color={palette.faint} style={styles.next} /> : null
        }
        contentContainerStyle={pagePadding(widget.bodyStyle ?? {})}
      />
      {menu}
    </View>
  )
}

const pagePadding = ({ paddingTop, paddingBottom, paddingVertical, padding }: ViewStyle) => ({
  paddingTop: paddingTop ?? paddingVertical ?? padding ?? 0,
  paddingBottom: paddingBottom ?? paddingVertical ?? padding ?? space.xl,
})

const styles = StyleSheet.create({
  list: { flex: 1 },
  title: { minHeight: touch, justifyContent: 'center' },
  next: { padding: space.l },
})
