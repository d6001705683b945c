import type { FieldMeta } from '@/core/types'
import { mergeWidget } from './merge'
import type { WidgetTemplate } from './template'

const slots = (...positions: (number | string)[]) =>
  positions.map((position) => ({ position: String(position), style: { fontSize: Number(position) } }))
const field = (paramrealpath: string, themepositionno?: string | number, more?: FieldMeta): FieldMeta => ({
  paramrealpath,
  datatype: 'string',
  themepositionno,
  ...more,
})
/** Each drawn field as "path:position of its slot"; slots without a field have no path. */
const drawn = (template: WidgetTemplate, fields: FieldMeta[], config = {}) =>
  mergeWidget(template, fields, config).map(({ paramrealpath = '', position = '' }) => `${paramrealpath}:${position}`)

test.each<[string, WidgetTemplate, FieldMeta[], string[]]>([
  [
    'by position: number and text are one, leading zeros are not',
    { showFields: slots(1, 2, 3) },
    [field('c', 3), field('a', '1'), field('z', '03'), field('b', '2')],
    ['a:1', 'b:2', 'c:3', 'z:'],
  ],
  [
    'two fields at one position both take its slot; a slot without a field stays away',
    { showFields: slots(2, 1) },
    [field('a', 2), field('b', 2), field('c')],
    ['a:2', 'b:2', 'c:'],
  ],
  [
    'what has no place fills the first ones, until a slot has found its field',
    { showFields: slots(1, 2, 3, 4), renderNoPositionFields: '0' },
    [field('job', 2), field('name'), field('phone', 4), field('note')],
    ['name:1', 'job:2', 'phone:4'],
  ],
  [
    'a first slot without a field takes none from its place',
    { showFields: slots(1, 2, 3) },
    [field('job', 2), field('phone', 3)],
    [':1', 'job:2', 'phone:3'],
  ],
  [
    'by order where no field has a place, surplus slots behind them',
    { showFields: slots(1, 2, 3) },
    [field('a'), field('b')],
    ['a:1', 'b:2', ':3'],
  ],
  [
    'more slots than fields: the rest are shown as fields of their own',
    { showFields: slots(1, 2, 3) },
    [field('a', 1)],
    ['a:1', ':2', ':3'],
  ],
  [
    'by order, row groups and buttons under a row keep their look',
    { showFields: slots(1, 2, 3) },
    [field('a'), field('dtl', undefined, { datatype: 'group' }), field('c'), field('d')],
    ['a:1', 'c:3', 'dtl:', 'd:'],
  ],
  [
    'only fields with a slot, in the order of the slots',
    { showFields: slots(2, 1), renderNoPositionFields: '0' },
    [field('a', 1), field('b', 2), field('c')],
    ['b:2', 'a:1'],
  ],
])('slots: %s', (_, template, fields, expected) => {
  expect(drawn(template, fields)).toEqual(expected)
})

test('what does not fit the slot that would take it is drawn as it is, also where only slots are', () => {
  const template = { showFields: slots(1, 2, 3), renderNoPositionFields: '0' as const }
  const fields = [field('name'), field('job', 2), field('code')]
  const isNoPicture = (_: FieldMeta, { position }: FieldMeta) => position !== '1'
  expect(mergeWidget(template, fields, {}, isNoPicture).map(({ paramrealpath }) => paramrealpath)).toEqual([
    'job',
    'name',
  ])
})

test.each(['file', 'base64'])('a slot for pictures takes the columns with pictures (%s) and no place', (datatype) => {
  const template: WidgetTemplate = { showFields: [{ position: '9', type: 'file' }, ...slots(1)] }
  const fields = [field('photo', undefined, { datatype }), field('name'), field('note')]
  expect(drawn(template, fields, { ShowImg: ['photo'] })).toEqual(['name:1', 'photo:9', 'note:'])
  expect(drawn(template, fields)).toEqual(['photo:1', 'name:', 'note:'])
})

test('a text at the place of a picture has a line of its own, without the circle', () => {
  const template = { showFields: [{ ...slots(1)[0], type: 'file' as const, side: 'left' as const }, ...slots(2)] }
  const [name, photo] = [field('name', 1), field('photo', 1, { datatype: 'file' })]
  expect(mergeWidget(template, [name, photo])[0]).toMatchObject({ ...name, position: '1', rowItemCount: 1 })
  expect(mergeWidget(template, [name, photo]).map(({ side }) => side)).toEqual([undefined, 'left'])
})

test.each<[string, string[], string[]]>([
  ['until a slot before theirs has found its column', ['9', '1', '2'], ['name:2', 'photo:9']],
  ['not after that', ['2', '9', '1'], ['name:2', 'photo:']],
])('a slot for pictures takes those that have no place %s', (_, positions, expected) => {
  const showFields = positions.map((position) => ({ position, ...(position === '9' && { type: 'file' as const }) }))
  const fields = [field('photo', undefined, { datatype: 'file' }), field('name', 2)]
  const found = drawn({ showFields }, fields, { ShowImg: ['photo'] })
  expect(found.filter((each) => !each.startsWith(':'))).toEqual(expected)
})

test('what a slot leaves open stays the field’s', () => {
  const template: WidgetTemplate = { showFields: [{ position: '1', datatype: undefined, rendertype: 'avatar' }] }
  const [drawn] = mergeWidget(template, [field('photo', 1, { datatype: 'file', rendertype: 'own' })])
  expect(drawn).toMatchObject({ datatype: 'file', rendertype: 'avatar' })
})

test('the save buttons pass every template as they are', () => {
  const save = field('savebutton_sys', undefined, { datatype: 'button', lookuptype: '' })
  const templates: WidgetTemplate[] = [
    { showFields: slots(1, 2, 3) },
    { showFields: slots(1), renderNoPositionFields: '0' },
    { defaultFieldView: [{ datatype: 'button', rendertype: 'floatingActionButton' }] },
  ]
  for (const template of templates) expect(mergeWidget(template, [field('a', 1), save]).at(-1)).toBe(save)
})

test('an indicator list draws only the fields that its template names', () => {
  const config = { isDataView: 1, isIndicator: '1', widget: { type: 'list' } }
  expect(drawn({ showFields: slots(1) }, [field('a', 1), field('b')], config)).toEqual(['a:1'])
})

test('default views go by kind; the first that fits is laid over the field, without its empty members', () => {
  const template: WidgetTemplate = {
    defaultFieldView: [
      { datatype: 'label', rendertype: 'labelValue', valueStyle: { color: 'red' } },
      { datatype: 'string', rendertype: '', style: { color: 'blue' } },
      { datatype: 'string', rendertype: 'input' },
      { datatype: 'combo', style: { color: 'green' } },
      { datatype: 'radio', style: { color: 'grey' } },
    ],
  }
  const views = mergeWidget(template, [
    { datatype: 'text', paramrealpath: 'text' },
    { datatype: 'string', paramrealpath: 'string', rendertype: 'own', style: { fontSize: 9 } },
    { datatype: 'string', paramrealpath: 'lookup', lookuptype: 'combo' },
    { datatype: 'combo', paramrealpath: 'combo', lookuptype: 'combo' },
    { datatype: 'string', paramrealpath: 'radio', lookuptype: 'radio' },
  ])
  expect(views).toEqual([
    { datatype: 'label', paramrealpath: 'text', rendertype: 'labelValue', valueStyle: { color: 'red' } },
    { datatype: 'string', paramrealpath: 'string', rendertype: 'own', style: { fontSize: 9, color: 'blue' } },
    { datatype: 'string', paramrealpath: 'lookup', lookuptype: 'combo' },
    { datatype: 'combo', paramrealpath: 'combo', lookuptype: 'combo', style: { color: 'green' } },
    { datatype: 'radio', paramrealpath: 'radio', lookuptype: 'radio', style: { color: 'grey' } },
  ])
})

test('what comes in stays as it was', () => {
  const freeze = <Value>(value: Value): Value => {
    if (typeof value === 'object' && value) Object.values(Object.freeze(value)).forEach(freeze)
    return value
  }
  const template = freeze<WidgetTemplate>({
    showFields: slots(1, 2, 3),
    defaultFieldView: [{ datatype: 'string', style: { color: 'red' } }],
  })
  const fields = freeze([field('b', 2, { style: { margin: 1 } }), field('c', undefined, { style: { margin: 1 } })])
  expect(() => mergeWidget(template, fields)).not.toThrow()
})
