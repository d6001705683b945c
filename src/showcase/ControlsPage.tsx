import { useMemo, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import '@/controls'
import '@/dataview'
import { type DayRange, Field, PlaceContext, recordPlace } from '@/controls/field'
import { Choice, getComboValue } from '@/controls/input'
import { Colors } from '@/core/config'
import { initLanguage, useLanguage } from '@/core/language'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { Button, palette, radius, space, Txt, textOn } from '@/core/ui'
import { asList } from '@/core/values'
import { childLookup, type InBothLanguages, sections } from './controlFields'

interface State {
  name: InBothLanguages
  empty?: boolean
  field?: FieldMeta
  locked?: boolean
  config?: ScreenConfig
}

const states: State[] = [
  { name: ['Бөглөсөн', 'Filled'] },
  { name: ['Хоосон', 'Empty'], empty: true },
  { name: ['Заавал', 'Required'], empty: true, field: { isrequired: '1' } },
  { name: ['Түгжсэн', 'Locked'], locked: true },
  { name: ['Харах', 'For viewing'], config: { actiontype: 'view' } },
]

const all = sections.flatMap(([section, , variants]) =>
  variants.map(([name, , field, value]) => ({ path: `${section}_${name}`, field, value })),
)

const filledRecord = () => {
  const record: Dict = {}
  for (const { path, field, value } of all) {
    if (value === undefined) continue
    const ids = String(value).split(',')
    const rows = asList<Dict>(field.data).filter(({ id }) => ids.includes(id))
    record[path] = value
    if (rows.length) record[`${path}combo`] = rows.map((row) => getComboValue(row, field))
  }
  return record
}

const lockedByScript = Object.fromEntries(all.map(({ path }) => [`${path}disable`, 'disable']))

/** Every control in every look and state, on a record of its own. What they report stands at the top. */
export const ControlsPage = () => {
  const word = useLanguage() === 'en' ? 1 : 0
  const [state, setState] = useState(states[0])
  const [reports, setReports] = useState<string[]>([])
  const place = useMemo(() => {
    const report = (what: string) => setReports((list) => [what, ...list])
    let range: DayRange | undefined
    const place = recordPlace(state.empty ? {} : filledRecord(), {
      config: () => ({ attrLink: [childLookup], ...state.config }),
      expression: () => (state.locked ? lockedByScript : {}),
      changed: (_, values) => report(JSON.stringify(values)),
      press: (field, argument) => report(`${field.paramrealpath} ${argument ?? 'pressed'}`),
      file: (field, action) => report(`${field.paramrealpath} ${JSON.stringify(action)}`),
      chosenRange: () => range,
      chooseRange: async (_, start, end) => {
        range = start ? { start, end } : undefined
        report(`${start} ${end}`)
        place.publish()
      },
    })
    return place
  }, [state])
  const fieldOf = (path: string, label: InBothLanguages, field: FieldMeta): FieldMeta => ({
    id: path,
    paramrealpath: path,
    parampath: path,
    labelname: label[word],
    ...field,
    ...state.field,
  })
  return (
    <PlaceContext.Provider key={state.name[1]} value={place}>
      <View style={styles.head}>
        <View style={styles.states} role="radiogroup">
          {states.map((each) => {
            const on = each === state
            return (
              <Choice
                key={each.name[1]}
                role="radio"
                on={on}
                style={[styles.state, on && { backgroundColor: Colors.DEFAULT_COLOR }]}
                onPress={() => setState(each)}
              >
                <Txt kind="label" style={on && { color: textOn(Colors.DEFAULT_COLOR) }}>
                  {each.name[word]}
                </Txt>
              </Choice>
            )
          })}
          <Button
            kind="quiet"
            title={word ? 'Монгол' : 'English'}
            onPress={() => void initLanguage(word ? 'mn' : 'en')}
          />
        </View>
        <Txt kind="small" testID="reports" numberOfLines={1}>
          {reports.length} {reports[0]}
        </Txt>
      </View>
      <ScrollView style={styles.page} contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        {sections.map(([section, title, variants]) => (
          <View key={section} style={styles.section} testID={`section-${section}`}>
            <Txt kind="heading" role="heading">
              {title[word]}
            </Txt>
            {variants.map(([name, label, field]) => (
              <Field key={name} field={fieldOf(`${section}_${name}`, label, field)} />
            ))}
          </View>
        ))}
      </ScrollView>
    </PlaceContext.Provider>
  )
}

const styles = StyleSheet.create({
  head: { padding: space.m, backgroundColor: palette.card, borderBottomWidth: 1, borderBottomColor: palette.line },
  states: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.xs },
  state: { minHeight: 36, justifyContent: 'center', paddingHorizontal: space.m, borderRadius: radius.round },
  page: { flex: 1, backgroundColor: palette.ground },
  content: { padding: space.l, gap: space.l, maxWidth: 640, width: '100%', alignSelf: 'center' },
  section: { gap: space.l, padding: space.l, borderRadius: radius.m, backgroundColor: palette.card },
})
