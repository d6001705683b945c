import { useEffect, useId } from 'react'
import { StyleSheet, TextInput, type TextInputInstance, View } from 'react-native'
import { Colors, FontSize, Fonts } from '@/core/config'
import { formatField } from '@/core/display'
import { translate } from '@/core/language'
import { Icon, OnItsOwn, Press, palette, radius, space, Txt, textOn, touch, useInk } from '@/core/ui'
import { isEmpty, isOn } from '@/core/values'
import { keepFocus } from '@/platform/focus'
import { type CountStep, counterClick, onCountChange } from '../../abilities/counts'
import { FieldLabel, fieldLabel, useFieldState, useFieldValue, usePlace } from '../../field'
import { selectAll, selectsOnFocus } from '../text/useTextField'
import { useDraft } from '../useDraft'
import type { ButtonProps } from './buttonKinds'
import { ButtonFrame } from './MyButton'

interface CounterProps extends ButtonProps {
  empty: string
  color: string
  /** Where the plus stands, and before it the basket. */
  spot?: string
}

/** Minus, the count, plus. The count can be typed. */
const Counter = ({ item, testID, disabled, empty, color, spot }: CounterProps) => {
  const place = usePlace()
  const value = useFieldValue(item)
  const ink = useInk({ color }, item.inputStyle)
  const { draft, type, enter, leave, finish } = useDraft((text) => void onCountChange(place, item, text))
  // In a list the box goes when its row is scrolled out of sight: what was typed there counts all the same.
  useEffect(() => finish, [])
  const step = (icon: CountStep, style: object) => (
    <Press
      label={`${fieldLabel(item)} ${icon === 'plus' ? '+' : '−'}`.trim()}
      testID={`${testID}-${icon}`}
      disabled={disabled}
      spot={icon === 'plus' ? spot : undefined}
      style={[styles.step, style]}
      onPress={() => counterClick(place, item, icon)}
    >
      <Icon name={icon} size={14} color={color} style={item.buttonIconStyle} />
    </Press>
  )
  return (
    <>
      {step('minus', item.buttonContainerStyle)}
      <TextInput
        testID={testID}
        accessibilityLabel={fieldLabel(item)}
        value={draft ?? (isEmpty(value) ? empty : formatField(String(value), 'long'))}
        editable={!disabled}
        inputMode="numeric"
        selectTextOnFocus={selectsOnFocus}
        allowFontScaling={false}
        style={[styles.count, { color }, item.inputStyle, ink]}
        onChangeText={type}
        onFocus={(event) => {
          enter()
          if (!selectsOnFocus) selectAll(event.currentTarget as unknown as TextInputInstance, '')
        }}
        onBlur={leave}
      />
      {step('plus', item.buttonContainerStyle)}
    </>
  )
}

/** A row's count in a shop's list: a basket until there is one. */
export const CounterButton = (props: ButtonProps) => {
  const { item, testID, disabled, expressionControl } = props
  const place = usePlace()
  const spot = useId()
  const value = useFieldValue(item)
  const none = value !== '' && Number(value) === 0 && value !== null && value !== undefined
  const pill = StyleSheet.flatten([styles.pill, item.containerStyle, expressionControl])
  if (none) {
    return (
      <Press
        label={translate('basket')}
        testID={`${testID}-plus`}
        disabled={disabled}
        spot={spot}
        // As wide as the count that comes in its place: the rows below must not move under the next press.
        style={[styles.basket, { width: pill.width, maxWidth: pill.maxWidth }, item.basketContainer]}
        onPress={() => {
          keepFocus()
          void counterClick(place, item, 'plus')
        }}
      >
        <Icon name="shopping-bag" size={16} color={Colors.DEFAULT_COLOR} />
        <Txt kind="label" allowFontScaling={false}>
          {translate('basket')}
        </Txt>
      </Press>
    )
  }
  return (
    <ButtonFrame gradient={isOn(item.isGradient)} style={pill}>
      <Counter {...props} empty="1" color={textOn(Colors.DEFAULT_COLOR)} spot={spot} />
    </ButtonFrame>
  )
}

export const BigCounterButton = (props: ButtonProps) => {
  const { item } = props
  const state = useFieldState(item)
  return (
    <View style={[styles.field, item.containerStyle]}>
      <FieldLabel field={item} state={state} style={item.labelStyle} />
      <View style={styles.big}>
        <OnItsOwn>
          <Counter {...props} empty="0" color={palette.ink} />
        </OnItsOwn>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  step: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
  count: {
    flex: 1,
    minWidth: 24,
    height: touch,
    textAlign: 'center',
    fontFamily: Fonts.nunitoBold,
    fontSize: Math.max(16, FontSize[16]),
    outlineStyle: 'none' as 'solid',
  },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    width: 150,
    // Three columns leave less.
    maxWidth: '100%',
    borderRadius: radius.round,
  },
  big: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: palette.edge,
    borderRadius: radius.m,
    backgroundColor: palette.card,
  },
  basket: {
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: space.s,
    paddingLeft: space.s,
  },
})
