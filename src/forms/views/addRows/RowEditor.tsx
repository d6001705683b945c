import { useEffect, useMemo, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { fieldTestID, focusField, PlaceContext, useWatched } from '@/controls/field'
import { RenderButton } from '@/controls/input'
import { translate, useLanguage } from '@/core/language'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { Button, space, Txt } from '@/core/ui'
import { asList, isEmpty, isOn, lower } from '@/core/values'
import { findIndex } from '@/expressions'
import { getRowItems, getWidgets, type WidgetTemplate } from '@/themes'
import { groupTemplate } from '../../groupTemplate'
import { formPlace, rowEditorPlace } from '../../places'
import { type EditedRow, editedRows, layersOf } from '../../rows/layers'
import { addRow } from '../../rows/rowEditor'
import { rowTitle } from '../../rows/rowTitle'
import type { FormSession } from '../../session'
import { FieldBlocks } from '../FieldBlocks'
import { FormPage, pageGutter } from '../FormPage'
import { foot } from '../foot'
import { inTemplate } from '../formParts'
import { withNext } from '../nextField'
import { useUncovered } from '../useUncovered'

/**
 * A group can have a template for its editor, and wishes about single fields in it. The one that it writes out itself is
 * for its list of rows, where fields are only shown.
 */
const editorOf = (group: FieldMeta, config: ScreenConfig) => {
  const { code, fields: wishes } = group.jsonConfig?.widget ?? {}
  const template = getWidgets(code || group.widgetcode || 'default')
  const wishFor = (path: unknown) => asList<Dict>(wishes).find(({ path: wanted }) => lower(wanted) === lower(path))
  const columns = getRowItems(group, asList<FieldMeta>(config.showFields), groupTemplate(group))
  const items = columns.filter(({ isshow }) => isOn(isshow))
  const isGroup = ({ datatype }: FieldMeta) => datatype === 'group'
  const fields = items
    .filter((field) => !isGroup(field))
    .map((field): FieldMeta => {
      const { datatype, themepositionno } = wishFor(field.paramrealpath) ?? {}
      return {
        ...field,
        RowFieldName: group.paramrealpath,
        ...(datatype && { datatype }),
        ...(themepositionno && { themepositionno }),
      }
    })
  const nested = items.filter(isGroup).map((inner): FieldMeta => {
    const { dtlthemecode } = wishFor(inner.parampath) ?? {}
    return isEmpty(dtlthemecode) ? inner : { ...inner, dtlthemecode }
  })
  return { template: template as WidgetTemplate, fields: [...inTemplate(template, fields, config), ...nested] }
}

/** Groups that stand behind a tab often have no other name. */
const saveRecord: FieldMeta = {
  defaultSave: '1',
  datatype: 'button',
  lookuptype: '',
  parampath: 'savebutton_sys',
  paramrealpath: 'savebutton_sys',
  paramname: 'savebutton_sys',
  id: 'savebutton_sys',
  labelname: 'save',
  isshow: '1',
}

interface Props {
  form: FormSession
  row: EditedRow
  /** A row of this one lies over it. */
  isBelow: boolean
}

/** The fields of one row, until it is taken over. */
const RowFields = ({ form, row, isBelow }: Props) => {
  useLanguage()
  const { config } = form
  const { group, isNew } = row
  const { template, fields } = useMemo(() => editorOf(group, config), [group, config])
  const [place] = useState(() => withNext(rowEditorPlace(form, row), fields, () => void addRow(form, isNew)))
  useEffect(() => {
    // Typing goes on in the next row.
    if (isNew && fields[0]) focusField(fieldTestID(place, fields[0]))
  }, [])
  const isUncovered = useUncovered(form)
  const buttons = (
    <View style={foot.bar}>
      <View style={foot.row}>
        {isNew ? (
          <Button
            kind="secondary"
            icon="plus"
            title={translate('nextRow')}
            style={styles.button}
            onPress={() => void addRow(form, true)}
          />
        ) : null}
        <View pointerEvents={isUncovered ? 'none' : 'auto'} style={styles.button}>
          <RenderButton item={saveRecord} handlePress={() => addRow(form)} />
        </View>
      </View>
    </View>
  )
  return (
    <PlaceContext.Provider value={place}>
      <View style={isBelow ? styles.below : styles.page}>
        <FormPage isOver foot={config.actiontype === 'view' ? null : buttons}>
          <Txt kind="heading" role="heading" style={styles.title}>
            {rowTitle(group, findIndex(config, form.data, row.ref))}
          </Txt>
          <FieldBlocks fields={fields} template={template} style={group.jsonConfig?.style} whole />
        </FormPage>
      </View>
    </PlaceContext.Provider>
  )
}

const Rows = ({ form }: { form: FormSession }) => {
  useWatched(() => layersOf(form))
  const rows = editedRows(form)
  // While the screen closes there are none any more.
  const last = useRef(rows)
  if (rows.length) last.current = rows
  return last.current.map((row, level) => (
    <RowFields key={row.id} form={form} row={row} isBelow={level < last.current.length - 1} />
  ))
}

/** The editor of a group's rows. New ones can follow each other without a way back to the form. */
export const RowEditor = ({ form }: { form: FormSession }) => {
  const [place] = useState(() => formPlace(form))
  return (
    <PlaceContext.Provider value={place}>
      <Rows form={form} />
    </PlaceContext.Provider>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  below: { display: 'none' },
  title: { paddingHorizontal: pageGutter, paddingTop: space.l },
  button: { flex: 1 },
})
