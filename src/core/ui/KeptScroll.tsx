import { type Ref, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react'
import { Platform, type ScrollViewInstance, type ScrollViewProps, StyleSheet } from 'react-native'
import { globFunctions, globValue } from '../globValue'
import { isCurrentTicket, screenTicket } from '../screenTicket'
import { FollowedScroll } from './FollowedScroll'
import { useReturn } from './useReturn'

/** Scrolls a screen's body. Coming back to the screen, the user finds it where it was left. */
export const KeptScroll = ({ ref, ...props }: ScrollViewProps & { ref?: Ref<ScrollViewInstance> }) => {
  const view = useRef<ScrollViewInstance>(null)
  useImperativeHandle(ref, () => view.current!)
  const [left] = useState(globValue.listScrollPositionHome ?? 0)
  const scrollTo = (offset: number) => view.current?.scrollTo({ y: offset, animated: false })
  const { goOn, stop, whenMoved } = useReturn(left > 0, () => scrollTo(left))
  const ticket = useRef(screenTicket())
  useLayoutEffect(() => {
    globFunctions.SetListScrollPositionHome = (offset) => {
      stop()
      scrollTo(offset)
    }
    goOn()
  }, [])
  return (
    <FollowedScroll
      ref={view}
      bounces={false}
      style={styles.room}
      onContentSizeChange={goOn}
      onScroll={({ nativeEvent }) => {
        // On phones a page can run on after a flick while it slides away: the next one begins at its own place.
        const isOpen = Platform.OS === 'web' || isCurrentTicket(ticket.current)
        if (isOpen) globValue.listScrollPositionHome = nativeEvent.contentOffset.y
      }}
      {...whenMoved}
      onTouchStart={() => {
        stop()
        // A tab takes a ticket, too, and this scroller can stay: whoever touches it is on it.
        ticket.current = screenTicket()
      }}
      {...props}
    />
  )
}

const styles = StyleSheet.create({ room: { flex: 1 } })
