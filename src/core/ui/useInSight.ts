import { useEffect, useRef } from 'react'
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent, ScrollViewInstance } from 'react-native'

/** So much of its neighbours shows, as a sign that there are more. */
const beside = 40

/** Keeps the chosen entry of a strip that scrolls sideways in sight. */
export const useInSight = (chosen: number) => {
  const ref = useRef<ScrollViewInstance>(null)
  const seen = useRef({ offset: 0, room: 0, entries: [] as { x: number; width: number }[] }).current
  const reveal = (animated: boolean) => {
    const entry = seen.entries[chosen]
    if (!entry || !seen.room) return
    const { x, width } = entry
    const isIn = x - beside >= seen.offset && x + width + beside <= seen.offset + seen.room
    if (!isIn) ref.current?.scrollTo({ x: Math.max(0, x - (seen.room - width) / 2), animated })
  }
  useEffect(() => reveal(true), [chosen])
  return {
    scrollTo: (x: number) => {
      seen.offset = x
      ref.current?.scrollTo({ x, animated: false })
      reveal(false)
    },
    strip: {
      ref,
      horizontal: true,
      keyboardShouldPersistTaps: 'handled' as const,
      showsHorizontalScrollIndicator: false,
      scrollEventThrottle: 100,
      onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        seen.offset = nativeEvent.contentOffset.x
      },
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        seen.room = nativeEvent.layout.width
        reveal(false)
      },
    },
    entry: (index: number) => ({
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        seen.entries[index] = nativeEvent.layout
        if (index === chosen) reveal(false)
      },
    }),
  }
}
