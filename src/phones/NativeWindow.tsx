import { createContext, type ReactNode, useContext, useLayoutEffect, useState } from 'react'
import { View } from 'react-native'
import { phone, slideTime, type Window } from './phone'

const Around = createContext<Window | undefined>(undefined)

/** The name that a screen reader says, for the reports. */
const nameIn = (node: any): string | undefined => {
  if (!node || typeof node !== 'object') return undefined
  if (Array.isArray(node)) return node.map(nameIn).find(Boolean)
  const { props = {} } = node
  if (props['aria-label']) return `${props.accessibilityRole === 'alert' ? 'message ' : ''}${props['aria-label']}`
  return nameIn(props.children)
}

interface Props {
  visible?: boolean
  children?: ReactNode
  onRequestClose?: () => void
  onShow?: () => void
  supportedOrientations?: string[]
}

const Open = ({ children, onRequestClose, onShow, supportedOrientations = ['portrait'] }: Props) => {
  const around = useContext(Around)
  const [isSeen, setSeen] = useState(true)
  const [window] = useState(() => phone.make('', { depth: (around?.depth ?? 0) + 1 }))
  window.name = nameIn(children) ?? (window.name || 'a window')
  window.onBack = onRequestClose
  window.onSeen = (seen) => (seen ? setTimeout(() => onShow?.(), slideTime) : setSeen(false))
  useLayoutEffect(() => {
    phone.open(window, around, supportedOrientations.length === 5)
    return () => {
      window.onSeen = undefined
      phone.close(window)
    }
  }, [])
  return (
    <Around.Provider value={window}>
      <View nativeID={window.id} style={!isSeen && { display: 'none' }}>
        {children}
      </View>
    </Around.Provider>
  )
}

/** Stands in for the layer above all windows that iPhones have for messages. */
export const MessageWindow = ({ children }: { children?: ReactNode }) => {
  const [window] = useState(() => phone.make(nameIn(children) ?? ''))
  useLayoutEffect(() => phone.lay(window), [])
  return <View nativeID={window.id}>{children}</View>
}

/** Stands in for React Native's `Modal`. */
const NativeWindow = (props: Props) => (props.visible === false ? null : <Open {...props} />)
export default NativeWindow
