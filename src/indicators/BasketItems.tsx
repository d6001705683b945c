import { useEffect, useMemo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { recordPlace } from '@/controls/field'
import { askDelete } from '@/core/dialogs'
import { translate, useLanguage } from '@/core/language'
import { popRoute } from '@/core/navigationRef'
import { basketKey, detailRows, removeDetailRow, rowForm } from '@/core/rowBasket'
import { checkRowsRelationCrud } from '@/core/save'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { barInk, Header, Icon, palette, pictures, Spinner, space, Txt } from '@/core/ui'
import { asList, isEmpty, isNo } from '@/core/values'
import { deleteAction, type ListHost, nameOf, RenderGroup } from '@/dataview'
import { comboValueUpdate, rowFinder } from '@/forms'
import { onBackPress } from '@/platform/backButton'
import { startFocus } from '@/platform/focus'
import { Pic } from '@/platform/Pic'
import { getIndicatorDefinition } from '@/session'
import { getWidgetDV } from '@/themes'
import { editDetailRow } from './rowForms'
import { indicatorScreen } from './transform'

/** The form of the rows says what there is to show of them, also when nobody has opened it yet. */
const useRowForm = (config: ScreenConfig) => {
  const [form, setForm] = useState(() => rowForm(config.indicatorid).config)
  useEffect(() => {
    const relation = form ? undefined : checkRowsRelationCrud(config)
    if (!relation) return
    const item = { actionmetadataid: relation.id, config: { indicatorid: relation.parentid }, methodname: 'update' }
    getIndicatorDefinition(item)
      .then((definition) => definition && setForm(indicatorScreen(definition, item).config))
      .catch(() => {})
  }, [])
  return form
}

/** Rows that came with their record know their choices by id only. */
const useNamed = (form: ScreenConfig | undefined, rows: Dict[]) => {
  const [named, setNamed] = useState({ rows, shown: rows })
  useEffect(() => {
    const shown = rows.map((row) => ({ ...row }))
    const find = rowFinder()
    if (form)
      void Promise.all(shown.map((row) => comboValueUpdate(form, row, find))).then(() => setNamed({ rows, shown }))
  }, [form, rows])
  return named.rows === rows ? named.shown : rows
}

const texts = ['input', 'popup', 'text', 'date']
const columnsOf = ({ showFields, widgetcode }: ScreenConfig): FieldMeta[] =>
  asList<FieldMeta>(showFields)
    .filter(({ paramrealpath, datatype, ishidelist }) => {
      return paramrealpath !== 'savebutton_sys' && datatype !== 'button' && isNo(ishidelist)
    })
    .map((field) =>
      texts.includes(String(field.datatype))
        ? { ...field, datatype: 'text', ...(isEmpty(widgetcode) && { rendertype: 'string' }) }
        : field,
    )

interface Props {
  route: { params?: { config?: ScreenConfig } }
}

/** The detail rows that wait for their record to be saved. */
export const BasketItems = ({ route }: Props) => {
  useLanguage()
  const config = route.params?.config ?? {}
  const key = basketKey(config)
  const [own, setOwn] = useState(() => detailRows(key))
  const form = useRowForm(config)
  const rows = useNamed(form, own)
  const leave = () => {
    // Coming back to the record does not open its basket again.
    config.isbasketItemsOpen = 0
    popRoute()
    return true
  }
  useEffect(() => onBackPress(leave), [])
  useEffect(startFocus, [])

  const list = useMemo(
    () => form && { ...form, ShowColumn: columnsOf(form), widget: getWidgetDV(form.widgetcode, form) },
    [form],
  )
  const host = useMemo((): ListHost => {
    const remove = (row: Dict) =>
      askDelete(nameOf(row, list ?? {}), 'sureRemove', () => {
        removeDetailRow(key, rows.indexOf(row))
        setOwn(detailRows(key))
      })
    return {
      placeOf: (row) => recordPlace(row, { kind: 'listRow', config: () => form ?? {} }),
      press: (row) => editDetailRow(config, row, rows.indexOf(row)),
      actions: [deleteAction(remove)],
    }
  }, [rows, list])
  return (
    <View role="main" style={styles.screen}>
      <Header title="basket" renderLeft={() => <Icon name="arrow-left" color={barInk()} />} onPressLeft={leave} />
      {!rows.length ? (
        <View style={styles.empty}>
          <Pic source={pictures['emptyBasket.png']} alt="" style={styles.picture} />
          <Txt>{translate('basketEmpty')}</Txt>
        </View>
      ) : form && list ? (
        <RenderGroup mainConfig={form} config={list.ShowColumn} widget={list.widget} rows={rows} host={host} />
      ) : (
        <Spinner style={styles.empty} />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: palette.ground },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.l },
  picture: { width: 140, height: 140 },
})
