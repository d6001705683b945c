import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { settings } from '@/core/config'
import { showToast, Toasts } from '@/core/dialogs'
import { translate, useLanguage } from '@/core/language'
import { Button, palette, pictures, space, Txt } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import { openStore } from '@/platform/store'

const update = async () => {
  if (!(await openStore(settings.appStoreUrl))) showToast(translate('unsuccess'))
}

/** Stands in place of the whole app when the server no longer works with this version. */
export const UpdateScreen = () => {
  const { height } = useWindowDimensions()
  const insets = useSafeAreaInsets()
  useLanguage()
  return (
    <View style={[styles.page, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
      <ScrollView contentContainerStyle={styles.content}>
        <Pic
          source={pictures['bigUpdate.png']}
          resizeMode="contain"
          style={{ width: '100%', height: height * 0.45 }}
          alt=""
        />
        <View style={styles.words}>
          <Txt kind="title" role="heading" style={styles.centred}>
            {translate('updateAvailable')}
          </Txt>
          <Txt style={[styles.centred, { color: palette.soft }]}>{translate('improvement')}</Txt>
          <Button style={styles.button} title={translate('update')} onPress={update} />
        </View>
      </ScrollView>
      <Toasts />
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: palette.card },
  content: { flexGrow: 1, alignItems: 'center' },
  words: { width: '100%', maxWidth: 420, gap: space.l, padding: space.xl },
  centred: { textAlign: 'center' },
  button: { marginTop: space.m },
})
