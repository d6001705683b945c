import type { ReactNode } from 'react'
import { StyleSheet } from 'react-native'
import { palette, radius } from './look'

export interface LayerProps {
  children: ReactNode
  /** Escape, the back button, and a press beside the content. */
  onClose?: () => void
  /** What a screen reader says when the layer opens. */
  label?: string
  role?: 'dialog' | 'alertdialog' | 'progressbar'
  /** A card in the middle, a sheet from below, or a page over the whole window. */
  place?: 'middle' | 'below' | 'full'
  /** Colour laid over what is behind. */
  shade?: string
  /** Messages and the loader show above native windows that are open already; windows that hold screens must not. */
  onTop?: boolean
  testID?: string
}

export const places = StyleSheet.create({
  window: { flex: 1, backgroundColor: palette.shade },
  middle: { justifyContent: 'center', alignItems: 'center', padding: 16 },
  below: { justifyContent: 'flex-end', alignItems: 'center' },
  full: { alignItems: 'stretch' },
})

export const contents = StyleSheet.create({
  middle: { maxWidth: '100%', maxHeight: '100%' },
  below: {
    width: '100%',
    maxWidth: 640,
    maxHeight: '90%',
    overflow: 'hidden',
    borderTopLeftRadius: radius.l,
    borderTopRightRadius: radius.l,
    backgroundColor: palette.card,
  },
  full: { flex: 1, backgroundColor: palette.card },
})
