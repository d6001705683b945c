import type { ReactNode } from 'react'
import { StyleSheet, type TextStyle, View } from 'react-native'
import { Colors, FontSize, Fonts } from '@/core/config'
import { nameOfFile } from '@/core/files'
import { translate } from '@/core/language'
import { Box, Icon, onTint, Press, palette } from '@/core/ui'
import { isEmpty } from '@/core/values'
import { openFile } from '../../abilities/files'
import { FieldLabel, fieldLabel } from '../../field/FieldLabel'
import { fieldState } from '../../field/fieldState'
import { readField } from '../../field/place'
import { Words } from '../words'
import { drawPicture, type ImageLayout, type ImageParts, pressable } from './parts'

const labelled = ({ field, place, editable }: ImageParts, content?: ReactNode) => {
  const word = translate(isEmpty(readField(place, field)) ? 'add' : 'edit')
  return (
    <Box style={field.containerStyle}>
      <View style={[styles.line, !(editable && place.file) && styles.readOnly]}>
        <FieldLabel field={field} state={fieldState(place, field)} style={[styles.label, field.titleStyle]} />
        {editable && place.file ? (
          <Press
            label={`${word}: ${fieldLabel(field)}`}
            style={styles.edit}
            onPress={() => place.file?.(field, 'pick')}
          >
            <Words text={word} style={[styles.editText, { color: onTint(Colors.DEFAULT_COLOR) }, field.textStyle]} />
          </Press>
        ) : null}
      </View>
      {content}
    </Box>
  )
}

export const editImage: ImageLayout = (parts) => {
  const style: TextStyle = { width: 100, height: 100, borderRadius: 10, ...parts.field.style }
  // What is empty beside the picture is no button.
  const place = typeof style.width === 'number' ? { alignSelf: style.alignSelf ?? 'flex-start' } : undefined
  return labelled(parts, pressable(parts, drawPicture(parts, style), place))
}

const fileName = ({ place, field }: ImageParts): string => {
  const value = String(readField(place, field) ?? '')
  if (value.includes('♠')) return value.slice(0, value.indexOf('♠'))
  return nameOfFile(readField(place, field, 'filename') || value.slice(value.lastIndexOf('/') + 1))
}

/** A form's file: its name, and the ways to see, change and remove it. */
export const fileLine: ImageLayout = (parts) => {
  const { field, place, editable, onPress } = parts
  const name = fileName(parts)
  if (!name) return labelled(parts)
  // Also where a script waits for another file.
  const show = place.file ? () => void openFile(place, field) : onPress
  return labelled(
    parts,
    <View style={styles.line}>
      {show ? (
        <Press style={styles.file} onPress={show}>
          <Words text={name} style={[styles.fileName, field.textStyle]} lines={1} />
        </Press>
      ) : (
        <View style={styles.file}>
          <Words text={name} style={[styles.fileName, field.textStyle]} lines={1} />
        </View>
      )}
      {editable && place.file ? (
        <Press
          label={`${translate('delete')}: ${name}`}
          style={styles.remove}
          onPress={() => place.file?.(field, 'remove')}
        >
          <Icon name="times-circle" size={20} color={palette.danger} />
        </Press>
      ) : null}
    </View>,
  )
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  label: { flexShrink: 1, fontFamily: Fonts.nunito, fontSize: FontSize[14], color: '#585858' },
  // Without the room of a button beside it the label would touch what is below.
  readOnly: { marginBottom: 6 },
  edit: { minHeight: 44, minWidth: 44, alignItems: 'flex-end', justifyContent: 'center' },
  editText: { fontFamily: Fonts.nunitoBold, fontSize: FontSize[14] },
  file: { flex: 1, minHeight: 44, justifyContent: 'center' },
  fileName: { fontFamily: Fonts.nunitoMedium, fontSize: FontSize[14], color: '#282828' },
  remove: { minWidth: 44, minHeight: 44, alignItems: 'flex-end', justifyContent: 'center' },
})
