import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { htmlDecode } from '@/core/files'
import { Html, space } from '@/core/ui'
import { type ControlProps, FieldLabel, fieldLabel, fieldTestID, useFieldValue, usePlace } from '../../field'

/** Foreign pages are not drawn among our own: a link opens them. */
const framesAsLinks = (html: string) =>
  html.replace(/<iframe\b[^>]*?\bsrc=["']([^"']+)["'][^>]*>[\s\S]*?<\/iframe>/gi, '<p><a href="$1">$1</a></p>')

/** A formatted text, for reading. */
export const RenderWebView = memo(({ item }: ControlProps) => {
  const place = usePlace()
  const value = useFieldValue(item)
  return (
    <View testID={fieldTestID(place, item)} aria-label={fieldLabel(item)} style={[styles.field, item.containerStyle]}>
      <FieldLabel field={item} style={item.labelStyle} />
      {value ? <Html html={framesAsLinks(htmlDecode(String(value)))} style={item.style} /> : null}
    </View>
  )
})

const styles = StyleSheet.create({ field: { alignSelf: 'stretch', gap: space.xs } })
