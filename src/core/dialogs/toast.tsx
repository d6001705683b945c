import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { systemToast } from '@/platform/toast'
import { Fonts } from '../config'
import { Above } from '../ui/Layer'
import { palette, radius, shadow, space } from '../ui/look'
import { Txt } from '../ui/Txt'
import { appDialog } from './appDialog'

interface Toast {
  title?: string
  text?: string
}
const state = appDialog<Toast>()
const duration = 5000

/** A short notice that goes by itself. Its texts are shown as they come. */
export const showToast = (toast: Toast | string) => {
  const { title, text }: Toast = typeof toast === 'string' ? { text: toast } : toast
  if (!systemToast([title, text].filter(Boolean).join('\n'))) state.open({ title, text })
}

/** For a notice that is no longer true. One that the system shows stays its time. */
export const hideToast = () => state.close()

export const Toasts = () => {
  const toast = state.useContent()
  useEffect(() => {
    if (!toast) return
    const timer = setTimeout(state.close, duration)
    return () => clearTimeout(timer)
  }, [toast])
  if (!toast) return null
  return (
    <Above>
      <View role="status" aria-live="polite" pointerEvents="none" style={styles.place}>
        <View style={styles.toast}>
          {toast.title ? <Txt style={[styles.text, styles.title]}>{toast.title}</Txt> : null}
          {toast.text ? <Txt style={styles.text}>{toast.text}</Txt> : null}
        </View>
      </View>
    </Above>
  )
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: space.l,
    right: space.l,
    top: space.xxl,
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
  text: { color: palette.card },
  title: { fontFamily: Fonts.nunitoBold },
})
