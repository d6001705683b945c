import { useEffect, useMemo, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { Field, PlaceContext, recordPlace } from '@/controls/field'
import { useLanguage } from '@/core/language'
import { popRoute } from '@/core/navigationRef'
import { screenKindOf } from '@/core/screens'
import { AppStore, loaderStartAction, loaderStopAction, useSlice } from '@/core/store'
import type { Dict, FieldMeta, MenuItem, ScreenConfig, ScreenLoad } from '@/core/types'
import { AboveKeyboard, barInk, Header, Icon, pageWidth, palette, space } from '@/core/ui'
import { asList, isBlank } from '@/core/values'
import { RegisterW3 } from '@/themes'
import { LoadingView } from '../Loading'

/** The fields under each other. What is typed belongs to this screen alone. */
const RegisterBody = ({ config, value }: { config: ScreenConfig; value: Dict }) => {
  const place = useMemo(() => recordPlace(value, { config: () => config }), [config, value])
  return (
    <PlaceContext value={place}>
      {asList<FieldMeta>(config.showFields).map((field, index) => (
        <Field key={field.paramrealpath ?? index} field={field} />
      ))}
    </PlaceContext>
  )
}

/** Registration before anybody is signed in: the built-in form, or the one of the menu that it was opened with. */
export const Register = ({ route }: { route: { params?: MenuItem & { json?: Dict } } }) => {
  const item = route.params
  const [loaded, setLoaded] = useState<ScreenLoad>({ config: RegisterW3, data: {} })
  const { loader } = useSlice('loaderReducer')
  useLanguage()
  useEffect(() => {
    const load = screenKindOf(item?.actionmetatypeid)?.load
    if (!item || !load) return
    AppStore.dispatch(loaderStartAction())
    load({ item, json: item.json ?? {} })
      .then((screen) => {
        if (screen && !isBlank(screen.config)) setLoaded({ ...screen, data: screen.data ?? {} })
      })
      .catch(() => {})
      .finally(() => AppStore.dispatch(loaderStopAction()))
  }, [])
  const { config = {}, data } = loaded
  return (
    <View role="main" style={styles.page}>
      <Header
        title="Бүртгүүлэх хэсэг"
        style={config.widget?.headerStyle}
        renderLeft={() => <Icon name="arrow-left" color={barInk()} />}
        onPressLeft={popRoute}
      />
      {loader ? (
        <LoadingView />
      ) : (
        <AboveKeyboard>
          <ScrollView
            bounces={false}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[styles.body, config.bodyStyle]}
          >
            <RegisterBody config={config} value={data} />
          </ScrollView>
        </AboveKeyboard>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: palette.ground },
  body: { alignSelf: 'center', width: '100%', maxWidth: pageWidth, gap: space.l, paddingBottom: space.xl },
})
