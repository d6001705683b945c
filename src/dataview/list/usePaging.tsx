import type { FlashListRef } from '@shopify/flash-list'
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  StyleSheet,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native'
import { translate } from '@/core/language'
import { Button, palette, Refresh, Spinner, space, useReturn } from '@/core/ui'
import type { WidgetTemplate } from '@/themes'
import type { ListPaging } from './host'
import { useListWidth } from './listWidth'
import { readAsSeen } from './readAsSeen'
import './evenLines'

/** The room that a template leaves around its rows. */
const pagePadding = (
  { marginTop, paddingTop, paddingBottom, paddingVertical, padding, ...sides }: ViewStyle,
  maxWidth: number,
) => ({
  width: '100%' as const,
  maxWidth,
  alignSelf: 'center' as const,
  paddingHorizontal: sides.paddingHorizontal ?? padding ?? 0,
  paddingTop: paddingTop ?? paddingVertical ?? padding ?? marginTop ?? 0,
  // The last row can be moved out from below the button for new ones.
  paddingBottom: Math.max(88, Number(paddingBottom ?? paddingVertical ?? padding ?? 0)),
})

/** What makes a scroller show the rows as they come: it starts where the user was, and asks for more below. */
export const usePaging = <Item,>(
  paging: ListPaging | undefined,
  { bodyStyle = {}, horizontalScroll }: WidgetTemplate,
) => {
  const list = useRef<FlashListRef<Item>>(null)
  const { width } = useListWidth()
  const noting = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Only a list that appears goes there; one in which the user scrolls already would jump.
  const start = useMemo(() => ({ ...paging?.position }), [width])
  const isPlaced = !!(start.first || start.offset)
  const scrolled = useRef(isPlaced ? undefined : 0)
  /** Below a screen that was laid over it the list has no room, and loses its place. */
  const isCovered = useRef(false)
  const topOf = (index: number) => (list.current?.getLayout(index)?.y ?? 0) + (list.current?.getFirstItemOffset() ?? 0)
  const goTo = ({ first, offset }: { first: number; offset: number }) =>
    list.current?.scrollToOffset({ offset: topOf(first) + offset, animated: false })
  const back = useReturn(isPlaced, () => goTo(start as ListPaging['position']))
  const notePosition = () => {
    if (!paging || !list.current || isCovered.current || scrolled.current === undefined) return
    try {
      const { startIndex, endIndex } = list.current.computeVisibleIndices()
      // At the top the user is at the top, whatever comes to stand above the rows.
      const offset = scrolled.current && scrolled.current - topOf(startIndex)
      // In a list without rows nothing is in sight, which the scroller tells by numbers below zero.
      Object.assign(paging.position, { first: Math.max(0, startIndex), last: Math.max(0, endIndex), offset })
    } catch {
      // The list knows no places between a change of its rows and the next drawing.
    }
  }
  /** The user has moved away from the end. */
  const wasAway = useRef(false)
  /** The end was near before the user had scrolled: the scroller does not tell of it again on the first scroll. */
  const isEndNear = useRef(false)
  const latest = useRef(notePosition)
  latest.current = notePosition
  useEffect(() => readAsSeen(list))
  // The way back leads to a row that was pressed right after scrolling, too.
  useLayoutEffect(
    () => () => {
      clearTimeout(noting.current)
      latest.current()
    },
    [],
  )
  // A row may have gone by the time its size is reported, or come back without a place yet: the list would fail over it.
  const [Cell] = useState(() => ({ index, onLayout, ...rest }: ViewProps & { index: number }) => (
    <View {...rest} onLayout={onLayout && ((event) => list.current?.getLayout(index) && onLayout(event))} />
  ))
  const room = useRef({ window: 0, content: 0 })
  /** Where all rows are in sight, nobody can scroll to the next ones. */
  const fill = (known: Partial<typeof room.current>) => {
    const { window, content } = Object.assign(room.current, known)
    if (content && content <= window && !paging?.endsEarly) paging?.next()
  }
  const topic = paging?.topic
  const shownTopic = useRef(topic)
  useEffect(() => {
    if (shownTopic.current !== topic) {
      back.stop()
      list.current?.scrollToOffset({ offset: 0, animated: false })
    }
    shownTopic.current = topic
  }, [topic])

  return {
    ref: list,
    // With a phone's keyboard open, the first press on a row counts.
    keyboardShouldPersistTaps: 'handled' as const,
    // An iPhone's number pad has no key that closes it.
    keyboardDismissMode: Platform.OS === 'ios' ? ('on-drag' as const) : undefined,
    CellRendererComponent: Cell,
    contentContainerStyle: pagePadding(bodyStyle, horizontalScroll ?? width),
    initialScrollIndex: isPlaced ? start.first : undefined,
    initialScrollIndexParams: { viewOffset: start.offset ?? 0 },
    // At the top, new rows are seen coming in; further down the rows on the screen stay in their places.
    maintainVisibleContentPosition: { disabled: scrolled.current === 0 },
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      // Where the next rows did not come, the scroller does not tell a second time that its end was reached.
      const { contentOffset, contentSize, layoutMeasurement } = nativeEvent
      if (isCovered.current) return
      readAsSeen(list)
      scrolled.current = contentOffset.y
      const below = contentSize.height - layoutMeasurement.height - contentOffset.y
      if (below > 100) wasAway.current = true
      else if (below < 2 && wasAway.current && paging?.endsEarly) {
        wasAway.current = false
        paging.next()
      }
      if (contentOffset.y > 0 && isEndNear.current) {
        isEndNear.current = false
        paging?.next()
      }
      // Also on the way: the list may load itself anew before the scrolling ends, and asks for the rows down to here.
      noting.current ??= setTimeout(() => {
        noting.current = undefined
        latest.current()
      }, 100)
    },
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      const { height } = nativeEvent.layout
      if (height && isCovered.current && scrolled.current && paging) goTo(paging.position)
      isCovered.current = !height
      fill({ window: height })
    },
    onContentSizeChange: (_: number, content: number) => {
      back.goOn()
      fill({ content })
    },
    ...back.whenMoved,
    onEndReachedThreshold: 1,
    onEndReached: () => {
      // Without scrolling, nobody has asked for more.
      isEndNear.current = !list.current?.getAbsoluteLastScrollOffset()
      if (!isEndNear.current) paging?.next()
    },
    // The list itself shows that it loads; a refresh that nobody has asked for needs no sign of its own.
    refreshControl: paging && <Refresh refreshing={false} onRefresh={paging.refresh} />,
    ListFooterComponent: paging?.isLoadingNext ? (
      <Spinner size="small" color={palette.faint} style={styles.next} />
    ) : paging?.endsEarly ? (
      <Button kind="quiet" icon="redo" title={translate('retry')} onPress={paging.next} />
    ) : null,
  }
}

const styles = StyleSheet.create({
  next: { padding: space.l },
})
