import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { setFieldValue } from '@/core/display'
import type { Dict, FieldMeta } from '@/core/types'
import { EmptyState, ErrorState, Icon, LoadingState, palette, space, Txt } from '@/core/ui'
import { isObject, readPath } from '@/core/values'
import { processConfigTransform } from '@/forms'
import { getEmployee, getProcessConfig } from '@/session'

/** The form whose fields tell what is shown of an employee. */
const infoForm = '1519364852296628'

const icons = [
  'mail-outline',
  'phone-portrait-outline',
  'phone-portrait-outline',
  'ios-male-female-outline',
  'people-circle-outline',
  'calendar-outline',
  'calendar-outline',
  'body-outline',
  'ios-time-outline',
  'location-outline',
  'clipboard-outline',
]

interface Row {
  icon?: string
  label: string
  value: string
}

const rowOf = (field: FieldMeta, index: number, employee: Dict): Row | undefined => {
  const stored = readPath(employee, field.paramrealpath)
  if (!stored) return undefined
  const shown = setFieldValue(stored, field, employee)
  const value = isObject(shown) ? shown.name : shown
  return value ? { icon: icons[index], label: String(field.labelname ?? ''), value: String(value) } : undefined
}

const loadRows = async (): Promise<Row[]> => {
  const [raw, employee] = await Promise.all([getProcessConfig(infoForm), getEmployee()])
  if (!raw || !employee) return []
  const { showFields } = await processConfigTransform(raw)
  return showFields.map((field, index) => rowOf(field, index, employee)).filter((row) => !!row)
}

export const InfoTab = () => {
  const [rows, setRows] = useState<Row[] | 'failed'>()
  const load = () => {
    setRows(undefined)
    loadRows().then(setRows, () => setRows('failed'))
  }
  useEffect(load, [])
  if (!rows) return <LoadingState />
  if (rows === 'failed') return <ErrorState onRetry={load} />
  if (!rows.length) return <EmptyState />
  return rows.map(({ icon, label, value }) => (
    <View key={label} style={styles.row}>
      <View style={styles.icon}>{icon ? <Icon name={icon} size={17} /> : null}</View>
      <View style={styles.words}>
        <Txt kind="label">{label}</Txt>
        <Txt>{value}</Txt>
      </View>
    </View>
  ))
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.m,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: palette.line,
  },
  icon: { width: 24 },
  words: { flex: 1, gap: 2 },
})
