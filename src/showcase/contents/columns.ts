import type { Dict, FieldMeta } from '@/core/types'

/** A field's name, or more of its definition, and its value in each record. */
export type Column = [label: string | FieldMeta, ...values: unknown[]]
/** The columns of a template by position; `row` is what else a row holds. */
export type Columns = { [position: number]: Column; row?: Dict[] }
export type Contents = Record<string, Columns>

/*
 * What the records of the sample company are made of: three of each kind, in the same order.
 */

export const faces: Column = ['Зураг', 'people/3', 'people/5', 'people/8']
export const people: Column = ['Ажилтан', 'Г. Болормаа', 'Б. Эрдэнэ', 'С. Оюунчимэг']
export const jobs: Column = ['Албан тушаал', 'Борлуулалтын менежер', 'Нярав', 'Худалдааны төлөөлөгч']
export const phones: Column = ['Утас', '9911 2233', '8800 1122', '9500 4433']
export const team: Column = [
  'Оролцогчид',
  'people/1,people/2,people/3,people/4,people/6',
  'people/5,people/7',
  'people/8',
]
export const customers: Column = ['Харилцагч', 'Алтан Говь Трейд ХХК', 'Номин Констракшн', 'Хүрээ Фарм']

export const goods: Column = ['Зураг', 'goods/bottle-3', 'goods/bag-5', 'goods/can-7']
export const products: Column = ['Бараа', 'Ус «Хан», 0.5 л', 'Гурил, дээд зэрэг, 25 кг', 'Кока, 0.33 л']
export const kinds: Column = ['Ангилал', 'Ундаа', 'Хүнс', 'Ундаа']
export const prices: Column = ['Үнэ', '1,200₮', '68,500₮', '2,400₮']
export const stock: Column = ['Үлдэгдэл', '240 ш', '80 ш', '512 ш']
export const amounts: Column = ['Дүн', '1250000', '480000', '96000']

export const tasks: Column = ['Ажил', 'Тооллогын акт батлуулах', 'Шинэ дэлгүүрт бараа тараах', 'Гэрээ сунгах']
export const states: Column = ['Төлөв', 'Баталсан', 'Хүлээгдэж буй', 'Буцаасан']
export const days: Column = ['Огноо', '2026-12-24', '2027-01-04', '2027-01-11']
export const shortDays: Column = ['Огноо', '12-р сарын 23', '12-р сарын 20', '12-р сарын 11']
export const times: Column = ['Цаг', '09:30', '11:00', '15:45']
export const endTimes: Column = ['Дуусах', '10:15', '12:30', '17:00']
export const places: Column = ['Байр', 'Төв агуулах', 'Баянзүрх дүүрэг', 'Төв оффис']

export const news: Column = ['Зураг', 'news/2', 'news/4', 'news/6']
export const headlines: Column = ['Мэдээ', 'Шинэ салбар нээгдлээ', 'Жилийн эцсийн хөнгөлөлт', 'Спортын өдөрлөг']
export const details: Column = [
  'Товч',
  'Дархан хотод гурав дахь дэлгүүрээ нээлээ',
  '12-р сарын 31 хүртэл үргэлжилнэ',
  'Бүх ажилтан оролцоно',
]

/** The colours of states, and those of rows. */
export const colours: Dict[] = ['#1B7F4D', '#B25E09', '#C62828'].map((wfmstatuscolor) => ({ wfmstatuscolor }))
export const tinted: Dict[] = ['#2B57A6', '#1B7F4D', '#8E3097'].map((rowcolor) => ({ rowcolor }))

/*
 * Fields, as forms have them.
 */

export const button = (labelname: string, more: FieldMeta = {}): Column => [
  { labelname, datatype: 'button', ...more },
  '1',
]
/** Something to fill in. */
export const typed = (labelname: string, value: unknown = '', datatype = 'string'): Column => [
  { labelname, datatype },
  value,
]
/** Something to read, perhaps behind an icon. */
export const text = (labelname: string, value: string, iconname?: string): Column => [
  { labelname, datatype: 'text', ...(iconname && { iconname }) },
  value,
]

export const options = (...names: string[]): FieldMeta => {
  const data = names.map((name, index) => ({ id: `${index}`, name }))
  return { valuefield: 'id', displayfield: 'name', data, lookupdata: data }
}
export const colleagues = options('Г.Болормаа', 'Б.Эрдэнэ', 'С.Оюунчимэг')
/** A choice, the first of its names chosen. */
export const choice = (labelname: string, names: FieldMeta = colleagues, more: FieldMeta = {}): Column => [
  { labelname, datatype: 'string', lookuptype: 'combo', ...names, ...more },
  '0',
]
