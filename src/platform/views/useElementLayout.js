import { useLayoutEffect, useRef } from 'react'
import UIManager from 'react-native-web/dist/exports/UIManager'

const listeners = new WeakMap()

const tell = ({ target }) =>
  UIManager.measure(target, (x, y, width, height, left, top) => {
    const nativeEvent = { layout: { x, y, width, height, left, top }, target }
    listeners.get(target)?.current?.({ nativeEvent, timeStamp: Date.now() })
  })
const observer = typeof ResizeObserver === 'undefined' ? undefined : new ResizeObserver((sizes) => sizes.forEach(tell))

/** Tells where an element lies and how large it is. Costs nothing where nobody asks. */
export default function useElementLayout(host, onLayout) {
  const latest = useRef(onLayout)
  latest.current = onLayout
  const isAsked = !!onLayout
  useLayoutEffect(() => {
    const element = host.current
    if (!isAsked || !element) return
    listeners.set(element, latest)
    observer?.observe(element)
    return () => observer?.unobserve(element)
  }, [host, isAsked])
}
