import type { ComponentType } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { Choice } from '@/controls/input/choice/Choice'
import { Colors, Fonts, url } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { popRoute, useTyped } from '@/core/navigationRef'
import { loginUserInfo } from '@/core/sessionUser'
import {
  AboveKeyboard,
  Button,
  barInk,
  gutter,
  Header,
  Icon,
  pageWidth,
  palette,
  pictures,
  radius,
  shadow,
  solid,
  space,
  Txt,
  textOn,
  touch,
  useFailed,
} from '@/core/ui'
import { Pic } from '@/platform/Pic'
import { exitApp } from '../back'
import { useBiometrics } from '../signIn/biometrics'
import { InfoTab } from './InfoTab'
import { PasswordTab } from './PasswordTab'
import { SettingsTab } from './SettingsTab'

const tabs: [label: string, Body: ComponentType][] = [
  ['password', PasswordTab],
  ['myInfo', InfoTab],
]
/** Finger and face are all that there is to set. */
const withSettings = [...tabs, ['settings', SettingsTab] as (typeof tabs)[number]]

const Person = () => {
  const { personname, lastname, positionname, emppicture } = loginUserInfo ?? {}
  const [failed, noteFailed] = useFailed()
  const source =
    emppicture && !failed.includes(emppicture) ? { uri: `${url.imageUrl}${emppicture}` } : pictures['unnamed.png']
  return (
    <View style={styles.person}>
      <Pic source={source} style={styles.picture} onError={() => noteFailed(emppicture)} alt="" />
      <Txt kind="heading" role="heading">
        {[personname, lastname].filter(Boolean).join(' ')}
      </Txt>
      {positionname ? <Txt kind="label">{positionname}</Txt> : null}
    </View>
  )
}

/** The signed-in user: password, what the company knows of them, and their settings on this device. */
export const Profile = () => {
  const [chosen, setChosen] = useTyped('profileTab', 0)
  useLanguage()
  const offered = useBiometrics() ? withSettings : tabs
  const [name, Body] = offered[chosen]
  const accent = Colors.DEFAULT_COLOR
  return (
    <View role="main" style={styles.page}>
      <Header title="profile" renderLeft={() => <Icon name="arrow-left" color={barInk()} />} onPressLeft={popRoute} />
      <AboveKeyboard>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
          <Person />
          <View role="tablist" style={styles.tabs}>
            {offered.map(([label], index) => (
              <Choice
                key={label}
                role="tab"
                on={index === chosen}
                style={[styles.tab, index === chosen && { backgroundColor: solid(accent) }]}
                onPress={() => setChosen(index)}
              >
                <Txt style={[styles.tabName, index === chosen && { color: textOn(accent) }]}>{translate(label)}</Txt>
              </Choice>
            ))}
          </View>
          <View role="tabpanel" aria-label={translate(name)} style={styles.card}>
            <Body />
          </View>
          <Button kind="quiet" icon="sign-out" color={palette.danger} title={translate('signOut')} onPress={exitApp} />
        </ScrollView>
      </AboveKeyboard>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: palette.ground },
  content: { alignSelf: 'center', width: '100%', maxWidth: pageWidth, padding: gutter, gap: space.l },
  person: { alignItems: 'center', gap: space.xs },
  picture: { width: 96, height: 96, borderRadius: radius.round, backgroundColor: palette.fill, marginBottom: space.s },
  tabs: {
    flexDirection: 'row',
    gap: space.xs,
    padding: space.xs,
    borderRadius: radius.m,
    backgroundColor: palette.fill,
  },
  tab: {
    flex: 1,
    minHeight: touch,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.xs,
    borderRadius: radius.s,
  },
  tabName: { fontFamily: Fonts.nunitoBold, fontSize: 13, textAlign: 'center' },
  card: { padding: space.l, borderRadius: radius.l, backgroundColor: palette.card, ...shadow.card },
})
