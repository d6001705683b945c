import { type ReactNode, useEffect, useRef, useState } from 'react'
import { type HostInstance, StyleSheet, type TextStyle, View } from 'react-native'
import { Fonts } from '@/core/config'
import { globValue } from '@/core/globValue'
import type { FieldMeta } from '@/core/types'
import { Box, boxSign, hasKeyboard, Icon, palette, radius, space, Txt } from '@/core/ui'
import {
  FieldLabel,
  type FieldState,
  fieldLabel,
  fieldTestID,
  isFlat,
  lockedInk,
  onFocusAsked,
  splitInputLook,
  splitLook,
  useComplaint,
  usePlace,
} from '../field'
import { Choice } from './choice/Choice'

interface Props {
  item: FieldMeta
  state: FieldState
  /** What was chosen; with nothing chosen the placeholder stands there. */
  value: ReactNode
  placeholder: string
  icon?: string
  /** The theme's look of such boxes. */
  boxStyle?: TextStyle
  expressionControl?: TextStyle
  open: boolean
  onPress: () => void
}

/** A box that shows a value and opens what chooses another: lookups, dates, times. */
export const ValueBox = (props: Props) => {
  const { item, state, value, placeholder, icon, boxStyle, expressionControl, open, onPress } = props
  const place = usePlace()
  // Above a list it stands beside the search box, and looks like it.
  const theme = place.kind === 'criteria' && !item.containerStyle ? undefined : boxStyle
  // Templates that dress fields of any kind give box and text in one record, as text boxes take it.
  const own = splitLook(item.style)
  const look = expressionControl ?? state.look
  const { frame, text } = splitLook(theme, own.frame, item.containerStyle, look)
  const typed = splitInputLook(globValue.themeStyle?.input?.style)
  const empty = value === undefined || value === null || value === ''
  // Where nothing can be chosen, nobody is asked to.
  const shown = empty ? (state.editable ? placeholder : '–') : value
  // A locked box opens no list in which the rest could be read. Where a template keeps the box small, that would lie over its
  // neighbours.
  const mayGrow = !state.editable && frame.maxHeight === undefined
  const wraps = mayGrow && typeof shown === 'string' && shown.length > 20
  const ink = [styles.text, typed.text, empty ? [styles.placeholder, item.placeholderStyle] : own.text, text]
  const complaint = useComplaint()
  const box = useRef<HostInstance>(null)
  const [focused, setFocused] = useState(false)
  const id = fieldTestID(place, item)
  // On a phone, in its browser as well, only text boxes take the focus: the keyboard would go.
  useEffect(
    () => (hasKeyboard() && state.editable ? onFocusAsked(id, () => box.current?.focus()) : undefined),
    [id, state.editable],
  )
  return (
    <Box style={[styles.field, item.mainStyle]}>
      {String(item.labelnameshow) === '0' ? null : <FieldLabel field={item} state={state} style={item.labelStyle} />}
      <Choice
        ref={box}
        role="combobox"
        label={fieldLabel(item) || placeholder}
        testID={id}
        aria-expanded={open}
        aria-required={state.required || undefined}
        {...complaint}
        accessibilityValue={{ text: typeof shown === 'string' ? shown : undefined }}
        locked={!state.editable}
        style={[
          styles.box,
          !state.editable && styles.off,
          isFlat(frame) && styles.flat,
          frame,
          wraps && styles.asHighAsText,
          boxSign(!!complaint, focused),
        ]}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        onPress={onPress}
      >
        {typeof shown === 'string' ? (
          <Txt
            allowFontScaling={false}
            numberOfLines={wraps ? undefined : 2}
            style={[ink, state.locked && !look?.color && lockedInk(ink)]}
          >
            {shown}
          </Txt>
        ) : (
          <View style={styles.text}>{shown}</View>
        )}
        {icon ? (
          <View style={[styles.icon, item.iconContainerStyle, item.downIconContainerStyle]}>
            <Icon
              name={icon}
              size={14}
              color={item.placeholderStyle?.color ?? (state.editable ? palette.soft : palette.edge)}
            />
          </View>
        ) : null}
      </Choice>
    </Box>
  )
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  box: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.m,
    paddingVertical: space.xs,
    gap: space.s,
    borderWidth: 1,
    borderColor: palette.edge,
    borderRadius: radius.m,
    backgroundColor: palette.card,
    outlineStyle: 'none' as 'solid',
  },
  flat: { paddingHorizontal: 0, backgroundColor: 'transparent' },
  off: { backgroundColor: palette.ground },
  asHighAsText: { height: 'auto' },
  text: { flex: 1, fontSize: 16 },
  // Lighter than what was chosen: the two are told apart at a glance.
  placeholder: { color: palette.faint, fontFamily: Fonts.nunito },
  icon: { width: 20, alignItems: 'center' },
})
