import { memo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Fonts } from '@/core/config'
import { askFirst } from '@/core/dialogs'
import { pictureSource } from '@/core/files'
import { translate, useLanguage } from '@/core/language'
import { heightPixel } from '@/core/sizes'
import { Button, lazyPart, palette, radius, space, Txt, WorkSheet } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import {
  type ControlProps,
  commitField,
  FieldLabel,
  fieldLabel,
  fieldTestID,
  readField,
  useComplaint,
  useFieldState,
  useFieldValue,
  usePlace,
} from '../../field'

const SignaturePad = lazyPart(() => import('./SignaturePad'))

interface WindowProps {
  label: string
  onSign: (picture: string) => void
  onClear: () => void
  onClose: () => void
}

const SignWindow = ({ label, onSign, onClear, onClose }: WindowProps) => {
  const [picture, setPicture] = useState('')
  // A new sheet of paper.
  const [sheet, setSheet] = useState(0)
  const clear = () => {
    setSheet(sheet + 1)
    setPicture('')
    onClear()
  }
  return (
    <WorkSheet
      title={label}
      // Who has signed may have gone by now.
      onClose={() => askFirst(picture ? 'leaveUnsaved' : undefined, onClose)}
      buttons={
        <>
          <Button kind="secondary" title={translate('clear')} style={styles.button} onPress={clear} />
          <Button title={translate('save')} disabled={!picture} style={styles.button} onPress={() => onSign(picture)} />
        </>
      }
    >
      <View style={styles.pad}>
        <SignaturePad
          key={sheet}
          words={{ area: translate('signHere'), typed: translate('signByName') }}
          font={Fonts.nunito}
          onDrawn={async (drawn) => setPicture(drawn)}
          dom={{ scrollEnabled: false, style: StyleSheet.absoluteFill }}
        />
      </View>
    </WorkSheet>
  )
}

/** In the rows of a list a signature is there to be seen. */
const SignatureInRow = ({ item }: ControlProps) => {
  const place = usePlace()
  const value = readField(place, item)
  return (
    <View testID={fieldTestID(place, item)} style={item.mainStyle}>
      <FieldLabel field={item} style={[item.labelStyle, item.stylelabel]} />
      {value ? (
        <Pic alt={fieldLabel(item)} source={pictureSource(value)} resizeMode="contain" style={styles.small} />
      ) : null}
    </View>
  )
}

const SignatureField = ({ item }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const value = useFieldValue(item)
  const complaint = useComplaint()
  const [open, setOpen] = useState(false)
  const label = fieldLabel(item) || translate('signature')
  const picture = value ? pictureSource(value) : undefined
  const write = (text: string) => {
    if (text !== (readField(place, item) ?? '')) void commitField(place, item, text)
  }
  return (
    <View testID={fieldTestID(place, item)} role="group" aria-label={label} {...complaint} style={styles.field}>
      {state.editable ? null : <FieldLabel field={item} state={state} style={item.labelStyle} />}
      {picture ? (
        <Pic alt={label} source={picture} resizeMode="contain" style={[styles.picture, { height: heightPixel(150) }]} />
      ) : state.editable ? null : (
        <Txt style={{ color: palette.faint }}>{translate('noData')}</Txt>
      )}
      {state.editable ? (
        <Button
          icon="book"
          title={state.required ? `* ${label}` : label}
          style={styles.sign}
          onPress={() => setOpen(true)}
        />
      ) : null}
      {open ? (
        <SignWindow
          label={label}
          onSign={(drawn) => {
            setOpen(false)
            write(drawn)
          }}
          onClear={() => write('')}
          onClose={() => setOpen(false)}
        />
      ) : null}
    </View>
  )
}

/** A signature, drawn with the finger and kept as a picture. */
export const RenderSignature = memo((props: ControlProps) => {
  const { kind } = usePlace()
  return kind === 'groupRow' || kind === 'listRow' ? <SignatureInRow {...props} /> : <SignatureField {...props} />
})

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.s },
  picture: {
    borderWidth: 1,
    borderColor: palette.line,
    borderRadius: radius.m,
    backgroundColor: palette.card,
  },
  small: { width: 120, maxWidth: '100%', height: 48 },
  sign: { alignSelf: 'center', borderRadius: radius.round },
  pad: { flex: 1 },
  button: { flex: 1 },
})
