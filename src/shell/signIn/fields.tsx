import { type Dispatch, type ReactElement, type RefObject, type SetStateAction, useEffect, useState } from 'react'
// biome-ignore lint/style/noRestrictedImports: Its size is asked for.
import { type HostInstance, Image, ScrollView, StyleSheet, type TextInputInstance, View } from 'react-native'
import { selectAll, selectsOnFocus, TickBox } from '@/controls/input'
import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import {
  Button,
  Eye,
  gutter,
  Icon,
  Press,
  palette,
  pictures,
  radius,
  Sheet,
  space,
  TextField,
  Txt,
  touch,
  withoutCorrections,
} from '@/core/ui'
import { ownMember } from '@/core/values'
import { Pic } from '@/platform/Pic'
import { activeDirectoryCheckBox, type LoginForm, offersDirectory, rememberUsername, typeUserName } from './loginForm'

interface FieldProps {
  item: FieldMeta
  form: LoginForm
  /** As long as its texts stand in the boxes, what is typed takes their place. */
  former: LoginForm
  setForm: Dispatch<SetStateAction<LoginForm>>
  /** A sign-in is under way. */
  busy: boolean
  /** The device knows its owner by finger or face. */
  hasBiometrics: boolean
  submit: () => void
  press: (path: string) => void
  /** The text boxes by path: Enter in the one goes on to the other. */
  boxes: RefObject<Dict<HostInstance | null>>
}

const pathOf = (item: FieldMeta) => item.paramrealpath ?? ''

/** The company's logo at the left edge of its box, whatever its shape. */
const Logo = ({ item }: FieldProps) => {
  const { width, height } = item.style as { width: number; height: number }
  const [shape, setShape] = useState(width / height)
  const address = Colors.Logo
  useEffect(() => {
    if (address)
      Image.getSize(
        address,
        (wide, high) => setShape(wide / high || 1),
        () => {},
      )
    else setShape(width / height)
  }, [address])
  return (
    <Pic
      source={address ? { uri: address } : pictures['tolvarinLogo3.png']}
      style={{ width: Math.min(width, height * shape), height }}
      resizeMode="contain"
      alt=""
    />
  )
}

const Words = ({ item, form }: FieldProps) => {
  const text = translate(form[pathOf(item)])
  return text ? (
    <Txt role={pathOf(item) === 'welcometext' ? 'heading' : undefined} style={item.style}>
      {text}
    </Txt>
  ) : null
}

const autofill: Dict<{ autoComplete: 'username' | 'current-password'; textContentType: 'username' | 'password' }> = {
  username: { autoComplete: 'username', textContentType: 'username' },
  password: { autoComplete: 'current-password', textContentType: 'password' },
}

const Input = ({ item, form, former, setForm, submit, boxes }: FieldProps) => {
  const [shown, setShown] = useState(false)
  const path = pathOf(item)
  const secret = !!item.secureTextEntry
  const isFormer = !!former[path] && form[path] === former[path]
  const type = (text: string) => {
    const changed = path === 'username' ? typeUserName(text) : { [path]: text }
    // A phone's password manager fills both boxes before either is drawn.
    setForm((typed) => ({ ...typed, ...changed }))
  }
  return (
    <TextField
      {...ownMember(autofill, path)}
      label={translate(item.labelname)}
      id={path}
      testID={path}
      value={String(form[path] ?? '')}
      onChangeText={type}
      secureTextEntry={secret && !shown}
      selectTextOnFocus={isFormer && selectsOnFocus}
      onFocus={({ currentTarget }) => {
        if (isFormer && !selectsOnFocus) selectAll(currentTarget as unknown as TextInputInstance, '')
      }}
      {...withoutCorrections}
      returnKeyType={secret ? 'go' : 'next'}
      enterKeyHint={secret ? 'go' : 'next'}
      ref={(box) => {
        boxes.current[path] = box
      }}
      submitBehavior={secret ? 'blurAndSubmit' : 'submit'}
      onSubmitEditing={() => (secret || form.password ? submit() : boxes.current.password?.focus())}
      right={secret ? <Eye open={shown} onPress={() => setShown(!shown)} /> : null}
    />
  )
}

const toggles: Dict<(form: LoginForm) => LoginForm> = {
  rememberUserName: rememberUsername,
  activedirectory: activeDirectoryCheckBox,
}

const Tick = ({ item, form, setForm, hasBiometrics, press }: FieldProps) => {
  const path = pathOf(item)
  if (path === 'activedirectory' && !offersDirectory()) return null
  if (path === 'loginFingerPrint' && !hasBiometrics) return null
  const checked = !!form[path]
  const toggle = ownMember(toggles, path)
  return (
    <Press
      accessibilityRole="checkbox"
      aria-checked={checked}
      testID={path}
      style={styles.tick}
      onPress={() => (toggle ? setForm(toggle(form)) : press(path))}
    >
      <TickBox on={checked} />
      <Txt>{translate(item.labelname)}</Txt>
    </Press>
  )
}

const Database = ({ item, form, setForm }: FieldProps) => {
  const [open, setOpen] = useState(false)
  const { displayfield = '', valuefield = '' } = item
  const placeholder = translate(item.placeholdername)
  const path = pathOf(item)
  const rows = item.data as Dict[]
  const chosen = rows.find((row) => row[valuefield] === form[path])?.[displayfield]
  return (
    <>
      <Press testID={path} label={chosen ?? placeholder} style={styles.picker} onPress={() => setOpen(true)}>
        <Txt style={[styles.grow, !chosen && { color: palette.faint }]}>{chosen ?? placeholder}</Txt>
        <Icon name="chevron-down" size={12} />
      </Press>
      {open ? (
        <Sheet title={placeholder} onClose={() => setOpen(false)}>
          <ScrollView>
            {rows.map((row) => (
              <Press
                key={row[valuefield]}
                style={styles.choice}
                onPress={() => {
                  setOpen(false)
                  const combo = { id: row[valuefield], name: row[displayfield], rowdata: row }
                  setForm({ ...form, [path]: row[valuefield], [`${path}combo`]: combo })
                }}
              >
                <Txt>{row[displayfield]}</Txt>
              </Press>
            ))}
          </ScrollView>
        </Sheet>
      ) : null}
    </>
  )
}

const Buttons = ({ item, busy, hasBiometrics, submit, press }: FieldProps) => (
  <View style={styles.buttons}>
    <Button style={styles.grow} busy={busy} title={translate(item.labelname)} testID="login" onPress={submit} />
    {hasBiometrics ? (
      <Press
        label={translate('signInByFinger')}
        disabled={busy}
        style={[styles.finger, { backgroundColor: `${Colors.DEFAULT_COLOR}22` }]}
        onPress={() => press('fingerPrint')}
      >
        <Icon name="fingerprint" size={24} color={Colors.DEFAULT_COLOR} />
      </Press>
    ) : null}
  </View>
)

const Link = ({ item, press, side }: FieldProps & { side: 'flex-end' | 'center' }) => (
  <Button
    kind="quiet"
    style={{ alignSelf: side, paddingHorizontal: 0 }}
    title={translate(item.labelname)}
    onPress={() => press(pathOf(item))}
  />
)

/** How the screen draws a field: by its render type, or else its data type. */
const drawings: Dict<(props: FieldProps) => ReactElement | null> = {
  loginLogo: Logo,
  text: Words,
  picker: Database,
  loginInput: Input,
  textButton: (props) => <Link {...props} side="flex-end" />,
  loginCheckBox: Tick,
  loginButtons: Buttons,
  loginFooter: (props) => <Link {...props} side="center" />,
}

export const LoginField = (props: FieldProps) => {
  const { rendertype, datatype } = props.item
  const Field = ownMember(drawings, rendertype || datatype)
  return Field ? <Field {...props} /> : null
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  tick: { minHeight: touch, flexDirection: 'row', alignItems: 'center', gap: space.m },
  picker: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderColor: palette.edge,
    borderRadius: radius.m,
  },
  choice: {
    minHeight: 52,
    justifyContent: 'center',
    paddingHorizontal: gutter,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: palette.line,
  },
  buttons: { flexDirection: 'row', gap: space.m, marginTop: space.s },
  finger: { width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
})
