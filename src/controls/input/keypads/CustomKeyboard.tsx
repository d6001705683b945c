import { useContext, useEffect, useRef } from 'react'
import { type HostInstance, Platform, Pressable, StyleSheet, View } from 'react-native'
import { SafeAreaInsetsContext } from 'react-native-safe-area-context'
import { Fonts } from '@/core/config'
import { translate } from '@/core/language'
import { Icon, Layer, palette, pullIsOurs, radius, readable, space, Txt, usePull } from '@/core/ui'
import { keysTyped } from './keysTyped'

const rows = ['ФЦУЖЭНГШҮЗКЪ', 'ЙЫБӨАХРОЛДПЕ', 'ЯЧЁСМИТЬВЮЩ'].map((row) => [...row])
const letters = new Set(rows.flat())

interface Props {
  visible: boolean
  /** What was entered so far: the sheet may lie over its boxes. */
  text?: string
  hide: () => void
  /** Gets the letter, or "back". */
  onPress: (key: string) => void
  onSubmit: () => void
}

const Key = ({ label, wide, onPress }: { label: string; wide?: number; onPress?: () => void }) => (
  <Pressable
    role="button"
    aria-label={translate(label === 'back' ? 'deleteLetter' : label)}
    onPress={onPress}
    style={({ pressed }) => [styles.key, !!wide && { flex: wide, height: 44 }, pressed && styles.pressed]}
  >
    {label === 'back' ? <Icon name="arrow-left" size={16} /> : <Txt style={styles.letter}>{translate(label)}</Txt>}
  </Pressable>
)

const Keys = ({ text, hide, onPress, onSubmit }: Omit<Props, 'visible'>) => {
  const keys = useRef<HostInstance>(null)
  useEffect(() => {
    if (Platform.OS === 'web') keys.current?.focus()
  }, [])
  const { offset, panHandlers } = usePull(hide)
  const { bottom } = useContext(SafeAreaInsetsContext) ?? { bottom: 0 }
  return (
    <Layer place="below" shade="transparent" label={translate('letters')} onClose={hide} offset={offset}>
      <View
        ref={keys}
        tabIndex={-1}
        style={[styles.sheet, pullIsOurs, { paddingBottom: bottom + space.m }]}
        {...panHandlers}
        {...keysTyped((key) => {
          const letter = key.toUpperCase()
          if (letters.has(letter)) onPress(letter)
          else if (key === 'Backspace') onPress('back')
          else if (key === 'Enter') onSubmit()
          else return false
          return true
        })}
      >
        {text === undefined ? null : (
          <Txt aria-live="polite" style={styles.text}>
            {text}
          </Txt>
        )}
        {rows.map((row, at) => (
          <View key={at} style={styles.row}>
            {row.map((letter) => (
              <Key key={letter} label={letter} onPress={() => onPress(letter)} />
            ))}
            {at === 2 ? <Key label="back" onPress={() => onPress('back')} /> : null}
          </View>
        ))}
        <View style={styles.row}>
          <Key label="letterSpace" wide={4} />
          <Key label="done" wide={1.6} onPress={onSubmit} />
        </View>
      </View>
    </Layer>
  )
}

/** The capital letters of number plates, whatever keyboard the phone has. A keyboard of keys works too. */
export const CustomKeyboard = ({ visible, ...rest }: Props) => (visible ? <Keys {...rest} /> : null)

const styles = StyleSheet.create({
  sheet: { gap: 6, padding: 6, backgroundColor: '#E3E6EA', outlineStyle: 'none' as 'solid' },
  text: { textAlign: 'center', fontSize: 24, lineHeight: 36, letterSpacing: 3, fontFamily: Fonts.nunitoBold },
  row: { flexDirection: 'row', gap: 4 },
  key: {
    flex: 1,
    height: 50,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.s,
    backgroundColor: palette.card,
  },
  pressed: { backgroundColor: palette.edge },
  letter: { fontSize: 16, fontFamily: Fonts.nunitoBold, color: readable(palette.ink) },
})
