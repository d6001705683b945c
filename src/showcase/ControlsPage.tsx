import { useMemo, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import '@/controls'
import { Field, fieldPath, PlaceContext, type RecordPlace, recordPlace } from '@/controls/field'
import { getComboValue } from '@/controls/input'
import { initLanguage, useLanguage } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { Button, palette, radius, space, Txt } from '@/core/ui'
import { asList } from '@/core/values'
import { type Section, sections } from './controlFields'

const states: [name: string, members: Dict][] = [
  ['empty', {}],
  ['required', { isrequired: '1' }],
  ['locked', {}],
]

const pathOf = (...names: string[]) => names.join('_').toLowerCase().replace(/\W+/g, '_')

/** The fields of a section: each variant with its value, then the first one in its other states. */
const fieldsOf = ({ title, variants }: Section) => {
  const field = (name: string, members: FieldMeta): FieldMeta => {
    const path = pathOf(title, name)
    return { id: path, paramrealpath: path, parampath: path, labelname: `${title}: ${name}`, ...members }
  }
  const filled = variants.map(([name, members, value]) => ({ field: field(name, members), value }))
  const [, first, value] = variants[0]
  const others = states.map(([name, members]) => ({
    field: field(name, { ...first, ...members }),
    value: name === 'locked' ? value : undefined,
  }))
  return [...filled, ...others]
}

const all = sections.map((section) => ({ title: section.title, fields: fieldsOf(section) }))

const firstRecord = () => {
  const record: Dict = {}
  for (const { field, value } of all.flatMap(({ fields }) => fields)) {
    if (value === undefined) continue
    const path = fieldPath(field)
    record[path] = value
    const chosen = asList<Dict>(field.data).filter(({ id }) => String(value).split(',').includes(id))
    if (chosen.length) record[`${path}combo`] = chosen.map((row) => getComboValue(row, field))
  }
  return record
}

/** Locks every field that is called so, as a script would. */
const expression = Object.fromEntries(
  all
    .flatMap(({ fields }) => fields)
    .map(({ field }) => [`${fieldPath(field)}disable`, /_locked$/.test(fieldPath(field)) ? 'disable' : 'enable']),
)

/** Every control in every look and state, on a record of its own. */
export const ControlsPage = () => {
  const language = useLanguage()
  const [changes, setChanges] = useState<string[]>([])
  const place: RecordPlace = useMemo(
    () =>
      recordPlace(firstRecord(), {
        expression: () => expression,
        changed: (field, values) => setChanges((list) => [`${fieldPath(field)} ${JSON.stringify(values)}`, ...list]),
        press: (field, argument) => setChanges((list) => [`${fieldPath(field)} pressed ${argument ?? ''}`, ...list]),
      }),
    [],
  )
  return (
    <PlaceContext.Provider value={place}>
      <ScrollView style={styles.page} contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        <View style={styles.head}>
          <Txt kind="title">Controls</Txt>
          <Button
            kind="secondary"
            title={language === 'en' ? 'Монгол' : 'English'}
            onPress={() => void initLanguage(language === 'en' ? 'mn' : 'en')}
          />
        </View>
        <Txt kind="small" testID="changes" numberOfLines={2}>
          {changes.length} {changes[0]}
        </Txt>
        {all.map(({ title, fields }) => (
          <View key={title} style={styles.section} testID={`section-${title}`}>
            <Txt kind="heading">{title}</Txt>
            {fields.map(({ field }) => (
              <Field key={field.id} field={field} />
            ))}
          </View>
        ))}
      </ScrollView>
    </PlaceContext.Provider>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: palette.ground },
  content: { padding: space.l, gap: space.l, maxWidth: 640, width: '100%', alignSelf: 'center' },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  section: { gap: space.l, padding: space.l, borderRadius: radius.m, backgroundColor: palette.card },
})
