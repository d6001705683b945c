import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { Fonts, url } from '@/core/config'
import { translate } from '@/core/language'
import { pushRoute } from '@/core/navigationRef'
import { isSignedIn, loginUserInfo } from '@/core/sessionUser'
import { Button, barInk, Gradient, Press, palette, pictures, radius, space, Txt, useFailed } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import { closeDrawer } from './drawer'
import { leaveForMenu } from './leaving'
import { navigateScreen } from './navigate'

const openProfile = () => {
  closeDrawer()
  const profile = { actionmetadataid: '1681184131215327', actionmetatypeid: ACTION_TYPE_ID.PROCESS, beforePath: 'menu' }
  leaveForMenu(() => navigateScreen(profile))
}

const Person = () => {
  const { lastname, personname, positionname, emppicture } = loginUserInfo ?? {}
  const [failed, noteFailed] = useFailed()
  const hasPicture = emppicture && !failed.includes(emppicture)
  const source = hasPicture ? { uri: `${url.imageUrl}${emppicture}` } : pictures['tolvarinv2_local_user.png']
  const color = barInk()
  const initial = lastname ? `${[...String(lastname)][0]}.` : ''
  return (
    <Press style={styles.person} onPress={openProfile}>
      <Pic source={source} style={styles.picture} onError={() => noteFailed(emppicture)} alt="" />
      <View style={styles.words}>
        <Txt numberOfLines={2} style={[styles.name, { color }]}>
          {initial}
          {personname}
        </Txt>
        <Txt numberOfLines={2} style={[styles.position, { color }]}>
          {positionname}
        </Txt>
      </View>
    </Press>
  )
}

const SignIn = () => {
  const [busy, setBusy] = useState(false)
  useEffect(() => {
    if (!busy) return
    const timer = setTimeout(() => setBusy(false), 1000)
    return () => clearTimeout(timer)
  }, [busy])
  const press = () => {
    setBusy(true)
    closeDrawer()
    pushRoute('Login')
  }
  return <Button kind="secondary" title={translate('login')} busy={busy} onPress={press} />
}

/** Who is signed in, or the way to sign in. */
export const SideMenuHeader = () => (
  <Gradient
    start={{ x: 0, y: 0 }}
    end={{ x: 1, y: 1 }}
    style={[styles.head, { paddingTop: useSafeAreaInsets().top + space.xl }]}
  >
    {isSignedIn() ? <Person /> : <SignIn />}
  </Gradient>
)

const styles = StyleSheet.create({
  head: { padding: space.l, paddingBottom: space.l },
  person: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  picture: {
    width: 64,
    height: 64,
    borderRadius: radius.round,
    borderWidth: 2,
    borderColor: palette.card,
    backgroundColor: palette.card,
  },
  words: { flex: 1, gap: 2 },
  name: { fontFamily: Fonts.nunitoExtraBold, fontSize: 17, lineHeight: 22 },
  position: { fontSize: 13, lineHeight: 17 },
})
