import { StyleSheet, type TextStyle, View } from 'react-native'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Gradient, Icon, Press, radius, space, TextField, touch } from '@/core/ui'
import { isOn } from '@/core/values'
import { FieldLabel, fieldLabel, fieldTestID, splitInputLook } from '../../field'
import type { TextFieldState } from './useTextField'

export interface SearchKind {
  /** The icon stands at the left and only tells; else a button at the right searches. */
  iconLeft?: boolean
  gradient?: boolean
  square?: boolean
}

interface Props {
  item: FieldMeta
  kind: SearchKind
  field: TextFieldState
  expressionControl?: TextStyle
}

export const SearchBox = ({ item, kind, field, expressionControl }: Props) => {
  useLanguage()
  const { place, state, input, text: typed, search, clear } = field
  const label = fieldLabel(item)
  const { frame, text } = splitInputLook(item.style, expressionControl ?? state.look)
  const box = (
    <View style={[styles.field, item.mainStyle]}>
      {isOn(item.labelshow) ? (
        <FieldLabel field={item} style={[kind.gradient && styles.onGradient, item.inputLabelStyle]} />
      ) : null}
      <TextField
        {...input}
        testID={fieldTestID(place, item)}
        accessibilityLabel={label || translate('search')}
        placeholder={translate(item.placeholdername) || label || translate('search')}
        {...(item.placeholderTextColor && { placeholderTextColor: item.placeholderTextColor })}
        allowFontScaling={false}
        returnKeyType="search"
        inputMode="search"
        boxStyle={[kind.square && styles.square, frame]}
        style={text}
        left={kind.iconLeft ? <Icon name="search" size={16} style={styles.icon} /> : null}
        right={
          <>
            {typed && state.editable ? (
              <Press
                testID={`${fieldTestID(place, item)}-clear`}
                label={translate('clear')}
                style={styles.button}
                onPress={clear}
              >
                <Icon name="backspace" size={18} />
              </Press>
            ) : null}
            {kind.iconLeft ? null : (
              <Press label={translate('search')} style={[styles.button, item.buttonStyle]} onPress={search}>
                <Icon name="search" size={16} />
              </Press>
            )}
          </>
        }
      />
    </View>
  )
  if (!kind.gradient) return box
  return <Gradient style={styles.gradient}>{box}</Gradient>
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  square: { borderRadius: radius.s },
  gradient: { paddingHorizontal: space.l, paddingVertical: space.s, borderRadius: radius.s },
  onGradient: { color: '#fff' },
  icon: { marginLeft: space.m },
  button: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
})
