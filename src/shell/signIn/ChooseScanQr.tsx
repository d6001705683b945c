import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { OpenImagePicker } from '@/core/files'
import { globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import { pushRoute, replaceRoute, useTyped } from '@/core/navigationRef'
import type { Dict } from '@/core/types'
import {
  Button,
  Form,
  Icon,
  Press,
  palette,
  pictures,
  radius,
  Spinner,
  space,
  TextField,
  Txt,
  textOn,
  touch,
} from '@/core/ui'
import { isBlank } from '@/core/values'
import { startFocus } from '@/platform/focus'
import { Pic } from '@/platform/Pic'
import { readQrPicture } from '@/platform/qrPicture'
import { findCompany, getCustomerAddress } from '@/session'
import { ChangeLanguagePicker } from './LanguagePicker'
import { SignInFrame } from './SignInFrame'

const foundColor = '#3cb043'

/** Before the first sign-in the user says whose server the app is to work with. */
export const ChooseScanQr = () => {
  const [name, setName] = useTyped('companyName', '')
  const [searching, setSearching] = useState(false)
  const [company, setCompany] = useTyped<Dict | undefined>('company', undefined)
  const [error, setError] = useState('')
  const asked = useRef('')
  useLanguage()
  useEffect(startFocus, [])

  const type = (text: string) => {
    setName(text)
    setError('')
    setCompany(undefined)
    asked.current = ''
  }
  const search = async () => {
    if (searching) return
    asked.current = name
    setSearching(true)
    const answer = await findCompany(name)
    setSearching(false)
    if (!answer) return
    if ('found' in answer) setCompany(answer.found)
    else setError(answer.problem)
  }
  // Leaving the field asks too, unless it was left for the button that does, or for the message that the server cannot be
  // reached: that would come again and again.
  const latest = useRef(search)
  latest.current = async () => {
    if (asked.current !== name) await search()
  }
  const searchOnLeaving = () => setTimeout(() => latest.current(), 300)
  const submit = () => (company ? getCustomerAddress(String(company.customercode ?? ''), false) : search())

  const readPicture = async () => {
    const picture = await OpenImagePicker()
    if (!picture) return
    setError('')
    const code = await readQrPicture(picture.path).catch(() => undefined)
    if (code) void getCustomerAddress(code)
    else setError('noQrCode')
  }

  const searchColor = company ? foundColor : Colors.DEFAULT_COLOR
  return (
    <SignInFrame
      title={translate('chooseCompany')}
      head={
        <>
          <View style={styles.row}>
            <Pic source={pictures['tolvarinLogo3.png']} style={styles.logo} resizeMode="contain" alt="" />
            <ChangeLanguagePicker />
          </View>
          <View style={styles.title}>
            <Txt kind="title" role="heading" style={{ color: '#fff' }}>
              {translate('chooseCompany')}
            </Txt>
          </View>
        </>
      }
    >
      <Form onSubmit={submit}>
        {(send) => (
          <View style={styles.form}>
            <TextField
              label={translate('companyName')}
              testID="companyName"
              value={name}
              onChangeText={type}
              onBlur={name ? searchOnLeaving : undefined}
              onSubmitEditing={send}
              editable={!searching}
              autoComplete="organization"
              autoCorrect={false}
              returnKeyType="search"
              error={translate(error)}
              right={
                searching ? (
                  <Spinner size="small" delay={0} style={styles.search} />
                ) : (
                  <Press
                    label={translate(company ? 'continue' : 'search')}
                    style={[styles.search, { backgroundColor: searchColor }]}
                    onPress={send}
                  >
                    <Icon name={company ? 'check' : 'search'} size={15} color={textOn(searchColor)} />
                  </Press>
                )
              }
            />
            {company ? (
              <View style={styles.found} role="status">
                <Icon name="building" color={palette.success} />
                <Txt kind="heading" style={{ flex: 1 }}>
                  {String(company.departmentname ?? company.customername ?? name)}
                </Txt>
              </View>
            ) : null}
            {name ? (
              <Button busy={searching} title={translate(company ? 'continue' : 'search')} onPress={send} />
            ) : null}
            {name && !error ? null : (
              <>
                <Button
                  icon="qrcode"
                  kind={name ? 'secondary' : 'primary'}
                  disabled={searching}
                  title={translate('byCamera')}
                  onPress={() => pushRoute('QRScanner', { item: { datatype: 'loginFooter' } })}
                />
                <Button
                  kind="secondary"
                  icon="images"
                  disabled={searching}
                  title={translate('byFile')}
                  onPress={readPicture}
                />
              </>
            )}
            {(!name || error) && !company && !isBlank(globValue.customerConfig) ? (
              <Button kind="quiet" title={translate('login')} onPress={() => replaceRoute('Login')} />
            ) : null}
          </View>
        )}
      </Form>
    </SignInFrame>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  logo: { width: 140, height: 60 },
  title: { flex: 1, minHeight: 100, justifyContent: 'flex-end' },
  form: { gap: space.m, minHeight: 280 },
  found: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 44 },
  search: { width: touch, height: touch, borderRadius: radius.m, alignItems: 'center', justifyContent: 'center' },
})
