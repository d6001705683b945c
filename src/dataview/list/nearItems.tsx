import { useEffect, useReducer, useRef, useState } from 'react'
import { type HostInstance, type LayoutChangeEvent, useWindowDimensions, View } from 'react-native'
import { keptValue, useScrolled } from '@/core/ui'

/** So many are drawn together. */
const together = 20

interface Item {
  id: string
}
/** Items that follow each other. Those that nobody has come near to yet have a height only. */
export interface Part<Each extends Item> {
  start: number
  items: Each[]
  height?: number
  onNear: () => void
}

/**
 * A long list in a page that scrolls is drawn where the user comes near to it, and stays drawn there. The owner keeps how
 * high its items are: who comes back finds each where it was.
 */
export const useNearItems = <Each extends Item>(
  owner: object,
  name: string,
  items: Each[],
  isWanted?: (item: Each) => boolean,
) => {
  const [drawn] = useState(() => new Set([0]))
  const [, drawAgain] = useReducer((times: number) => times + 1, 0)
  const [known] = useState(() => {
    const { now, set } = keptValue(owner, `heights ${name}`, { heights: new Map<string, number>(), usual: 0 })
    const kept = now()
    set(kept)
    return kept
  })
  const isParted = !!useScrolled() && items.length > 2 * together
  const measured = (id: string, { nativeEvent }: LayoutChangeEvent) => {
    const { height } = nativeEvent.layout
    // Below another screen nothing has a height.
    if (!height) return
    known.heights.set(id, height)
    if (known.usual || known.heights.size < together) return
    // From now on it stays the same: what stands below the list must not run away.
    known.usual = [...known.heights.values()].reduce((sum, each) => sum + each) / together
    drawAgain()
  }
  const heightOf = ({ id }: Each) => known.heights.get(id) ?? (known.usual || 80)
  const parts: Part<Each>[] = []
  for (let start = 0; start < items.length; start += together) {
    const own = items.slice(start, start + together)
    if (!isParted || (isWanted && !drawn.has(start) && own.some(isWanted))) drawn.add(start)
    parts.push({
      start,
      items: own,
      height: drawn.has(start) ? undefined : own.reduce((sum, item) => sum + heightOf(item), 0),
      onNear: () => {
        drawn.add(start)
        drawAgain()
      },
    })
  }
  return { parts, isParted, measured: isParted ? measured : undefined }
}

/** As high as what will be drawn here. */
export const Undrawn = ({ height, onNear }: { height: number; onNear: () => void }) => {
  const view = useRef<HostInstance>(null)
  const scrolled = useScrolled()!
  const { height: room } = useWindowDimensions()
  const look = () =>
    view.current?.measureInWindow((_left, top, _width, height) => {
      if (height && top < 2 * room && top + height > -room) onNear()
    })
  useEffect(() => scrolled(look), [scrolled, room])
  return <View ref={view} style={{ height }} onLayout={look} />
}
