import { StyleSheet, View } from 'react-native'
import { Fonts } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { popRoute } from '@/core/navigationRef'
import { Button, barInk, Gradient, pictures, space, Txt } from '@/core/ui'
import { Pic } from '@/platform/Pic'

/** Says that a screen is still being built. */
export const Working = () => {
  useLanguage()
  return (
    <Gradient start={{ x: 0, y: 0 }} end={{ x: 0, y: 1 }} style={styles.page}>
      <Pic source={pictures['bigUpdate.png']} resizeMode="contain" style={styles.picture} alt="" />
      <Txt role="heading" style={[styles.words, { color: barInk() }]}>
        {translate('pageInWork')}
      </Txt>
      <Button kind="secondary" title={translate('back')} style={styles.button} onPress={popRoute} />
    </Gradient>
  )
}

/** A place that is kept free. */
export const Viro = () => <View />

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.xl },
  picture: { width: 260, height: 280 },
  words: { width: '50%', textAlign: 'center', fontFamily: Fonts.nunitoBold },
  button: { width: '45%', minHeight: 55 },
})
