import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { palette, textOn } from '@/core/ui/look'
import { Txt } from '@/core/ui/Txt'
import { checkTypeAndTranslate, isEmpty } from '@/core/values'
import type { FieldState } from './fieldState'

/** The name of a field as the user reads it. */
export const fieldLabel = (field: FieldMeta): string =>
  isEmpty(field.labelname) ? '' : String(checkTypeAndTranslate(field.labelname, translate))

interface Props {
  field: FieldMeta
  state?: Partial<FieldState>
  style?: StyleProp<TextStyle>
}

export const FieldLabel = ({ field, state, style }: Props) => {
  useLanguage()
  const label = fieldLabel(field)
  if (!label) return null
  const own = StyleSheet.flatten(style)?.color
  // A light label stands on a colour, where neither red nor grey can be read.
  const onColor = typeof own === 'string' && textOn(own) === palette.ink
  return (
    <Txt
      kind="label"
      allowFontScaling={false}
      style={[style, state?.locked && (onColor ? { opacity: 0.75 } : { color: palette.faint })]}
    >
      {state?.required ? (
        <Txt kind="label" style={{ color: onColor ? own : palette.danger }}>
          {'* '}
        </Txt>
      ) : null}
      {label}
    </Txt>
  )
}
