import { memo, useMemo } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { fontPixel, heightPixel, widthPixel } from '@/core/sizes'
import { Icon, lazyPart, Press, palette, space, Txt, touch } from '@/core/ui'
import { isBlank, isEmpty } from '@/core/values'
import { readCode } from '../../abilities/press'
import {
  type ControlProps,
  FieldLabel,
  fieldLabel,
  fieldTestID,
  PlainValue,
  stateEntry,
  useFieldState,
  useFieldValue,
  usePlace,
} from '../../field'
import { RenderInput } from './RenderInput'

const QrPicture = lazyPart(() => import('./QrPicture'))

/** The value as a code that another phone can read. */
const Generated = ({ item }: ControlProps) => {
  const place = usePlace()
  const value = useFieldValue(item)
  const size = heightPixel(250)
  const label = fieldLabel(item) || 'QR'
  return (
    <View testID={fieldTestID(place, item)} style={[styles.field, item.containerStyle]}>
      <FieldLabel field={item} style={item.labelStyle} />
      <View
        role="img"
        aria-label={isEmpty(value) ? `${label}: ${translate('noData')}` : `${label}: ${value}`}
        style={[styles.picture, { width: size, height: size }]}
      >
        <QrPicture text={isBlank(value) ? '' : String(value)} size={size} />
      </View>
    </View>
  )
}

const ScanButton = ({ item }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const isQr = item.datatype === 'qrcode'
  const caption = translate(isQr ? 'scanQR' : 'scanBarcode')
  const open = () => readCode(place, item)
  return (
    <Press
      label={`${caption}${fieldLabel(item) ? `: ${fieldLabel(item)}` : ''}`}
      style={[
        styles.scan,
        { borderColor: Colors.DEFAULT_COLOR, paddingHorizontal: widthPixel(10) },
        item.containerStyle,
      ]}
      onPress={open}
    >
      <Icon name={isQr ? 'qrcode' : 'barcode'} size={fontPixel(25)} color="#585858" style={item.iconStyle} />
      {String(item.labelNameShow) === '0' ? null : <Txt style={[styles.caption, item.textStyle]}>{caption}</Txt>}
    </Press>
  )
}

/** A code that is read by the camera, or typed where its print is too worn for that. */
export const RenderQrBarCode = memo((props: ControlProps) => {
  const place = usePlace()
  const { editable } = useFieldState(props.item)
  // The look that the field asks for is that of its button.
  const typed = useMemo(() => ({ ...props.item, containerStyle: undefined }), [props.item])
  if (props.item.rendertype === 'generator') return <Generated {...props} />
  if (place.config().actiontype === 'view') {
    return (
      <View style={styles.field}>
        <PlainValue {...props} />
        {/* A script looks up what is scanned: that is for readers, too. */}
        {stateEntry(place, props.item, 'function') ? <ScanButton {...props} /> : null}
      </View>
    )
  }
  // An icon beside other fields has no room to type in.
  if (editable && String(props.item.labelNameShow) === '0') return <ScanButton {...props} />
  return (
    <View style={styles.field}>
      <RenderInput {...props} item={typed} />
      {editable ? <ScanButton {...props} /> : null}
    </View>
  )
})

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.s },
  picture: { alignSelf: 'center', alignItems: 'center', justifyContent: 'center', backgroundColor: palette.card },
  scan: {
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: space.s,
    borderWidth: 1,
    borderRadius: 22,
    backgroundColor: palette.card,
  },
  caption: { color: '#585858' },
})
