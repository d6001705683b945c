import { dateTypes, openLookups, pickerLookups, pictureTypes } from '@/core/fieldTypes'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { isEmpty, isOn, ownMember } from '@/core/values'

/** Every control that can draw a field. */
export const controlNames = [
  'Map',
  'ChooseLocationMap',
  'RenderImage',
  'RenderMultiAvatar',
  'RenderRadio',
  'RenderCheckbox',
  'RenderInput',
  'RenderSwitch',
  'FingerPrintSwitch',
  'TextUrl',
  'RenderDatePicker',
  'RenderPicker',
  'RenderButton',
  'RenderTextEditor',
  'RenderWebView',
  'RenderCalendar',
  'RenderText',
  'RenderQrBarCode',
  'RenderChart',
  'RenderTimer',
  'RenderSignature',
  'RenderGroupFields',
  'ProcessDtl',
  'RenderEmpty',
] as const
export type ControlName = (typeof controlNames)[number]

export const isCode = ({ datatype }: FieldMeta) => datatype === 'barcode' || datatype === 'qrcode'

interface Case {
  field: FieldMeta
  config: ScreenConfig
  /** The field belongs to the sums below a list. */
  footer: boolean
}

const type =
  (...types: string[]) =>
  ({ field }: Case) =>
    types.includes(String(field.datatype))
const lookup =
  (...types: string[]) =>
  ({ field }: Case) =>
    types.includes(String(field.lookuptype))
const render = (kind: string) => (test: Case) => type('coordinate')(test) && test.field.rendertype === kind

/** An absent lookup type does not count: only the empty text says that the field has none. */
const noLookup = ({ field, config }: Case) => field.lookuptype === '' || isOn(config.isIndicator)
const plain =
  (...types: string[]) =>
  (test: Case) =>
    type(...types)(test) && noLookup(test)

const segments = (field: FieldMeta) => String(field.parampath ?? '').split('.').length

/** Texts of a form are for reading. Lists use them as filters, and indicator forms fill in those without a slot. */
const readOnlyText = ({ field, config }: Case) => {
  if (!isEmpty(field.lookuptype) || isOn(config.isDataView)) return false
  const filledIn = !isEmpty(config.crudId) && isEmpty(field.position)
  return field.datatype === 'label' || (field.datatype === 'text' && !filledIn)
}

const isSwitch = (test: Case) => plain('boolean')(test) || type('switch', 'toggle')(test)

/** In forms the first row whose test holds draws the field. Their order matters: a checkbox with a lookup stays a checkbox. */
const kinds: [test: (test: Case) => boolean, control: ControlName | null][] = [
  [({ field }) => ['savebutton_sys', 'savebutton_sys2'].includes(String(field.paramrealpath)), null],
  [render('map'), 'Map'],
  [render('choose'), 'ChooseLocationMap'],
  [render('marker'), null],
  [type(...pictureTypes, 'multi_file'), 'RenderImage'],
  [type('multiavatar'), 'RenderMultiAvatar'],
  [type('radio'), 'RenderRadio'],
  [(test) => lookup('radio')(test) || type('checkbox', 'check')(test), 'RenderCheckbox'],
  [type('description', 'description_auto'), 'RenderInput'],
  [(test) => isSwitch(test) && test.field.type === 'fingerPrint', 'FingerPrintSwitch'],
  [isSwitch, 'RenderSwitch'],
  [type('url'), 'TextUrl'],
  [plain(...dateTypes), 'RenderDatePicker'],
  [lookup(...pickerLookups, ...openLookups), 'RenderPicker'],
  [plain('button'), 'RenderButton'],
  [(test) => plain('text_editor')(test) && test.config.actiontype === 'insert', 'RenderTextEditor'],
  [plain('text_editor'), 'RenderWebView'],
  [plain('calendar'), 'RenderCalendar'],
  [readOnlyText, 'RenderText'],
  [({ field }) => isCode(field), 'RenderQrBarCode'],
  [plain('chart'), 'RenderChart'],
  [plain('timer'), 'RenderTimer'],
  [type('signature'), 'RenderSignature'],
  [(test) => type('group', 'list')(test) && segments(test.field) === 1, 'RenderGroupFields'],
  [
    (test) =>
      type('group')(test) && segments(test.field) > 1 && isEmpty(test.field.tabname) && !isEmpty(test.field.labelname),
    'ProcessDtl',
  ],
  [({ footer }) => footer, 'RenderText'],
  [() => true, 'RenderInput'],
]

/** Which control draws a field of a form; null for those that are drawn elsewhere or not at all. */
export const switchItems = (field: FieldMeta, config: ScreenConfig = {}, footer = false): ControlName | null => {
  const test = { field, config, footer }
  return kinds.find(([holds]) => holds(test))![1]
}

/** Lists go by the data type alone. They know fewer kinds than forms, and show most of them as texts. */
const columnKinds: Record<string, ControlName> = {
  empty: 'RenderEmpty',
  multiavatar: 'RenderMultiAvatar',
  string: 'RenderText',
  datetime: 'RenderText',
  date: 'RenderText',
  long: 'RenderText',
  number: 'RenderText',
  integer: 'RenderText',
  decimal: 'RenderText',
  bigdecimal: 'RenderText',
  label: 'RenderText',
  text: 'RenderText',
  // Templates call titles so that they lay over pictures.
  center: 'RenderText',
  file: 'RenderImage',
  image: 'RenderImage',
  base64: 'RenderImage',
  signature: 'RenderSignature',
  chart: 'RenderChart',
  input: 'RenderInput',
  description: 'RenderInput',
  boolean: 'RenderSwitch',
  button: 'RenderButton',
  checkbox: 'RenderCheckbox',
  radio: 'RenderRadio',
  timer: 'RenderTimer',
}

/** Which control draws a column in the rows of a list. Only data views show kinds that they do not know. */
export const switchItemsDv = ({ datatype }: FieldMeta, { isDataView }: ScreenConfig): ControlName | undefined =>
  ownMember(columnKinds, datatype) ?? (isOn(isDataView) ? 'RenderText' : undefined)
