import type { Dict, FieldMeta } from '@/core/types'

const people: Dict[] = [
  ['1', 'Бат-Эрдэнэ Ганзориг', 'EMP-001', 'Борлуулалтын менежер', '#377CD6', 'fa-user', 4],
  ['2', 'Сарангэрэл Оюунчимэг', 'EMP-002', 'Нягтлан бодогч', '#1B7F4D', 'fa-calculator', 12],
  ['3', 'Мөнхбат Тэмүүлэн', 'EMP-003', 'Агуулахын нярав', '#B25E09', 'fa-box', 0],
  ['4', 'Энхжаргал Номин', 'EMP-004', 'Хүний нөөцийн мэргэжилтэн', '#8E3097', 'fa-users', 7],
].map(([id, name, code, positionname, wfmstatuscolor, icon, attcnt]) => ({
  ...{ id, name, code, positionname, wfmstatuscolor, icon, attcnt },
  firstnameorder: String(name).split(' ')[1],
}))

const lookup = { valuefield: 'id', displayfield: 'name', data: people, lookupdata: people }
const unreachable = { valuefield: 'id', displayfield: 'name', lookupmetadataid: '404' }

type Variant = [name: string, field: FieldMeta, value?: unknown]
export interface Section {
  title: string
  variants: Variant[]
}

/** Every control, in every look. The first variant of each section is also shown required, locked and for viewing. */
export const sections: Section[] = [
  {
    title: 'Text',
    variants: [
      ['default', { datatype: 'string' }, 'Алтан Говь Трейд ХХК'],
      ['input', { datatype: 'string', rendertype: 'input' }, 'Улаанбаатар'],
      ['description', { datatype: 'description' }, 'Хүргэлтийг ажлын өдрүүдэд 10 цагаас хойш хийнэ.'],
      ['number', { datatype: 'number' }, '12500'],
      ['decimal', { datatype: 'decimal' }, '1234.5678'],
      ['bigdecimal', { datatype: 'bigdecimal', texttype: 'currency' }, '2500000'],
      ['check at the right', { datatype: 'string', rendertype: 'inputRightIcon' }, 'Зөв'],
      ['check at the left', { datatype: 'string', rendertype: 'inputLeftIcon' }, 'Зөв'],
      ['label beside', { datatype: 'string', rendertype: 'textRightInput' }, '99112233'],
      ['suggestions', { datatype: 'string', rendertype: 'inputSuggestionRows', placeholdername: 'search' }],
      ['password', { datatype: 'string', rendertype: 'loginInput', paramrealpath: 'password' }, 'secret'],
      ['card', { datatype: 'string', rendertype: 'card' }, 'INV-2024-0107'],
    ],
  },
  {
    title: 'Search',
    variants: [
      ['search', { datatype: 'string', rendertype: 'searchInput' }],
      ['square', { datatype: 'string', rendertype: 'searchInputLeftIconSquare' }, 'говь'],
      ['gradient', { datatype: 'string', rendertype: 'searchInputGradient' }],
    ],
  },
  {
    title: 'Switch',
    variants: [
      ['switch', { datatype: 'switch' }, '1'],
      ['icon', { datatype: 'switch', rendertype: 'iconLabelSwitch', iconname: 'fa-bell' }, '0'],
      ['with a text', { datatype: 'switch', rendertype: 'placeHolderTextSwitch', placeholdername: 'accept' }, '1'],
      ['simple', { datatype: 'switch', rendertype: 'simple' }, '1'],
    ],
  },
  {
    title: 'Checkbox',
    variants: [
      ['checkbox', { datatype: 'checkbox' }, 1],
      ['square', { datatype: 'checkbox', rendertype: 'square', labelshow: '1' }, ''],
    ],
  },
  {
    title: 'Date and time',
    variants: [
      ['date', { datatype: 'date', lookuptype: '' }, '2024-03-07'],
      ['time', { datatype: 'time', lookuptype: '' }, '09:37'],
      ['date and time', { datatype: 'datetime', lookuptype: '' }, '2024-12-31 18:30:00'],
      ['card', { datatype: 'date', lookuptype: '', rendertype: 'cardDatePicker' }],
    ],
  },
  {
    title: 'Lookup',
    variants: [
      ['combo', { lookuptype: 'combo', ...lookup }, '2'],
      ['several', { lookuptype: 'popup', choosetype: 'multi', ...lookup }, '1,3'],
      ['not answered', { lookuptype: 'combo', ...unreachable }],
      ['text tabs', { lookuptype: 'label', ...lookup }, '1'],
      ['radio', { lookuptype: 'label', rendertype: 'radio', ...lookup }, '3'],
      ['boxes', { lookuptype: 'label', rendertype: 'checkbox', choosetype: 'multi', ...lookup }, '1,4'],
      ['buttons', { lookuptype: 'button', ...lookup }, '2'],
      ['status', { lookuptype: 'button', jsonConfig: { type: 'status' }, ...lookup }],
      ['icons', { lookuptype: 'icon', ...lookup }, '4'],
      ['portraits', { lookuptype: 'popup', choosetype: 'multicomma', ...lookup }, '1,2'],
    ],
  },
  {
    title: 'Buttons',
    variants: [
      ['button', { datatype: 'button', lookuptype: '' }],
      ['gradient', { datatype: 'button', lookuptype: '', isGradient: '1', iconname: 'fa-paper-plane' }],
      ['text', { datatype: 'button', lookuptype: '', rendertype: 'textButton' }],
      ['icon', { datatype: 'button', lookuptype: '', rendertype: 'iconButton', iconname: 'fa-phone' }],
      ['count', { datatype: 'button', lookuptype: '', rendertype: 'bigCounterButton' }, 3],
      ['basket', { datatype: 'button', lookuptype: '', rendertype: 'counterButton' }, '0'],
      ['photo', { datatype: 'button', lookuptype: '', rendertype: 'imagepicker' }],
      ['stars', { datatype: 'button', lookuptype: '', rendertype: 'starRating' }, '3.5'],
      ['heart', { datatype: 'button', lookuptype: '', rendertype: 'heartButton' }, '1'],
      ['swipe', { datatype: 'button', lookuptype: '', rendertype: 'slide' }],
    ],
  },
  {
    title: 'Reading',
    variants: [
      ['text', { datatype: 'text' }, 'Зөвхөн унших утга'],
      ['HTML', { datatype: 'text_editor', lookuptype: '' }, '<p>Энгийн <b>тод</b> бичвэр, <i>налуу</i> бичвэр.</p>'],
    ],
  },
]
