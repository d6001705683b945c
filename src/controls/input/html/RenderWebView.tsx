/*
 * Shows a field's formatted text under its label, with the value passed through readableMarkup on
 * its way to Html. An empty value leaves the label alone, without a frame. RenderTextEditor hands
 * over to this when its field is not editable.
 */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { readableMarkup } from '@/core/files'
import { Html, space } from '@/core/ui'
import { type ControlProps, FieldLabel, fieldLabel, fieldTestID, useFieldValue, usePlace } from '../../field'

/** A formatted text, for reading. */
export const RenderWebView = memo(({ item }: ControlProps) => {
  const place = usePlace()
  const value = useFieldValue(item)
  return (
    <View testID={fieldTestID(place, item)} aria-label={fieldLabel(item)} style={[styles.field, item.containerStyle]}>
      <FieldLabel field={item} style={item.labelStyle} />
      {value ? <Html framed html={readableMarkup(value)} style={item.style} /> : null}
    </View>
  )
})

const styles = StyleSheet.create({ field: { alignSelf: 'stretch', gap: space.xs } })
