import { useRef, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { grouped } from '@/core/display'
import { navigator } from '@/core/hosts'
import { translate, useLanguage } from '@/core/language'
import { Button, barInk, Gradient, Icon, palette, radius, readable, space, Txt } from '@/core/ui'
import {
  type ControlProps,
  commitField,
  FieldLabel,
  fieldLabel,
  fieldTestID,
  useFieldState,
  usePlace,
  useWatched,
} from '../../field'
import { readField } from '../../field/place'
import { useUnread } from '../text/unread'
import { digitsOf, pressKey } from './amount'
import { keysTyped } from './keysTyped'

const digits = ['1', '2', '3', '4', '5', '6', '7', '8', '9']

interface Props extends ControlProps {
  /** On the company's colours, with the way back and on below; else the tick among the keys ends it. */
  banded: boolean
}

/** An amount and the keys to enter it, large enough for a thumb. */
const AmountKeypad = ({ item, banded }: Props) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const stored = useWatched((place) => digitsOf(readField(place, item)))
  const [draft, setDraft] = useState<string | null>(null)
  /** Several keys can come before anything is drawn. */
  const latest = useRef(draft)
  latest.current = draft
  const noteUnread = useUnread(place)
  const amount = draft ?? stored
  // The keys enter none, but a server or script may have put one there.
  const isBelowZero = useWatched((place) => /^\s*-/.test(String(readField(place, item) ?? '')))
  const sign = draft === null && isBelowZero ? '-' : ''
  const enter = (text: string) => {
    if (!state.editable) return
    latest.current = text
    setDraft(text)
    noteUnread(`${fieldLabel(item)}: ${translate('amountNotEntered')}`)
  }
  // Its script may pay: only who says so has entered the amount. All other ways lead out, or elsewhere in the form.
  const finish = () => {
    const entered = latest.current
    latest.current = null
    setDraft(null)
    noteUnread()
    if (entered !== null && entered !== digitsOf(readField(place, item))) void commitField(place, item, entered)
  }
  const press = (key: string) => (key === 'tick' ? finish() : enter(pressKey(latest.current ?? stored, key)))
  const ink = banded ? barInk() : palette.ink
  const keys = [...digits, ...(banded ? ['000', '0', '<'] : ['<', '0', 'tick'])]
  const content = (
    <View
      role="group"
      aria-label={fieldLabel(item)}
      tabIndex={0}
      testID={fieldTestID(place, item)}
      style={styles.pad}
      {...keysTyped((key) => {
        if (/^\d$/.test(key)) press(key)
        else if (key === 'Backspace') press('<')
        else if (key === 'Delete') enter('')
        else if (key === 'Enter') finish()
        else return false
        return true
      })}
    >
      <FieldLabel field={item} state={state} style={[{ color: ink }, item.inputLabelStyle]} />
      <Txt
        aria-live="polite"
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.amount, { color: ink }, item.style]}
      >
        {amount ? `${sign}${grouped(amount)}₮` : ' '}
      </Txt>
      <View style={styles.keys}>
        {keys.map((key) => (
          <Pressable
            key={key}
            role="button"
            aria-label={key === '<' ? translate('deleteLetter') : key === 'tick' ? translate('done') : key}
            disabled={!state.editable}
            onPress={() => press(key)}
            onLongPress={key === '<' ? () => enter('') : undefined}
            style={({ pressed }) => [
              styles.key,
              banded && styles.onBand,
              key === 'tick' && { backgroundColor: readable(Colors.DEFAULT_COLOR) },
              (pressed || !state.editable) && { opacity: 0.6 },
            ]}
          >
            {key === '<' || key === 'tick' ? (
              <Icon name={key === 'tick' ? 'check' : 'backspace'} size={22} color={key === 'tick' ? '#fff' : ink} />
            ) : (
              <Txt style={[styles.digit, { color: ink }]}>{key}</Txt>
            )}
          </Pressable>
        ))}
      </View>
    </View>
  )
  if (!banded) return <View style={item.containerStyle}>{content}</View>
  return (
    <Gradient style={[styles.band, item.containerStyle]}>
      {content}
      <View style={styles.buttons}>
        <Button
          kind="secondary"
          title={translate('back')}
          style={styles.button}
          onPress={() => navigator.back({ byUser: true })}
        />
        <Button kind="secondary" title={translate('goOn')} style={styles.button} onPress={finish} />
      </View>
    </Gradient>
  )
}

export const InputWithNumberKeyboard = (props: ControlProps) => <AmountKeypad {...props} banded />
export const InputWithNumberKeyboard2 = (props: ControlProps) => <AmountKeypad {...props} banded={false} />

const styles = StyleSheet.create({
  band: { gap: space.l, padding: space.l, borderRadius: radius.l },
  pad: { alignItems: 'center', gap: space.s, outlineStyle: 'none' as 'solid' },
  // Its room is kept while it is empty: the keys must not move away below the finger.
  amount: { minHeight: 48, fontSize: 36, lineHeight: 48, fontFamily: Fonts.nunitoBold, fontVariant: ['tabular-nums'] },
  keys: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.s, maxWidth: 360 },
  key: {
    width: '31%',
    height: 60,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    backgroundColor: palette.fill,
    userSelect: 'none',
  },
  onBand: { backgroundColor: 'rgba(255, 255, 255, 0.18)' },
  digit: { fontSize: 24, lineHeight: 32, fontFamily: Fonts.nunitoBold },
  buttons: { flexDirection: 'row', gap: space.s },
  button: { flex: 1 },
})
