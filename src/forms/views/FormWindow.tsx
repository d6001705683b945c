import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { askFirst } from '@/core/dialogs'
import { useLanguage } from '@/core/language'
import { currentRouteName, popRoute, pushRoute } from '@/core/navigationRef'
import type { ScreenLoad } from '@/core/types'
import { barInk, ErrorState, Guard, Header, Icon, palette } from '@/core/ui'
import { onBackPress } from '@/platform/backButton'
import { startFocus } from '@/platform/focus'
import { type FormSession, formOf } from '../session'
import { FormScreen } from './FormScreen'

/** The forms that lie over the screen, the uppermost last. */
const windows: FormSession[] = []

/**
 * Shows a loaded form in a window over whatever is open, which stays as it is. A save or a script that leaves the form
 * closes it; then `closed` runs.
 */
export const openFormWindow = ({ config }: ScreenLoad, closed?: () => void) => {
  const form = formOf(config)
  form.values.whenLeft = () => {
    const at = windows.indexOf(form)
    if (at < 0) return
    windows.splice(at, 1)
    form.values.end()
    if (currentRouteName() === 'FormWindow') popRoute()
    closed?.()
  }
  windows.push(form)
  pushRoute('FormWindow', { form })
  return form
}

export const closeFormWindow = () => windows.at(-1)?.values.leave()

export const FormWindow = ({ route }: { route: { params?: { form: FormSession } } }) => {
  useLanguage()
  const form = route.params?.form
  const leave = () => {
    askFirst(form?.hasUnsaved() ? 'leaveUnsaved' : undefined, () => form?.values.leave())
    return true
  }
  useEffect(() => onBackPress(leave), [])
  useEffect(startFocus, [])
  if (!form) return null
  return (
    <View style={styles.screen}>
      <Header
        title={form.config.title}
        renderLeft={() => <Icon name="arrow-left" color={barInk()} />}
        onPressLeft={leave}
      />
      <Guard instead={(again) => <ErrorState text="screenBroken" onRetry={again} />}>
        <FormScreen config={form.config} />
      </Guard>
    </View>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: palette.card } })
