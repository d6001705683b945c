import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { isOnColor, palette } from '@/core/ui/look'
import { Txt } from '@/core/ui/Txt'
import { checkTypeAndTranslate, isEmpty } from '@/core/values'
import type { FieldState } from './fieldState'
import { lockedInk } from './style'

/** The name of a field as the user reads it. Servers write records and truth values in its place: these are no names. */
export const fieldLabel = ({ labelname }: FieldMeta): string =>
  isEmpty(labelname) || !['string', 'number'].includes(typeof labelname)
    ? ''
    : String(checkTypeAndTranslate(labelname, translate))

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
  return (
    <Txt kind="label" allowFontScaling={false} style={[style, state?.locked && lockedInk(style)]}>
      {state?.required ? (
        <Txt kind="label" style={{ color: isOnColor(own) ? own : palette.danger }}>
          {'* '}
        </Txt>
      ) : null}
      {label}
    </Txt>
  )
}
