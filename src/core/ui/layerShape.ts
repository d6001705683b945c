import type { ReactNode } from 'react'
import { type Animated, StyleSheet } from 'react-native'
import { palette, radius } from './look'

export interface LayerProps {
  children: ReactNode
  /** Escape, the back button, and a press beside the content. */
  onClose?: () => void
  /** Escape and the back button, where a press beside the content shall not do the same. */
  onBack?: () => void
  /** What a screen reader says when the layer opens. */
  label?: string
  role?: 'dialog' | 'alertdialog' | 'progressbar'
  /** A card in the middle, a sheet from below or, in wide windows, in the middle, or a page over the whole window. */
  place?: 'middle' | 'below' | 'sheet' | 'full'
  /** Colour laid over what is behind. */
  shade?: string
  /** Messages and the loader show above native windows that are open already; windows that hold screens must not. */
  onTop?: boolean
  /** How far the content is moved down. */
  offset?: Animated.Value
  testID?: string
}

export const layerPlaces = StyleSheet.create({
  window: { flex: 1, backgroundColor: palette.shade },
  middle: { justifyContent: 'center', alignItems: 'center', padding: 16 },
  below: { justifyContent: 'flex-end', alignItems: 'center' },
  sheet: { justifyContent: 'center', alignItems: 'center', padding: 16 },
  full: { alignItems: 'stretch' },
})

/** Also where the phone has its buttons or its camera at the side. */
export const besides = (place: keyof typeof layerPlaces, sides: { paddingLeft: number; paddingRight: number }) => {
  const { padding = 0 } = StyleSheet.flatten(layerPlaces[place]) as { padding?: number }
  return { paddingLeft: Math.max(padding, sides.paddingLeft), paddingRight: Math.max(padding, sides.paddingRight) }
}

const sheet = {
  width: '100%',
  maxWidth: 640,
  maxHeight: '90%',
  overflow: 'hidden',
  backgroundColor: palette.card,
} as const

export const layerContents = StyleSheet.create({
  middle: { maxWidth: '100%', maxHeight: '100%' },
  below: { ...sheet, borderTopLeftRadius: radius.l, borderTopRightRadius: radius.l },
  sheet: { ...sheet, maxWidth: 520, borderRadius: radius.l },
  full: { flex: 1, backgroundColor: palette.card },
})
