import { type Ref, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react'
import { type ScrollViewInstance, type ScrollViewProps, StyleSheet } from 'react-native'
import { globFunctions, globValue } from '../globValue'
import { FollowedScroll } from './FollowedScroll'
import { useReturn } from './useReturn'

/** Scrolls a screen's body. Coming back to the screen, the user finds it where it was left. */
export const KeptScroll = ({ ref, ...props }: ScrollViewProps & { ref?: Ref<ScrollViewInstance> }) => {
  const view = useRef<ScrollViewInstance>(null)
  useImperativeHandle(ref, () => view.current!)
  const [left] = useState(globValue.listScrollPositionHome ?? 0)
  const scrollTo = (offset: number) => view.current?.scrollTo({ y: offset, animated: false })
  const { goOn, whenMoved } = useReturn(left > 0, () => scrollTo(left))
  useLayoutEffect(() => {
    globFunctions.SetListScrollPositionHome = scrollTo
    goOn()
  }, [])
  return (
    <FollowedScroll
      ref={view}
      bounces={false}
      style={styles.room}
      onContentSizeChange={goOn}
      onScroll={({ nativeEvent }) => {
        globValue.listScrollPositionHome = nativeEvent.contentOffset.y
      }}
      {...whenMoved}
      {...props}
    />
  )
}

const styles = StyleSheet.create({ room: { flex: 1 } })
