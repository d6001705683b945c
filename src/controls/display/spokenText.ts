import { LinearGradient } from 'expo-linear-gradient'
import { Fragment, isValidElement, type ReactNode } from 'react'
import { Text, View } from 'react-native'
import { Icon, Press } from '@/core/ui'

const boxes: unknown[] = [View, Text, Fragment, LinearGradient]

/** What a screen reader says of something drawn; nothing when that is more than texts. */
export const spokenText = (drawn: ReactNode): string | undefined => {
  if (Array.isArray(drawn)) {
    const parts = drawn.map(spokenText)
    return parts.includes(undefined) ? undefined : parts.filter(Boolean).join(' ')
  }
  if (!isValidElement<{ accessible?: boolean; children?: ReactNode }>(drawn)) {
    return typeof drawn === 'string' || typeof drawn === 'number' ? String(drawn).trim() : ''
  }
  const { type, props } = drawn
  if (type === Icon) return ''
  // A text that can be pressed in the place of its row is no button of its own.
  const isPlain = boxes.includes(type) || (type === Press && props.accessible === false)
  return isPlain ? spokenText(props.children) : undefined
}
