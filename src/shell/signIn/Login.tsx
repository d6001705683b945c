import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect, useRef, useState } from 'react'
import { View } from 'react-native'
import { appConfig, url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import { canGoBack, isRootAway, popRoute, pushRoute, useTyped } from '@/core/navigationRef'
import { loginUserInfo } from '@/core/sessionUser'
import { AppStore, bottomTabShowAction, useSlice } from '@/core/store'
import type { Dict, FieldMeta } from '@/core/types'
import { Button, Form, hasKeyboard, Icon, palette, space, Txt } from '@/core/ui'
import { leaveApp, onBackPress } from '@/platform/backButton'
import { startFocus } from '@/platform/focus'
import { onNetwork, onReturn } from '@/platform/network'
import { cancelSignIn, chooseKey, forgetPassword, leaveSignIn, openPublicMenu, useSignIn } from '@/session'
import { LoginWidget6 } from '@/themes'
import { fingerPrint, fingerPrintCheckBox, signIn, useBiometrics } from './biometrics'
import { LoginField } from './fields'
import { ChangeLanguagePicker } from './LanguagePicker'
import {
  companyName,
  emptyForm,
  keepUserName,
  type LoginForm,
  loadDatabaseChoices,
  restoreLoginFlags,
} from './loginForm'
import { SignInFrame } from './SignInFrame'
import { UserKeys } from './UserKeys'

const askToLeave = () => {
  CustomAlert.show({
    type: 'dialog',
    message: 'sureExitApp',
    messageTitle: 'warning',
    exit: true,
    handler: () => {
      CustomAlert.hide()
      leaveApp()
    },
  })
}

/** A user who needs no sign-in is not kept here. */
const leaveUnsigned = () => {
  if (canGoBack()) popRoute()
  else openPublicMenu()
}

/** The databases come with the answer of the server; the field that offers them shows only then. */
const withDatabases = (databases: Dict[]): FieldMeta[] =>
  LoginWidget6.showFields.map((field) =>
    field.paramrealpath === 'database' ? { ...field, isshow: databases.length ? 1 : 0, data: databases } : field,
  )

/** What is typed here can be read on the way, unless it stays on this machine. */
const isPrivate = (address: string) => /^https:|^http:\/\/(localhost|127\.0\.0\.1)\b/i.test(address)

const onPicture = (field: FieldMeta) => ['image', 'text'].includes(field.datatype ?? '')

export const Login = () => {
  const [form, setForm] = useTyped<LoginForm>(`signIn ${url.serverUrl}`, () => restoreLoginFlags(emptyForm()))
  const [databases, setDatabases] = useState<Dict[]>([])
  const state = useSignIn()
  const busy = useSlice('loaderReducer').loader || state.step === 'checking' || state.step === 'connecting'
  const choosing = 'user' in state && (state.user.userkeys?.length ?? 0) > 1 ? state.user.userkeys : undefined
  const boxes = useRef<Dict>({})
  const server = useRef(url.serverUrl)
  const hasBiometrics = !!useBiometrics()
  // The way back first ends what the sign-in has come to.
  const isBegun = useRef(false)
  isBegun.current = state.step !== 'signedOut' && state.step !== 'noRights'
  /** What was remembered or refused. */
  const [former, setFormer] = useState(() => restoreLoginFlags(emptyForm()))
  useLanguage()

  // Who goes back from the choice of branches may hand the device to somebody else.
  useEffect(() => {
    if (choosing) setForm(restoreLoginFlags(emptyForm()))
  }, [!!choosing])
  useFocusEffect(
    useCallback(() => {
      AppStore.dispatch(bottomTabShowAction(false))
      // Back from the process for a new password, the user is one like any other again.
      globValue.beforeLogin = null
      // What was typed for one company is not for the server of another.
      const isMoved = server.current !== url.serverUrl
      server.current = url.serverUrl
      if (isMoved) setDatabases([])
      setForm((typed) => restoreLoginFlags(isMoved ? emptyForm() : typed))
      const first = restoreLoginFlags(emptyForm()).username ? 'password' : 'username'
      if (hasKeyboard()) {
        boxes.current[first]?.focus()
        // A window may still be over it.
        startFocus(`[data-testid="${first}"]`)
      }
      let shown = true
      const askForDatabases = () => void loadDatabaseChoices().then((rows) => shown && setDatabases(rows))
      askForDatabases()
      // Who does not see the choice works in the first one.
      const forgetReturn = onReturn(askForDatabases)
      const unlisten = onBackPress(() => {
        if (isBegun.current) cancelSignIn()
        else if (appConfig.isUnsign) leaveUnsigned()
        else if (loginUserInfo === null && !canGoBack()) askToLeave()
        else return false
        return true
      })
      return () => {
        shown = false
        forgetReturn()
        unlisten()
        // On a new root the page is there again.
        if (!isRootAway()) leaveSignIn()
      }
    }, []),
  )
  useEffect(() => {
    if (choosing) startFocus()
  }, [!!choosing])
  useEffect(
    () => onNetwork((online) => online || CustomAlert.show({ message: 'warning', messageTitle: 'noInternet' })),
    [],
  )

  const submit = () => {
    if (busy) return
    keepUserName(form)
    setFormer(form)
    void signIn(form)
  }
  const actions: Dict<() => void> = {
    forgetPassword: () => {
      // The same name can be somebody else's in another one.
      if (form.database) globValue.unitName = form.database
      forgetPassword()
    },
    showQrScanner: () => pushRoute('ChooseScanQr'),
    loginFingerPrint: async () => {
      const loginFingerPrint = await fingerPrintCheckBox(form.loginFingerPrint)
      setForm((typed) => ({ ...typed, loginFingerPrint }))
    },
    fingerPrint: () => void fingerPrint(form),
  }
  const values = { ...form, companyname: companyName(), welcometext: 'welcome' }
  const draw = (fields: FieldMeta[], send: () => void) =>
    fields.map((item) => (
      <LoginField
        key={item.paramrealpath}
        item={item}
        form={values}
        former={former}
        setForm={setForm}
        busy={busy}
        hasBiometrics={hasBiometrics}
        submit={send}
        boxes={boxes}
        press={(path) => actions[path]?.()}
      />
    ))
  const fields = withDatabases(databases).filter(({ isshow }) => isshow !== 0)
  const [logo, ...words] = fields.filter(onPicture).slice(1)

  return (
    <SignInFrame
      title={translate('login')}
      head={
        <>
          <View style={{ flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' }}>
            {draw([logo], submit)}
            <ChangeLanguagePicker />
          </View>
          <View style={{ flex: 1, justifyContent: 'flex-end', minHeight: databases.length ? 80 : 110 }}>
            {choosing ? (
              <Txt kind="title" role="heading" style={{ color: '#fff' }}>
                {translate('signInAs')}
              </Txt>
            ) : (
              draw(words, submit)
            )}
          </View>
        </>
      }
    >
      {choosing ? (
        <UserKeys keys={choosing} busy={busy} onChoose={chooseKey} onBack={cancelSignIn} />
      ) : (
        <Form onSubmit={submit}>
          {(send) => (
            <View style={{ gap: space.m }}>
              {draw(
                fields.filter((field) => !onPicture(field)),
                send,
              )}
              {appConfig.isUnsign ? <Button kind="quiet" title={translate('back')} onPress={leaveUnsigned} /> : null}
              {isPrivate(url.serverUrl) ? null : (
                <View style={{ flexDirection: 'row', justifyContent: 'center', gap: space.s }}>
                  <Icon name="lock-open" size={13} color={palette.warning} />
                  <Txt kind="small" style={{ flexShrink: 1, color: palette.warning }}>
                    {translate('notPrivate')}
                  </Txt>
                </View>
              )}
            </View>
          )}
        </Form>
      )}
    </SignInFrame>
  )
}
