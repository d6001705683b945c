import { useState } from 'react'
import { Platform, Pressable, StyleSheet, type TextInputProps, type TextStyle } from 'react-native'
import { Colors } from '@/core/config'
import { globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import {
  Box,
  Eye,
  Icon,
  InputBox,
  isOnColor,
  Press,
  sharedStyle,
  space,
  Txt,
  touch,
  withoutCorrections,
} from '@/core/ui'
import { FieldLabel, fieldLabel, fieldTestID, isCode, isFlat, lockedInk, ownField, splitInputLook } from '../../field'
import { isNumeric, isWhole, maySign } from './numbers'
import type { TextFieldState } from './useTextField'

export interface BoxKind {
  label?: 'above' | 'beside' | 'none'
  leftIcon?: string
  rightIcon?: string
  /** A button at the left that reads "search" and writes what is typed. */
  searches?: boolean
  /** A password can be looked at. */
  secret?: boolean
}

interface BoxIconProps {
  name: string
  side: 'left' | 'right'
  /** Without a frame around the box, it stands at the edge of the text above and below. */
  flat: boolean
}
const BoxIcon = ({ name, side, flat }: BoxIconProps) => (
  <Icon name={name} size={16} style={[styles.icon, flat && styles[side]]} />
)

const keyboardOf = (item: FieldMeta) => {
  if (!isNumeric(item)) return 'default'
  // The one with a minus.
  if (Platform.OS === 'android' && maySign(item)) return 'numeric'
  return isWhole(item) ? 'number-pad' : 'decimal-pad'
}

/** Members of the field that go to the box as they are. */
const ownProps = (item: FieldMeta): TextInputProps => ({
  ...(item.textAlign && { textAlign: item.textAlign }),
  ...(item.textAlignVertical && { textAlignVertical: item.textAlignVertical }),
  ...(item.placeholderTextColor && { placeholderTextColor: item.placeholderTextColor }),
  keyboardType: item.keyboardType ?? keyboardOf(item),
})

interface Props {
  item: FieldMeta
  kind: BoxKind
  field: TextFieldState
  expressionControl?: TextStyle
}

/** A text box with its label: nearly every field that is typed into. */
export const TextBox = ({ item, kind, field, expressionControl }: Props) => {
  useLanguage()
  const [revealed, setRevealed] = useState(false)
  const { place, state, input, search } = field
  const label = fieldLabel(item)
  const look = expressionControl ?? state.look
  const { frame, text } = splitInputLook(globValue.themeStyle?.input?.style, item.style, look)
  const long = !!item.multiLine || /^(description|text_editor)/.test(String(item.datatype))
  // A line below tells nothing of how much room there is above it.
  const framed = long && isFlat(frame) && !frame.backgroundColor
  // Light letters are meant for the band that the box stands on.
  const onBand = isOnColor(text.color)
  const secret = kind.secret && /password$/i.test(String(item.paramrealpath))
  // In a locked box nobody gets to the end of a line that is too long.
  const wraps = !long && !state.editable && !secret && !item.secureTextEntry && input.value.length > 20
  // Nor does a locked box scroll on Android phones: a form shows all of it. Rows of lists stay short.
  const isInList = place.kind === 'listRow' || place.kind === 'groupRow'
  const hasLabel = !!label && kind.label !== 'none' && String(item.labelshow) !== '0'
  return (
    <Box style={[styles.field, kind.label === 'beside' && styles.beside, item.containerStyle]}>
      {hasLabel ? (
        <FieldLabel field={item} state={state} style={[item.inputLabelStyle, kind.label === 'beside' && styles.side]} />
      ) : null}
      <InputBox
        {...input}
        {...(onBand && { placeholderTextColor: text.color })}
        {...ownProps(item)}
        testID={fieldTestID(place, item)}
        // Some templates show no name: for who does not see the rest it has one.
        accessibilityLabel={label || translate(item.placeholdername) || fieldLabel(ownField(item, place))}
        required={state.required}
        placeholder={translate(item.placeholdername || item.defaultdata) || undefined}
        {...((secret || isCode(item)) && withoutCorrections)}
        secureTextEntry={secret ? !revealed : !!item.secureTextEntry}
        allowFontScaling={false}
        cursorColor={Colors.DEFAULT_COLOR}
        multiline={long || wraps}
        {...(long && { blurOnSubmit: false, returnKeyType: 'default' as const })}
        boxStyle={[
          kind.label === 'beside' && styles.rest,
          framed && onBand && styles.flat,
          !framed && [isFlat(frame) && styles.flat, frame, wraps && styles.asHighAsText],
        ]}
        style={[
          text,
          long && styles.long,
          long && (state.editable || isInList) && styles.scrolling,
          wraps && styles.whole,
          framed && inFrame,
          // A result that a script has coloured is seen in that colour.
          state.locked && !look?.color && lockedInk(text),
        ]}
        left={
          kind.searches ? (
            <Press label={translate('search')} style={styles.button} onPress={search}>
              <Icon name="search" size={16} />
            </Press>
          ) : kind.leftIcon ? (
            <BoxIcon name={kind.leftIcon} side="left" flat={isFlat(frame)} />
          ) : null
        }
        right={
          secret ? (
            <Eye open={revealed} onPress={() => setRevealed(!revealed)} />
          ) : field.changeSign ? (
            // No Press: the number is not done yet.
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={translate('changeSign')}
              style={styles.button}
              onPress={field.changeSign}
            >
              <Txt kind="heading">±</Txt>
            </Pressable>
          ) : kind.rightIcon ? (
            <BoxIcon name={kind.rightIcon} side="right" flat={isFlat(frame)} />
          ) : null
        }
      />
    </Box>
  )
}

/** Over what the template says of the sides. */
const inFrame = sharedStyle({ padding: space.m })
const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  beside: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  side: { width: '35%' },
  rest: { flex: 1 },
  button: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
  icon: { marginHorizontal: space.m },
  left: { marginLeft: 0 },
  right: { marginRight: 0 },
  flat: { backgroundColor: 'transparent' },
  long: { minHeight: 88, textAlignVertical: 'top' },
  scrolling: { maxHeight: 240 },
  whole: { alignSelf: 'center', paddingVertical: space.s },
  asHighAsText: { height: 'auto' },
})
