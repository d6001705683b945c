import { type ReactNode, useEffect, useInsertionEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { type HostInstance, Pressable, StyleSheet, View, type ViewStyle } from 'react-native'
import { contents, type LayerProps, places } from './layerShape'

const open: { element: HTMLElement; close: () => void }[] = []

/** What lies below the topmost layer can neither be reached by Tab nor is it read out. */
const shieldBelow = () => {
  const top = open.at(-1)?.element
  let below = !!top
  for (const element of document.body.children) {
    if (element === top) below = false
    element.toggleAttribute('inert', below)
  }
}

/** Closes the layer on top, as Escape does. False when none is open: then "back" means leaving the screen. */
export const closeTopLayer = () => {
  const top = open.at(-1)
  top?.close()
  return !!top
}

/** A window above the app. It takes the focus, keeps it while it is open and gives it back. */
export const Layer = ({ children, onClose, label, role = 'dialog', place = 'middle', shade, testID }: LayerProps) => {
  const [element] = useState(() => document.createElement('div'))
  const content = useRef<HostInstance>(null)
  const before = useRef<Element | null>(null)
  const close = useRef(onClose)
  close.current = onClose

  // The element stands in the page before React gives the focus to a field with autoFocus.
  useInsertionEffect(() => {
    const layer = { element, close: () => close.current?.() }
    before.current = document.activeElement
    document.body.append(element)
    open.push(layer)
    shieldBelow()
    return () => {
      open.splice(open.indexOf(layer), 1)
      element.remove()
      shieldBelow()
    }
  }, [element])

  useEffect(() => {
    if (!element.contains(document.activeElement)) (content.current as unknown as HTMLElement).focus()
    let pressedHere = false
    const onKey = (event: KeyboardEvent) => {
      if (event.key !== 'Escape') return
      event.stopPropagation()
      if (event.type === 'keydown') pressedHere = true
      else if (pressedHere) close.current?.()
    }
    element.addEventListener('keydown', onKey)
    element.addEventListener('keyup', onKey)
    return () => (before.current as HTMLElement | null)?.focus?.()
  }, [element])

  return createPortal(
    <View style={[styles.window, styles.fade, places[place], !!shade && { backgroundColor: shade }]}>
      <Pressable tabIndex={-1} aria-hidden style={styles.beside} onPress={onClose} />
      <View
        ref={content}
        role={role as 'dialog'}
        aria-modal={role !== 'progressbar'}
        aria-label={label}
        tabIndex={-1}
        testID={testID}
        style={[contents[place], styles.content, place !== 'middle' && styles.rise]}
      >
        {children}
      </View>
    </View>,
    element,
  )
}

/** Above everything, for what takes neither the focus nor presses. */
export const Above = ({ children }: { children: ReactNode }) => createPortal(children, document.body)

const motion = (from: object, to: object) =>
  ({
    animationDuration: '180ms',
    animationTimingFunction: 'ease-out',
    animationKeyframes: { '0%': from, '100%': to },
  }) as ViewStyle

const styles = StyleSheet.create({
  window: { ...places.window, ...StyleSheet.absoluteFill, position: 'fixed' as 'absolute', zIndex: 9999 },
  beside: { ...StyleSheet.absoluteFill, cursor: 'auto' },
  content: { outlineStyle: 'none' as 'solid' },
  fade: motion({ opacity: 0 }, { opacity: 1 }),
  rise: motion({ transform: 'translateY(8%)' }, { transform: 'none' }),
})
