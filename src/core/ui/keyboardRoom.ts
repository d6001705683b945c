import { useRef } from 'react'
import { useWindowDimensions } from 'react-native'
import { hasKeyboard, isForText } from './typing'

/**
 * True while a phone's browser gives a part of its window to the keyboard. It ends when the room is back, not when the
 * focus leaves: nothing must move under a finger that presses a button.
 */
export const useKeyboardRoom = (): boolean => {
  const { width, height } = useWindowDimensions()
  const seen = useRef({ width, height, free: height })
  const { current } = seen
  if (width !== current.width || height !== current.height) {
    const isSmaller = width === current.width && height < current.free
    const isTaken = isSmaller && !hasKeyboard() && isForText({ target: globalThis.document?.activeElement })
    seen.current = { width, height, free: isTaken ? current.free : height }
  }
  return height < seen.current.free * 0.75
}
