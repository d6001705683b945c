import { useEffect, useRef, useState } from 'react'
import {
  Platform,
  Pressable,
  StyleSheet,
  TextInput,
  type TextInputInstance,
  type TextInputKeyPressEvent,
  View,
} from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { InBox, palette, radius, readable, space, Txt } from '@/core/ui'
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
import { selectAll, selectsOnFocus } from '../text/useTextField'
import { useDraft } from '../useDraft'
import { CustomKeyboard } from './CustomKeyboard'
import { type Plate, plateText, readPlate, typeInBoxes, typeLetter } from './plate'

const boxesText = ({ digits, letters }: Plate) =>
  [digits, letters].map((boxes) => boxes.map((box) => box || '_').join('')).join(' ')

/** A number plate: a box for each digit and letter. */
export const TextPicker = ({ item }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const [digitCount, letterCount] = [Number(item.numberPickerCount) || 4, Number(item.letterPickerCount) || 3]
  const stored = useWatched((place) => String(readField(place, item) ?? ''))
  const [entered, setEntered] = useState<Plate>()
  const [letterAt, setLetterAt] = useState<number>()
  const boxes = useRef<(TextInputInstance | null)[]>([])
  const draft = useDraft((text) => {
    if (text !== String(readField(place, item) ?? '')) void commitField(place, item, text)
  })
  // A script can open another tab meanwhile.
  useEffect(() => draft.finish, [])
  // The boxes know where a digit stands, the text does not.
  const isOwn = entered && (draft.draft !== null || plateText(entered) === stored)
  const plate = isOwn ? entered : readPlate(stored, digitCount, letterCount)

  /** Several keys can come before anything is drawn. */
  const latest = useRef(plate)
  latest.current = plate
  const latestAt = useRef(letterAt)
  latestAt.current = letterAt
  const enter = (next: Plate) => {
    latest.current = next
    setEntered(next)
    draft.enter()
    draft.type(plateText(next))
  }
  /** The box that has the focus, or is about to get it: who types fast is still in the one before. */
  const boxAt = useRef(0)
  const hasChanged = useRef(false)
  const typeDigits = (at: number, text: string) => {
    hasChanged.current = true
    const [next, to] = typeInBoxes(latest.current, at, boxAt.current, text)
    enter(next)
    const box = boxes.current[to]
    if (box) box.focus()
    else boxes.current[boxAt.current]?.blur()
    boxAt.current = to
  }
  /** Where the digit that is there is typed again, browsers and Android report no change. */
  const noteKey = (at: number, event: TextInputKeyPressEvent) => {
    const { key } = event.nativeEvent
    if (!key || key !== plate.digits[at]) return
    if (Platform.OS === 'web') {
      event.preventDefault()
      typeDigits(at, key)
      return
    }
    hasChanged.current = false
    setTimeout(() => hasChanged.current || typeDigits(at, key))
  }
  // From box to box the plate is still being entered.
  const leaveBox = () =>
    setTimeout(() => {
      if (!boxes.current.some((box) => box?.isFocused())) draft.leave()
    })
  const typeLetterKey = (key: string) => {
    const [letters, at] = typeLetter(latest.current.letters, latestAt.current ?? 0, key)
    enter({ ...latest.current, letters })
    latestAt.current = at
    setLetterAt(at)
  }
  const finish = () => {
    setLetterAt(undefined)
    draft.leave()
  }
  const accent = readable(Colors.DEFAULT_COLOR)
  return (
    <View style={[styles.field, item.containerStyle]} testID={fieldTestID(place, item)}>
      <FieldLabel field={item} state={state} style={item.inputLabelStyle} />
      <View style={styles.boxes}>
        {plate.digits.map((digit, at) => (
          <TextInput
            key={at}
            ref={(box) => void (boxes.current[at] = box)}
            aria-label={`${fieldLabel(item)} ${at + 1}`}
            value={digit}
            editable={state.editable}
            placeholder="0"
            placeholderTextColor={palette.faint}
            inputMode="numeric"
            selectTextOnFocus={selectsOnFocus}
            onFocus={() => {
              boxAt.current = at
              if (!selectsOnFocus) selectAll(boxes.current[at], '')
            }}
            onKeyPress={(event) => noteKey(at, event)}
            onChangeText={(text) => typeDigits(at, text)}
            onBlur={leaveBox}
            style={[styles.box, !state.editable && styles.locked]}
          />
        ))}
        <View style={styles.gap} />
        {plate.letters.map((letter, at) => (
          <Pressable
            key={at}
            role="button"
            aria-label={`${fieldLabel(item)} ${digitCount + at + 1}: ${letter || translate('letters')}`}
            disabled={!state.editable}
            onPress={() => setLetterAt(at)}
            style={[
              styles.box,
              styles.letterBox,
              !state.editable && styles.locked,
              letterAt === at && { borderColor: accent, borderWidth: 2 },
            ]}
          >
            <InBox look={styles.box}>
              <Txt style={[styles.letter, (!letter || !state.editable) && styles.faint]}>{letter || 'A'}</Txt>
            </InBox>
          </Pressable>
        ))}
      </View>
      <CustomKeyboard
        visible={letterAt !== undefined}
        text={boxesText(plate)}
        hide={finish}
        onPress={typeLetterKey}
        onSubmit={finish}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  boxes: { flexDirection: 'row', gap: 6 },
  gap: { width: space.xs },
  box: {
    flex: 1,
    minWidth: 0,
    maxWidth: 52,
    height: 52,
    textAlign: 'center',
    borderWidth: 1,
    borderColor: palette.edge,
    borderRadius: radius.m,
    backgroundColor: palette.card,
    color: palette.ink,
    fontSize: 20,
    fontFamily: Fonts.nunitoBold,
  },
  locked: { backgroundColor: palette.ground, color: palette.faint },
  faint: { color: palette.faint },
  letterBox: { alignItems: 'center', justifyContent: 'center' },
  letter: { fontSize: 20, lineHeight: 28, fontFamily: Fonts.nunitoBold },
})
