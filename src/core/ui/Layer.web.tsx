import { type ReactNode, useEffect, useInsertionEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { Animated, type HostInstance, Pressable, StyleSheet, View, type ViewStyle } from 'react-native'
import { onBackPress } from '@/platform/backButton'
import { borrowFocus } from '@/platform/focus'
import { OnItsOwn } from './ground'
import { besides, type LayerProps, layerContents, layerPlaces } from './layerShape'
import { useOpener } from './opener'
import { unlessSecond } from './secondPress'
import { useSides } from './useRoom'
import { useSeen } from './useSeen'

const open: HTMLElement[] = []

/** What lies below the topmost layer can neither be reached by Tab nor is it read out. Notices stand above it, whenever they came. */
const shieldBelow = () => {
  const top = open.at(-1)
  let below = !!top
  for (const element of document.body.children) {
    if (element === top) below = false
    element.toggleAttribute('inert', below && !element.matches('[role="status"]'))
  }
}

const Window = (props: LayerProps) => {
  const { children, onClose, onBack = onClose, label, role = 'dialog', place = 'middle', shade, offset, testID } = props
  const sides = besides(place, useSides())
  useOpener()
  const [element] = useState(() => document.createElement('div'))
  const content = useRef<HostInstance>(null)
  const giveBack = useRef<() => void>(undefined)
  const goBack = useRef(onBack)
  goBack.current = onBack

  // The element stands in the page before React gives the focus to a field with autoFocus.
  useInsertionEffect(() => {
    giveBack.current = borrowFocus()
    document.body.append(element)
    open.push(element)
    shieldBelow()
    return () => {
      open.splice(open.indexOf(element), 1)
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
      else if (pressedHere) goBack.current?.()
    }
    element.addEventListener('keydown', onKey)
    element.addEventListener('keyup', onKey)
    const unlisten = onBackPress(() => {
      goBack.current?.()
      return true
    })
    return () => {
      unlisten()
      giveBack.current?.()
    }
  }, [element])

  return createPortal(
    <View style={[styles.window, styles.fade, layerPlaces[place], sides, !!shade && { backgroundColor: shade }]}>
      <Pressable tabIndex={-1} aria-hidden style={styles.beside} onPress={unlessSecond(onClose)} />
      <Animated.View
        ref={content}
        role={role as 'dialog'}
        aria-modal={role !== 'progressbar'}
        aria-label={label}
        tabIndex={-1}
        testID={testID}
        style={[
          layerContents[place],
          styles.content,
          place !== 'middle' && styles.rise,
          offset && { transform: [{ translateY: offset }] },
        ]}
      >
        {children}
      </Animated.View>
    </View>,
    element,
  )
}

/** A window above the app. It takes the focus, keeps it while it is open and gives it back. */
export const Layer = (props: LayerProps) =>
  useSeen(props.onTop) ? (
    <OnItsOwn>
      <Window {...props} />
    </OnItsOwn>
  ) : null

/** Above everything, for what takes neither the focus nor presses. */
export const Above = ({ children }: { children: ReactNode }) => createPortal(children, document.body)

const motion = (from: object, to: object) =>
  ({
    animationDuration: '180ms',
    animationTimingFunction: 'ease-out',
    animationKeyframes: { '0%': from, '100%': to },
  }) as ViewStyle

const styles = StyleSheet.create({
  window: { ...layerPlaces.window, ...StyleSheet.absoluteFill, position: 'fixed' as 'absolute', zIndex: 9999 },
  beside: { ...StyleSheet.absoluteFill, cursor: 'auto' },
  content: { outlineStyle: 'none' as 'solid' },
  fade: motion({ opacity: 0 }, { opacity: 1 }),
  rise: motion({ transform: 'translateY(8%)' }, { transform: 'none' }),
})
