import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { systemToast } from '@/platform/toast'
import { Fonts } from '../config'
import { barHeight } from '../sizes'
import { Above } from '../ui/Layer'
import { palette, radius, shadow, space, touch } from '../ui/look'
import { Press } from '../ui/Press'
import { CloseButton } from '../ui/Sheet'
import { Txt } from '../ui/Txt'
import { appDialog } from './appDialog'
import { CustomAlert } from './CustomAlert'

interface Toast {
  title?: string
  text?: string
  /** The user wants to see more of it. */
  onPress?: () => void
}
interface Shown extends Toast {
  /** Tells it from the next one, which may say the same. */
  id: number
  came: number
  /** Since when it has been in sight. */
  since: number
}
let lastId = 0
const state = appDialog<Shown>()
const duration = 5000
/** One that leads somewhere stays long enough to be reached, unless it is in the way. */
const longDuration = 12_000
/** Where many come all day, none may still be coming back when it is long over. */
const longestWait = 60_000

/** Several can come at once, and this is the only place where they can be read: one that was covered at once follows. */
const follow = (notice: Shown) => {
  const now = performance.now()
  if (state.current()) state.whenClosed(() => follow(notice))
  else if (now - notice.came < longestWait) state.open({ ...notice, since: now })
}

/** A short notice that goes by itself. Its texts are shown as they come. */
export const showToast = (toast: Toast | string) => {
  const { title, text, onPress }: Toast = typeof toast === 'string' ? { text: toast } : toast
  if (onPress || systemToast === undefined) {
    const covered = state.current()
    const now = performance.now()
    state.open({ title, text, onPress, id: ++lastId, came: now, since: now })
    if (covered?.onPress && now - covered.since < duration) follow(covered)
  }
  // It would lie under an open window.
  else if (!systemToast([title, text].filter((line) => !!line) as string[]))
    CustomAlert.show({ type: 'alert', message: text, messageTitle: title })
}

/** For a word that is no longer true. A notice that leads somewhere is news, and one that the system shows stays its time. */
export const hideToast = () => {
  if (!state.current()?.onPress) state.close()
}

/** Below the title bar, whose buttons stay in reach. */
export const Toasts = () => {
  const toast = state.useNow()
  const { top } = useSafeAreaInsets()
  useEffect(() => {
    if (!toast) return
    const timer = setTimeout(state.close, toast.onPress ? longDuration : duration)
    return () => clearTimeout(timer)
  }, [toast])
  if (!toast) return null
  const { title, text, onPress, id } = toast
  const open = () => {
    state.close()
    onPress?.()
  }
  // The page below stays in sight, and so does the button that closes it. Nobody reads more in the time that it stands there.
  const words = (
    <>
      {title ? (
        <Txt numberOfLines={2} style={[styles.text, styles.title]}>
          {title}
        </Txt>
      ) : null}
      {text ? (
        <Txt numberOfLines={6} style={styles.text}>
          {text}
        </Txt>
      ) : null}
    </>
  )
  return (
    <Above>
      <View
        role="status"
        aria-live="polite"
        pointerEvents={onPress ? 'box-none' : 'none'}
        style={[styles.place, { top: top + barHeight(48) + space.s }]}
      >
        {onPress ? (
          // The next one comes under the same finger: a second press must not meet the same button.
          <View key={id} style={[styles.toast, styles.lasting]}>
            <Press style={styles.words} onPress={open}>
              {words}
            </Press>
            <CloseButton color={palette.card} onPress={state.close} />
          </View>
        ) : (
          <View style={styles.toast}>{words}</View>
        )}
      </View>
    </Above>
  )
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: space.l,
    right: space.l,
    alignItems: 'center',
    zIndex: 10_000,
  },
  toast: {
    maxWidth: 480,
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderRadius: radius.m,
    backgroundColor: palette.ink,
    ...shadow.raised,
  },
  lasting: { flexDirection: 'row', alignItems: 'center', paddingRight: 0, paddingVertical: space.xs },
  words: { flexShrink: 1, minHeight: touch, justifyContent: 'center', paddingVertical: space.xs },
  text: { color: palette.card },
  title: { fontFamily: Fonts.nunitoBold },
})
