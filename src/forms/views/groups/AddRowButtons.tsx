import { StyleSheet, View } from 'react-native'
import { fieldLabel, usePlace, useWatched } from '@/controls/field'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Button, palette, space } from '@/core/ui'
import { isBlank, isOn } from '@/core/values'
import { addFileRows, isFileGroup } from '../../files/addFile'
import { groupTemplate } from '../../groupTemplate'
import { groupPath } from '../../rowGroup'
import { isGroupLocked } from '../../rows/openGroups'
import { hasPickList, showRowsModelPopup } from '../../rows/pickList'
import { openNewRow } from '../../rows/rowEditor'
import { formOf } from '../../session'
import { takesRows } from '../FloatButton'
import { pageGutter } from '../FormPage'
import { TransferLines } from '../TransferLines'

/** The ways to more rows: picked from a list, or typed. For an open tab the floating button offers the latter. */
export const AddRowButtons = ({ group }: { group: FieldMeta }) => {
  useLanguage()
  const form = formOf(usePlace().config())
  const { isLocked, floats } = useWatched(() => ({
    isLocked: isGroupLocked(form, group),
    floats: form.now.processSelectedTab === group.tabIndex,
  }))
  const takesFiles = isFileGroup(group)
  // Also where no more can be added: one that has not arrived keeps the form from being saved.
  const lines = takesFiles ? <TransferLines at={groupPath(group)} /> : null
  if (!isOn(group.isshowadd) || !takesRows(group, form.config) || isLocked) return lines
  const { bodyStyle, addRowButtonTitleShow, addRowButtonTextStyle, ...template } = groupTemplate(group)
  const own = template.addRowButtonContainerStyle
  const color = own?.backgroundColor as string | undefined
  // On a grey ground they are white.
  const isWhite = !color && !isBlank(bodyStyle?.backgroundColor)
  const look = {
    kind: color ? ('primary' as const) : ('secondary' as const),
    color,
    style: [styles.button, isWhite && { backgroundColor: palette.card }, own],
    titleStyle: addRowButtonTextStyle,
  }
  // Beside its plus the name of the group says enough.
  const added = (isOn(addRowButtonTitleShow) && fieldLabel(group)) || translate('addRow')
  const picks = takesFiles || hasPickList(form, group)
  if (!picks && floats) return null
  const buttons = (
    <View style={styles.row}>
      {picks ? (
        <Button
          {...look}
          icon={takesFiles ? 'paperclip' : 'list'}
          title={translate(takesFiles ? 'attachFile' : 'pickRows')}
          onPress={() => (takesFiles ? addFileRows(form, group) : void showRowsModelPopup(form, group))}
        />
      ) : null}
      {floats || takesFiles ? null : (
        <Button {...look} icon="plus" title={added} onPress={() => openNewRow(form, group)} />
      )}
    </View>
  )
  return (
    <>
      {buttons}
      {lines}
    </>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: space.m,
    paddingHorizontal: pageGutter,
    paddingTop: space.xs,
    paddingBottom: space.m,
  },
  button: { flexGrow: 1 },
})
