import { type Ref, useImperativeHandle, useLayoutEffect, useRef } from 'react'
import { ScrollView, type ScrollViewInstance, type ScrollViewProps, StyleSheet } from 'react-native'
import { globFunctions, globValue } from '../globValue'

/** Scrolls a screen's body. Whoever comes back to the screen finds it where it was left. */
export const KeptScroll = ({ ref, ...props }: ScrollViewProps & { ref?: Ref<ScrollViewInstance> }) => {
  const view = useRef<ScrollViewInstance>(null)
  useImperativeHandle(ref, () => view.current!)
  useLayoutEffect(() => {
    const scrollTo = (offset: number) => view.current?.scrollTo({ y: offset, animated: false })
    globFunctions.SetListScrollPositionHome = scrollTo
    if (globValue.listScrollPositionHome) scrollTo(globValue.listScrollPositionHome)
  }, [])
  return (
    <ScrollView
      ref={view}
      bounces={false}
      scrollEventThrottle={64}
      style={styles.room}
      onScroll={({ nativeEvent }) => {
        globValue.listScrollPositionHome = nativeEvent.contentOffset.y
      }}
      {...props}
    />
  )
}

const styles = StyleSheet.create({ room: { flex: 1 } })
