import { StyleSheet, View } from 'react-native'
import { useWatched } from '@/controls/field'
import { FloatinActionButton } from '@/controls/input'
import { translate } from '@/core/language'
import { checkRowsRelationCrud } from '@/core/save'
import { useSlice } from '@/core/store'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { Button, shadow, space } from '@/core/ui'
import { asList, isEmpty, isOn } from '@/core/values'
import { indicatorEngine } from '@/dataview/indicatorEngine'
import { ChangeEventInput } from '../change'
import { layersOf } from '../rows/layers'
import { openNewRow } from '../rows/rowEditor'
import { type FormSession, formOf } from '../session'
import { isOpenTo, selectedGroup } from '../tabs'

/** Whether rows can be added to a group at all. */
export const takesRows = (group: FieldMeta, { actiontype }: ScreenConfig) =>
  group.recordtype === 'rows' && actiontype !== 'view' && (isOn(group.isshowadd) || isOn(group.isshowmultiple))

/** 1 when the group whose tab is open takes new rows. */
export const processRowsShowAdd = (form: FormSession): 0 | 1 => {
  const group = selectedGroup(form)
  return group && takesRows(group, form.config) ? 1 : 0
}

interface Float {
  /** Without a field of its own it adds a row. */
  item?: FieldMeta
  press: () => unknown
}

/** What floats over the form now: buttons that its template lifts out, its float field, else a new row for the open tab. */
export const useFloats = (config: ScreenConfig, lifted: FieldMeta[]): Float[] => {
  const form = formOf(config)
  const { loader } = useSlice('loaderReducer')
  const { floatButtonRef } = useSlice('floatButtonReducer')
  const group = useWatched(() => {
    const open = selectedGroup(form)
    return open && processRowsShowAdd(form) && isOpenTo(form, open) ? open : undefined
  })
  // A script has put the button away; the next tab brings it back.
  const isAway = form.values.isScreen && floatButtonRef === undefined
  if (loader || layersOf(form).length || isEmpty(config)) return []
  const own = asList<FieldMeta>(config.floatFields)[0]
  const floats = (own ? [...lifted, own] : lifted).map((item) => ({ item, press: () => ChangeEventInput(form, item) }))
  if (!own && checkRowsRelationCrud(config) && config.actiontype !== 'view') {
    return [...floats, { press: () => indicatorEngine.addDetailRow?.(config) }]
  }
  if (own || !group || isAway) return floats
  return [...floats, { press: () => openNewRow(form, group) }]
}

/** Beside the save button, where it covers nothing; alone it floats over the page. */
export const ProcessFloatButton = ({ floats, isAlone }: { floats: Float[]; isAlone: boolean }) => (
  <View pointerEvents="box-none" style={isAlone ? styles.alone : styles.beside}>
    {floats.map(({ item, press }) =>
      item ? (
        <FloatinActionButton key={item.paramrealpath} item={item} handlePress={press} />
      ) : (
        <Button
          key="row"
          kind={isAlone ? 'primary' : 'secondary'}
          icon="plus"
          title={translate('addRow')}
          testID="float-button"
          style={isAlone && shadow.raised}
          onPress={press}
        />
      ),
    )}
  </View>
)
const styles = StyleSheet.create({
  alone: { position: 'absolute', right: space.l, bottom: space.l, alignItems: 'flex-end', gap: space.m },
  beside: { flexDirection: 'row', gap: space.m },
})
