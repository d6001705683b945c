import { useEffect, useMemo } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { RenderComponent } from '@/controls/display'
import { Field, PlaceContext, recordPlace } from '@/controls/field'
import { CustomAlert } from '@/core/dialogs'
import { formValues } from '@/core/formValues'
import { globValue } from '@/core/globValue'
import { useLanguage } from '@/core/language'
import { popRoute, useTyped } from '@/core/navigationRef'
import { loadScreen } from '@/core/screens'
import { isSignedIn } from '@/core/sessionUser'
import type { Dict, MenuItem, ScreenLoad } from '@/core/types'
import { AboveKeyboard, barInk, Header, Icon, pageWidth, palette, space } from '@/core/ui'
import { isBlank } from '@/core/values'
import { RegisterW3 } from '@/themes'
import { LoadingView } from '../Loading'

/** Nobody takes what the built-in form holds: who waits for an answer would wait for ever. */
const press = () => CustomAlert.show({ message: 'warning', messageTitle: 'noRegistration' })

/** Shown where no company brings a form of its own. What is typed belongs to this screen alone. */
const BuiltInForm = () => {
  const [record] = useTyped('registration', () => ({}))
  const place = useMemo(() => recordPlace(record, { config: () => RegisterW3, press }), [])
  return (
    <AboveKeyboard>
      <ScrollView
        bounces={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.body, RegisterW3.bodyStyle]}
      >
        <PlaceContext value={place}>
          {RegisterW3.showFields.map((field) => (
            <Field key={field.paramrealpath} field={field} />
          ))}
        </PlaceContext>
      </ScrollView>
    </AboveKeyboard>
  )
}

/** Registration before anybody is signed in: the built-in form, or the one of the menu that it was opened with. */
export const Register = ({ route }: { route: { params?: MenuItem & { json?: Dict } } }) => {
  const item = route.params
  const [own, setOwn] = useTyped<ScreenLoad | 'loading' | undefined>('form', isBlank(item) ? undefined : 'loading')
  useLanguage()
  useEffect(() => {
    if (own !== 'loading') return
    // There is no session of the user yet.
    if (!isSignedIn()) globValue.beforeLogin = true
    loadScreen({ item, json: item?.json, from: 'login' })
      .then((load) => {
        if (!load || isBlank(load.config)) return setOwn(undefined)
        formValues(load.config).whenLeft = popRoute
        setOwn(load)
      })
      .catch(() => setOwn(undefined))
  }, [])
  return (
    <View role="main" style={styles.page}>
      <Header
        title="registration"
        style={typeof own === 'object' && own.config.widget?.headerStyle}
        renderLeft={() => <Icon name="arrow-left" color={barInk()} />}
        onPressLeft={popRoute}
      />
      {own === 'loading' ? (
        <LoadingView />
      ) : own ? (
        <RenderComponent config={own.config} value={own.data} expression={own.expression} />
      ) : (
        <BuiltInForm />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: palette.ground },
  body: { alignSelf: 'center', width: '100%', maxWidth: pageWidth, gap: space.l, paddingBottom: space.xl },
})
