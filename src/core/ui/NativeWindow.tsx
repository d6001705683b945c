import { Component, type ReactNode, useEffect, useId, useLayoutEffect, useRef, useState } from 'react'
import { Modal, Platform, StyleSheet, View } from 'react-native'
import { whenStill, windowMoves } from '@/platform/windows'
import { patience } from '@/platform/windowTimes'
import { followed } from '../followed'
import { useCarried } from './windowContext'

interface Props {
  children: ReactNode
  slides: boolean
  onBack?: () => void
}

const Window = ({ slides, onBack, ...rest }: Props & { onShow?: () => void; onOrientationChange?: () => void }) => (
  <Modal
    transparent
    statusBarTranslucent
    animationType={slides ? 'slide' : 'fade'}
    // Without them it turns the screen upright.
    supportedOrientations={['portrait', 'portrait-upside-down', 'landscape', 'landscape-left', 'landscape-right']}
    onRequestClose={onBack}
    {...rest}
  />
)

// An iPhone presents one window of the app at a time: a second one beside it never appears, and one that has opened another
// cannot close together with it. Whatever opens is therefore drawn inside the window that is open, if there is one.

/** The part of the app whose window the phone shows. */
const holder = followed<string | undefined>(undefined)

interface Guest {
  content: ReactNode
  /** What cannot be drawn is the affair of its own place, not of the window that has taken it in. */
  fail: (error: unknown) => void
}
/** What else is drawn in it, the topmost last. */
const guests = followed<Readonly<Record<string, Guest>>>({})

class TakenIn extends Component<Guest, { failed: boolean }> {
  static getDerivedStateFromError = () => ({ failed: true })
  state = { failed: false }
  componentDidCatch(error: unknown) {
    this.props.fail(error)
  }
  render() {
    return this.state.failed ? null : <View style={StyleSheet.absoluteFill}>{this.props.content}</View>
  }
}

const Holder = ({ children, ...rest }: Props) => {
  const all = guests.use()
  const isSeen = useRef(false)
  const [tries, setTries] = useState(0)
  // The phone refuses a window when something that we know nothing of is in its way, such as a question of a page inside the
  // app, and never thinks of it again.
  useEffect(() => {
    let stop = () => {}
    const timer = setTimeout(() => {
      if (!isSeen.current) stop = whenStill(() => setTries(tries + 1))
    }, patience)
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [tries])
  const see = () => {
    isSeen.current = true
  }
  return (
    <Window key={tries} onShow={see} onOrientationChange={see} {...rest}>
      {children}
      {Object.entries(all).map(([id, guest]) => (
        <TakenIn key={id} {...guest} />
      ))}
    </Window>
  )
}

const InHolder = ({ id, children }: { id: string; children: ReactNode }) => {
  const carry = useCarried()
  const [failure, fail] = useState<{ error: unknown }>()
  if (failure) throw failure.error
  useLayoutEffect(() =>
    guests.set({ ...guests.now(), [id]: { content: carry(children), fail: (error) => fail({ error }) } }),
  )
  useLayoutEffect(
    () => () => {
      const { [id]: _, ...others } = guests.now()
      guests.set(others)
    },
    [id],
  )
  return null
}

const OneForAll = (props: Props) => {
  const id = useId()
  const shown = holder.use()
  useLayoutEffect(() => {
    if (shown) return
    return whenStill(() => {
      if (holder.now()) return
      holder.set(id)
      windowMoves()
    })
  }, [shown])
  useLayoutEffect(
    () => () => {
      if (holder.now() !== id) return
      holder.set(undefined)
      windowMoves()
    },
    [id],
  )
  if (shown === id) return <Holder {...props} />
  return shown ? <InHolder id={id}>{props.children}</InHolder> : null
}

/** A window above the app's screens. */
export const NativeWindow = Platform.OS === 'ios' ? OneForAll : Window
