import { useContext } from 'react'
import { useWindowDimensions } from 'react-native'
import { SafeAreaInsetsContext } from 'react-native-safe-area-context'

/** What the phone's own buttons and its camera take at the sides when it is held sideways. */
export const useSides = () => {
  const { left, right } = useContext(SafeAreaInsetsContext) ?? { left: 0, right: 0 }
  return { paddingLeft: left, paddingRight: right }
}

/** The part of the window that pages have. */
export const useRoom = () => {
  const { width, height } = useWindowDimensions()
  const { paddingLeft, paddingRight } = useSides()
  return { width: width - paddingLeft - paddingRight, height }
}
