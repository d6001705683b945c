import type { StyleProp, TextStyle } from 'react-native'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { palette } from '@/core/ui/look'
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
  return (
    <Txt kind="label" allowFontScaling={false} style={[style, state?.locked && { color: palette.faint }]}>
      {label}
      {state?.required ? (
        <Txt kind="label" style={{ color: palette.danger }}>
          {' *'}
        </Txt>
      ) : null}
    </Txt>
  )
}
