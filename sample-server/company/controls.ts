/*
 * Builds an area of sample forms out of three arrays of control descriptions. Each array yields a
 * table, a list and a form under one shared name, by which the list finds its table and opens its
 * form. Every description becomes three columns and three form fields, with the suffixes '', '2'
 * and '3', so the table, its seeded rows and the form must agree on these. A new control therefore
 * needs one new entry in an array and nothing else, apart from a translation of its label where
 * one is wanted.
 */
import type { Area, ColumnType, Form, FormField } from '../definitions.ts'
import { day } from './made.ts'

/**
 * One control to be shown. The same entry feeds the column, the form field and the seeded value,
 * which is what keeps the three in step.
 */
interface Kind {
  /**
   * Must be unique within its array, and must not equal another name with 2 or 3 at its end: a
   * kind "day" already takes up "day", "day2" and "day3", and a later duplicate would silently
   * replace the earlier one when the entries become an object.
   */
  name: string
  /**
   * Left out, the column is 'text'. An object with ref makes it a reference to another table and
   * changes how the value is read when rows are seeded.
   */
  column?: ColumnType
  /**
   * Used as it is for the plain and the locked copy, and spread into a new object with required
   * set for the second one.
   */
  field: FormField
  /** What the filled record holds; a number is the place of a record in the table that is referred to. */
  value: string | number
}

/**
 * The common sample value: most text controls name it, and the shown helper falls back to it.
 */
const text = 'Үүлэн чөлөөний нар'
/**
 * One sound file for all the entries that play or record sound.
 */
const recording = 'storage/uploads/samples/note-1.mp3'
/**
 * Controls that are filled in by hand. Values are given as strings in stored form even for numbers
 * and flags, such as '1250' or '1', because a numeric value stands for a place in another table.
 */
const writing: Kind[] = [
  { name: 'plain', field: { label: 'Текст' }, value: text },
  { name: 'input', field: { label: 'Хүрээтэй текст', render: 'input' }, value: text },
  { name: 'righticon', field: { label: 'Баруун тэмдэгтэй', render: 'inputRightIcon' }, value: text },
  { name: 'lefticon', field: { label: 'Зүүн тэмдэгтэй', render: 'inputLeftIcon' }, value: text },
  { name: 'rightinput', field: { label: 'Нэр, утга нэг мөрөнд', render: 'textRightInput' }, value: text },
  { name: 'search', field: { label: 'Хайлт', render: 'searchInput' }, value: text },
  { name: 'bandsearch', field: { label: 'Өнгөн дээрх хайлт', render: 'searchInputGradient' }, value: text },
  { name: 'card', field: { label: 'Карт', render: 'card' }, value: text },
  { name: 'long', field: { label: 'Урт текст', type: 'description' }, value: `${text}\n${text}` },
  { name: 'whole', column: 'whole', field: { label: 'Бүхэл тоо' }, value: '1250' },
  { name: 'amount', column: 'number', field: { label: 'Мөнгөн дүн' }, value: '1250000.5' },
  { name: 'day', column: 'date', field: { label: 'Огноо' }, value: day() },
  { name: 'moment', column: 'datetime', field: { label: 'Огноо, цаг' }, value: `${day()} 14:30:00` },
  { name: 'hour', column: 'time', field: { label: 'Цаг' }, value: '14:30' },
  { name: 'cardday', column: 'date', field: { label: 'Карт дээрх огноо', render: 'cardDatePicker' }, value: day() },
  { name: 'week', column: 'date', field: { label: 'Долоо хоног', render: 'weekCalendarList' }, value: day() },
  { name: 'month', column: 'date', field: { label: 'Сарын хуанли', type: 'calendar' }, value: day() },
  { name: 'switch', column: 'flag', field: { label: 'Унтраалга' }, value: '1' },
  {
    name: 'iconswitch',
    column: 'flag',
    field: { label: 'Тэмдэгтэй унтраалга', render: 'iconLabelSwitch' },
    value: '1',
  },
  {
    name: 'terms',
    column: 'flag',
    field: { label: 'Гэрээний нөхцөл', render: 'placeHolderTextSwitch', more: { placeholdername: 'accept' } },
    value: '1',
  },
  { name: 'check', field: { label: 'Тэмдэглэх', type: 'checkbox', more: { labelshow: '1' } }, value: '1' },
  { name: 'html', column: 'html', field: { label: 'Баримт' }, value: '<p>Сайн <b>байна</b> уу</p>' },
  { name: 'code', field: { label: 'Баркод', type: 'barcode' }, value: '8650000000017' },
  { name: 'qr', field: { label: 'QR зураг', type: 'qrcode', render: 'generator' }, value: 'A1' },
  { name: 'signature', field: { label: 'Гарын үсэг', type: 'signature' }, value: 'pictures/signatures/1.png' },
  {
    name: 'plate',
    field: { label: 'Улсын дугаар', render: 'textpicker', more: { numberPickerCount: 4, letterPickerCount: 3 } },
    value: '4521УБА',
  },
  { name: 'keypad', column: 'money', field: { label: 'Дүн', render: 'inputWithNumberKeyboard' }, value: '1250000' },
  { name: 'spokenorwritten', field: { label: 'Бичвэр эсвэл дуу', render: 'inputOrAudio' }, value: recording },
  { name: 'spoken', column: 'file', field: { label: 'Дуу бичих', render: 'recordAudio' }, value: recording },
  { name: 'spot', field: { label: 'Байршил', type: 'coordinate', render: 'choose' }, value: '47.9178|106.9176' },
  { name: 'picture', column: 'file', field: { label: 'Зураг' }, value: 'pictures/goods/box-2.png' },
]

/**
 * Shared column definitions. Being objects and not strings is what tells the seeding below to look
 * up a record.
 */
const employee = { ref: 'employee' }
const kind = { ref: 'customerkind' }
/**
 * Controls that pick from other records. Where the column is a reference, the value counts from 1,
 * so 4 means the fourth employee. Entries with choices in the field have no column of their own,
 * so they are kept as text, and their '' is seeded as null.
 */
const choosing: Kind[] = [
  { name: 'combo', column: kind, field: { label: 'Жагсаалт' }, value: 2 },
  { name: 'popup', column: employee, field: { label: 'Цонх', choose: 'popup' }, value: 4 },
  { name: 'both', column: employee, field: { label: 'Жагсаалт, цонх', choose: 'combo_with_popup' }, value: 4 },
  { name: 'tabs', column: kind, field: { label: 'Таб', choose: 'label' }, value: 2 },
  { name: 'buttons', column: kind, field: { label: 'Товч', choose: 'button' }, value: 2 },
  { name: 'icons', column: kind, field: { label: 'Тэмдэг', choose: 'icon' }, value: 2 },
  { name: 'radio', column: kind, field: { label: 'Нэгийг сонгох', type: 'radio', choose: 'radio' }, value: 2 },
  {
    name: 'several',
    field: { label: 'Олныг сонгох', choices: 'customerkind', more: { choosetype: 'multi' } },
    value: '',
  },
  {
    name: 'boxes',
    field: {
      label: 'Нүдээр сонгох',
      choices: 'customerkind',
      choose: 'label',
      render: 'checkbox',
      more: { choosetype: 'multi' },
    },
    value: '',
  },
  {
    name: 'twolevels',
    column: kind,
    field: { label: 'Хоёр шатаар', choose: 'label', render: 'doublecombo', more: { lookupchildposition: '2' } },
    value: 2,
  },
  { name: 'level', column: employee, field: { label: 'Хоёр дахь шат', at: 2 }, value: 4 },
  { name: 'circles', field: { label: 'Хүмүүс', choices: 'employee', more: { choosetype: 'multicomma' } }, value: '' },
]

/**
 * Describes a read-only label with the given render. The star icon comes before the spread, so an
 * iconname in the extra settings would replace it. No column is set, which makes even amounts and
 * days plain text in the table.
 */
const shown = (name: string, render: string, label: string, value = text, more = {}): Kind => ({
  name,
  field: { label, type: 'label', render, more: { iconname: 'fa-star', ...more } },
  value,
})
/**
 * Controls that only display a value. The photo and the face are written out in full because they
 * need a file column and are not of type label, which the helper cannot give them.
 */
const showing: Kind[] = [
  shown('text', 'text', 'Текст'),
  shown('title', 'title', 'Гарчиг'),
  shown('descr', 'description', 'Тайлбар'),
  shown('over', 'string', 'Нэр дээр, утга доор'),
  shown('pair', 'labelValue', 'Нэр, утга'),
  shown('icon', 'iconLabel', 'Тэмдэг, нэр, утга'),
  shown('icontext', 'textIcon', 'Тэмдэг, утга'),
  shown('paper', 'cardText', 'Карт'),
  shown('gradient', 'gradientBackgroundText', 'Өнгөтэй'),
  shown('daysplit', 'datesplit', 'Сар, өдөр', day()),
  shown('money', 'string', 'Мөнгө', '1250000', { texttype: 'currency' }),
  shown('clock', 'string', 'Цаг', '09:15:30', { jsonconfig: "{type: 'timer'}" }),
  shown('until', 'countDown', 'Үлдсэн хугацаа'),
  shown('sound', 'textOrAudio', 'Дуу', recording),
  shown('outside', 'weather', 'Улаанбаатар'),
  { name: 'photo', column: 'file', field: { label: 'Зураг' }, value: 'pictures/news/1.png' },
  { name: 'face', column: 'file', field: { label: 'Хүн', render: 'avatar' }, value: 'pictures/people/4.png' },
]

/** Every kind three times: as it is, required, and locked by the form's script. */
const form = (title: string, table: string, kinds: Kind[]): Form => ({
  title,
  table,
  modes: ['update', 'view'],
  fields: Object.fromEntries(
    kinds.flatMap(({ name, field }): [string, FormField][] => [
      [name, field],
      [`${name}2`, { ...field, required: true }],
      [`${name}3`, field],
    ]),
  ),
  load: kinds.map(({ name }) => `[${name}3].disable();`).join('\n'),
})

/**
 * The keys are the group names from which the names of tables, lists and forms are made, so
 * renaming one renames all of these.
 */
const parts = { writing, choosing, showing }
/**
 * Needs the same keys as parts, since lists and forms look their titles up by group name.
 */
const titles = { writing: 'Бичих талбар', choosing: 'Сонгох талбар', showing: 'Харуулах талбар' }
/**
 * Object.keys is typed as plain strings; the cast brings back the exact names, so that parts[name]
 * and titles[name] pass the type check.
 */
const names = Object.keys(parts) as (keyof typeof parts)[]
/**
 * Calls make once for each group and files the result under the group's name with "fields" added:
 * writing gives "writingfields", choosing "choosingfields" and showing "showingfields". Tables,
 * lists and forms all go through here, so their keys match.
 */
const each = <Made>(make: (name: keyof typeof parts) => Made) =>
  Object.fromEntries(names.map((name) => [`${name}fields`, make(name)]))

/** A page of every control, for those who build them: one record is filled, the other empty. */
export const controls: Area = {
  tables: each((name) => ({
    columns: {
      sample: 'text',
      ...Object.fromEntries(
        parts[name].flatMap(({ name, column = 'text' }) => ['', '2', '3'].map((state) => [`${name}${state}`, column])),
      ),
    },
    display: 'sample',
    words: ['sample'],
    // Gives two records, one filled and one with nothing but its sample name. The rows function
    // hands over the records of a referenced table, which must hold at least as many as the
    // highest place used: four employees and two customer kinds.
    seed: (rows) => [
      {
        sample: 'Бөглөсөн',
        ...Object.fromEntries(
          parts[name].flatMap(({ name, column, value }) => {
            // For a reference, place 2 reads index 1 and stores that record's id; a place beyond
            // the end would fail on .id. Other values are stored unchanged, except that '' becomes
            // null.
            const stored = typeof column === 'object' ? rows(column.ref)[Number(value) - 1].id : value || null
            // All three copies hold the same value, so combo, combo2 and combo3 differ only in how
            // the form treats them. Here name is the control's, hiding the group's name from
            // outside.
            return ['', '2', '3'].map((state) => [`${name}${state}`, stored])
          }),
        ),
      },
      { sample: 'Хоосон' },
    ],
  })),
  lists: each((name) => ({
    title: titles[name],
    table: `${name}fields`,
    theme: 'DV_theme67',
    form: `${name}fields`,
    press: [{ open: `${name}fields.update` }],
    columns: { sample: { label: 'Бичлэг', at: 1 } },
  })),
  forms: each((name) => form(titles[name], `${name}fields`, parts[name])),
  english: {
    Бөглөсөн: 'Filled in',
    Хоосон: 'Empty',
    'Карт дээрх огноо': 'Date on a card',
    'Долоо хоног': 'Week',
    'Сарын хуанли': 'Month',
    'Гэрээний нөхцөл': 'Terms of the contract',
    'Өнгөн дээрх хайлт': 'Search on a colour',
    'Бичвэр эсвэл дуу': 'Text or sound',
    'Нүдээр сонгох': 'Tick boxes',
    'Хоёр шатаар': 'In two steps',
    'Хоёр дахь шат': 'Second step',
  },
}
