import { useMemo, useState } from 'react'
import { ScrollView, View } from 'react-native'
import '@/controls'
import '@/dataview'
import { getComboValue } from '@/controls/input'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { palette, pictures } from '@/core/ui'
import { FormScreen } from '@/forms/views'
import { allTemplates, type WidgetTemplate } from '@/themes'
import { CaseTitle, TemplateChoice } from './parts'

const templates = allTemplates().filter(
  ([, { type, defaultFieldView, bodyStyle }]) => !type && (defaultFieldView || bodyStyle),
)

const longWord = 'Үйлдвэрчнийэвлэлүүдийнхолбоо'.repeat(3)
const longText = Array(6)
  .fill('Хүргэлтийг ажлын өдрүүдэд арван цагаас хойш хийж, хүлээн авсан хүний нэрийг бичнэ.')
  .join(' ')
const people = ['Г.Болормаа', longText, longWord].map((name, index) => ({ id: `${index}`, name }))
const lookup = (lookuptype: string): FieldMeta => ({
  ...{ lookuptype, valuefield: 'id', displayfield: 'name', data: people, lookupdata: people },
})

type Kind = [label: string, field: FieldMeta, value: unknown]
const kinds: Kind[] = [
  ['Харилцагч', { datatype: 'string' }, 'Алтан Говь Трейд ХХК'],
  ['Хот', { datatype: 'text' }, 'Дархан'],
  ['Утас', { datatype: 'label' }, '99112233'],
  ['Дүн', { datatype: 'bigdecimal' }, '1250000'],
  ['Тоо', { datatype: 'long' }, '12'],
  ['Огноо', { datatype: 'date' }, '2026-12-23'],
  ['Ирэх цаг', { datatype: 'datetime' }, '2026-12-23 14:30:00'],
  ['Цаг', { datatype: 'time' }, '14:30'],
  ['Ажилтан', { datatype: 'string', ...lookup('combo') }, '0'],
  ['Зөвшөөрөгч', { datatype: 'string', ...lookup('popup') }, '0'],
  ['Нэгийг сонгох', { datatype: 'radio', ...lookup('radio') }, '0'],
  ['Тайлбар', { datatype: 'description' }, 'Хүргэлтийг орой хийнэ.'],
  ['Тэмдэглэл', { datatype: 'description_auto' }, 'Утсаар ярина.'],
  ['Идэвхтэй', { datatype: 'boolean' }, '1'],
  ['Зураг', { datatype: 'file' }, pictures['map_satellite.jpg']],
]

const cases: [name: string, label: (label: string) => string, value: (value: unknown, field: FieldMeta) => unknown][] =
  [
    ['ordinary', (label) => label, (value) => value],
    ['empty', (label) => label, () => ''],
    ['long words', () => longWord, (value, field) => longer(value, field, longWord, '2')],
    ['long texts', () => longText.slice(0, 160), (value, field) => longer(value, field, longText, '1')],
  ]
const longer = (value: unknown, { datatype = '', lookuptype }: FieldMeta, text: string, chosen: string) =>
  lookuptype
    ? chosen
    : /string|text|label|description/.test(datatype)
      ? text
      : /decimal|long/.test(datatype)
        ? '-123456789012345'
        : value

const screenOf = (widget: WidgetTemplate, [, label, fill]: (typeof cases)[number], actiontype: string) => {
  const record: Dict = {}
  const showFields = kinds.map(([name, field, value], index): FieldMeta => {
    const path = `c${index}`
    record[path] = fill(value, field)
    const row = field.lookuptype && people.find(({ id }) => id === record[path])
    if (row) record[`${path}combo`] = getComboValue(row, field)
    return {
      id: path,
      paramrealpath: path,
      parampath: path,
      lookuptype: '',
      labelname: label(name),
      isshow: '1',
      ...field,
    }
  })
  return { config: { widget, showFields, attrLink: showFields, actiontype } as ScreenConfig, record }
}

const Case = ({
  widget,
  sample,
  actiontype,
}: {
  widget: WidgetTemplate
  sample: (typeof cases)[number]
  actiontype: string
}) => {
  const { config, record } = useMemo(() => screenOf(widget, sample, actiontype), [widget, sample])
  return (
    <View testID={`case-${sample[0]} ${actiontype}`}>
      <CaseTitle text={`${sample[0]} ${actiontype}`} />
      <FormScreen config={config} value={record} height="auto" />
    </View>
  )
}

/** Every template of a form, to fill in and to read, with short and with very long names and values. */
export const FormsPage = () => {
  const [name, choose] = useState(() => window.location.hash.split('/')[2] || templates[0][0])
  const widget = templates.find(([each]) => each === name)?.[1] ?? templates[0][1]
  return (
    <ScrollView style={{ backgroundColor: palette.ground }}>
      <TemplateChoice names={templates.map(([each]) => each)} chosen={name} onChoose={choose} />
      {cases.flatMap((sample) =>
        ['insert', 'view'].map((type) => (
          <Case key={`${name} ${sample[0]} ${type}`} widget={widget} sample={sample} actiontype={type} />
        )),
      )}
    </ScrollView>
  )
}
