/*
 * Makes up list columns and rows directly from a template's slots, without a sample screen.
 * slotsOf picks the visible slots, sortOf reduces each to one of eight sorts, and that sort
 * decides both the column's type in columnsOf and the values in casesOf. The two meet only through
 * the key 'c' plus the slot's position, so a change to that key has to be made in both.
 */
import type { Dict, FieldMeta } from '@/core/types'
import { pictures } from '@/core/ui'
import type { TemplateField, WidgetTemplate } from '@/themes'

export interface RowCase {
  name: string
  /**
   * Keyed by 'c' plus slot position, with an id and sometimes colours or checkType beside them.
   */
  rows: Dict[]
  /** So many of the template's columns; all of them when absent. */
  columns?: number
  actions?: number
  ticks?: boolean
}

type Sort = 'picture' | 'people' | 'date' | 'amount' | 'number' | 'choice' | 'button' | 'text'

/**
 * The first match wins, so the order is part of the rule: a slot with moreCountStyle counts as
 * people even when its datatype is image. What nothing claims ends as amount if it is a bigdecimal
 * or right-aligned, otherwise as text.
 */
const sortOf = ({ datatype = '', rendertype = '', side, style, moreCountStyle }: TemplateField): Sort => {
  if (moreCountStyle) return 'people'
  if (/^(image|file)$/.test(datatype) || /^(image|icon|avatar)$/.test(rendertype)) return 'picture'
  if (rendertype === 'datesplit' || rendertype === 'rowColorTimeLineText') return 'date'
  if (datatype === 'chart' || rendertype === 'starRating') return 'number'
  if (/^(radio|checkbox)$/.test(rendertype)) return 'choice'
  if (datatype === 'button') return 'button'
  return datatype === 'bigdecimal' || (side === 'right' && style?.textAlign === 'right') || style?.textAlign === 'right'
    ? 'amount'
    : 'text'
}

/**
 * The column type for each sort. Choice is empty here because columnsOf takes its datatype from
 * the slot's rendertype, radio or checkbox.
 */
const own: Record<Sort, FieldMeta> = {
  picture: { datatype: 'file' },
  people: { datatype: 'multiavatar' },
  date: { datatype: 'date' },
  amount: { datatype: 'bigdecimal' },
  number: { datatype: 'long' },
  choice: {},
  button: { datatype: 'button' },
  text: { datatype: 'string' },
}

/**
 * Only an isshow of '0' hides a slot; one that leaves it out is kept. Both exported functions go
 * through here, so their slot indexes agree.
 */
const slotsOf = ({ showFields = [] }: WidgetTemplate) => showFields.filter(({ isshow }) => isshow !== '0')
const captions = ['Харилцагч', 'Утга', 'Ажилтан', 'Төлөв', 'Утас', 'Цаг', 'Хот', 'Тэмдэглэл', 'Дугаар']

/**
 * Ids run from '0' to '3' as strings. The ordinary value of a choice is '1', which selects the
 * second entry.
 */
const choices = captions.slice(0, 4).map((name, index) => ({ id: String(index), name }))
const lookup = { valuefield: 'id', displayfield: 'name', data: choices, lookupdata: choices }

/** The columns of a list that fills the template's slots. */
export const columnsOf = (template: WidgetTemplate, count = 99): FieldMeta[] =>
  slotsOf(template)
    .slice(0, count)
    .map((slot, index) => {
      const sort = sortOf(slot)
      // Position links the column to its slot, while index gives the caption and the order. Slots
      // at positions 2 and 5 become c2 and c5 with display orders 0 and 1.
      return {
        id: `c${slot.position}`,
        fieldpath: `c${slot.position}`,
        labelname: captions[index],
        themepositionno: slot.position,
        displayorder: index,
        isshow: '1',
        ...own[sort],
        ...(sort === 'choice' && { datatype: slot.rendertype, ...lookup }),
      }
    })

/**
 * Runs parallel to captions: index 5 is the time under both. The index counts slots of all sorts,
 * so a text slot in third place takes the third entry even after two pictures.
 */
const texts = [
  ...['Алтан Говь Трейд ХХК', 'Борлуулалтын захиалга', 'Г. Болормаа', 'Хүлээгдэж буй'],
  ...['99112233', '14:30', 'Дархан', 'Шинэ', 'SO-1024'],
]
/**
 * Builds the whole table and picks one entry by sort, so a new sort needs an entry here as well as
 * in own.
 */
const ordinary = (slot: TemplateField, index: number): unknown =>
  ({
    picture: pictures['map_satellite.jpg'],
    people: 'https://a.mn/1.png,https://a.mn/2.png,https://a.mn/3.png,https://a.mn/4.png',
    date: '2026-12-23',
    amount: '1250000',
    number: '72',
    choice: '1',
    button: '1',
    text: texts[index],
  })[sortOf(slot)]

const word = 'Үйлдвэрчнийэвлэлүүдийнхолбоо'.repeat(3)
const lines = Array(6)
  .fill('Хүргэлтийг ажлын өдрүүдэд арван цагаас хойш хийж, хүлээн авсан хүний нэрийг бичнэ.')
  .join(' ')
/**
 * Only amount, number and text have a long form. Any other sort gives undefined in the table and
 * falls back to its ordinary value.
 */
const longest = (slot: TemplateField, text: string, index: number): unknown =>
  ({ amount: '-123456789012345', number: '100000', text })[sortOf(slot) as string] ?? ordinary(slot, index)

/** What a server may send for the slots of a template. */
export const casesOf = (template: WidgetTemplate): RowCase[] => {
  const slots = slotsOf(template)
  // The callback receives the slot and its index among visible slots. Extras are spread last and
  // may replace a value or the id.
  const row = (id: string, value: (slot: TemplateField, index: number) => unknown, more: Dict = {}): Dict => ({
    id,
    ...Object.fromEntries(slots.map((slot, index) => [`c${slot.position}`, value(slot, index)])),
    ...more,
  })
  // One case for each slot, or only for slots whose sort is listed. The slot in question is
  // recognised by identity, and the case is named by its position, as in 'long word 3'.
  const each = (name: string, value: (slot: TemplateField, index: number, isIt: boolean) => unknown, sorts?: Sort[]) =>
    slots.flatMap((it): RowCase[] =>
      sorts && !sorts.includes(sortOf(it))
        ? []
        : [{ name: `${name} ${it.position}`, rows: [row('1', (slot, index) => value(slot, index, slot === it))] }],
    )
  const colours = { wfmstatuscolor: '#1B7F4D', rowcolor: '#FFE9C7' }
  const plain = row('1', ordinary)
  // Its id is '2' so that it can stand beside plain, whose id is '1', in one list.
  const long = row('2', (slot, index) => longest(slot, lines, index))
  return [
    { name: 'ordinary', rows: [plain, { ...plain, id: '2' }] },
    { name: 'colours', rows: [{ ...plain, ...colours }] },
    ...each('without', (slot, index, isIt) => (isIt ? '' : ordinary(slot, index))),
    ...each('only', (slot, index, isIt) => (isIt ? ordinary(slot, index) : '')),
    ...each('long word', (slot, index, isIt) => (isIt ? longest(slot, word, index) : ordinary(slot, index)), [
      'text',
      'amount',
      'number',
    ]),
    ...each('long text', (slot, index, isIt) => (isIt ? lines : ordinary(slot, index)), ['text']),
    { name: 'all long words', rows: [row('1', (slot, index) => longest(slot, word, index))] },
    { name: 'all long texts', rows: [long] },
    {
      name: 'pictures gone',
      rows: [
        row('1', (slot, index) =>
          sortOf(slot) === 'picture' ? 'https://localhost:1/gone.png' : ordinary(slot, index),
        ),
      ],
    },
    {
      name: 'html',
      rows: [
        row('1', (slot, index) =>
          sortOf(slot) === 'text' ? `<p><b>${texts[index]}</b> &amp; <i>хамтрагч</i></p>` : ordinary(slot, index),
        ),
      ],
    },
    { name: 'zeros', rows: [row('1', () => 0)] },
    { name: 'nulls', rows: [row('1', () => null)] },
    { name: 'first columns only', rows: [plain], columns: 2 },
    { name: 'one action', rows: [plain, long], actions: 1 },
    { name: 'menu and ticks', rows: [{ ...plain, ...colours, checkType: true }, long], actions: 3, ticks: true },
  ]
}
