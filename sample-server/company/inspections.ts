/*
 * Builds an inspection form of 500 questions by crossing 25 places with 20 questions instead of
 * writing each field out. The crossing yields one list, and both the table's columns and the
 * form's fields are made from it, so a question gets its column and its field under the same name.
 * The list of inspections shows just the warehouse and the date, and those two are the form's
 * required fields.
 */
import type { Area, ColumnType, FormField } from '../definitions.ts'

const places = [
  'Хүлээн авах хэсэг',
  'Хуурай агуулах',
  'Хөргүүртэй агуулах',
  'Хөлдөөгч',
  'Химийн бодисын өрөө',
  'Ачилтын тавцан',
  'Сэрээт ачигч',
  'Тавиур, өлгүүр',
  'Цахилгааны самбар',
  'Галын хор',
  'Гэрэлтүүлэг',
  'Агааржуулалт',
  'Ус, бохир',
  'Халаалт',
  'Дээвэр',
  'Хаалга, цонх',
  'Камер, дохиолол',
  'Анхны тусламж',
  'Ариун цэврийн өрөө',
  'Хувцас солих өрөө',
  'Оффисын хэсэг',
  'Гадна талбай',
  'Хог хаягдал',
  'Тээврийн хэрэгсэл',
  'Бичиг баримт',
]
/** Asked of each place; twenty questions make a form of five hundred fields. */
const questions: [string, ColumnType, string?][] = [
  ['Цэвэр эсэх', 'flag'],
  ['Эвдрэлгүй эсэх', 'flag'],
  ['Тэмдэглэгээтэй эсэх', 'flag'],
  ['Гарц чөлөөтэй эсэх', 'flag'],
  ['Температур', 'number'],
  ['Чийгшил', 'number'],
  ['Зөрчлийн тоо', 'whole'],
  ['Оноо', 'whole'],
  ['Шалгасан огноо', 'date'],
  ['Засах хугацаа', 'date'],
  ['Эхэлсэн цаг', 'time'],
  ['Дууссан цаг', 'time'],
  ['Хариуцагч', { ref: 'employee' }],
  ['Шалгасан хүн', { ref: 'employee' }],
  ['Эрэмбэ', { ref: 'priority' }],
  ['Зөрчил', 'text'],
  ['Шалтгаан', 'text'],
  ['Авах арга хэмжээ', 'text'],
  ['Шаардлагатай сэлбэг', 'text'],
  ['Тэмдэглэл', 'text', 'description'],
]

/**
 * Names come from positions, counted from 1: the third place and fifth question give p3q5, a
 * number column labelled 'Хөргүүртэй агуулах: температур'. Adding a place or question anywhere but
 * at the end shifts the names after it, and answers stored under an old name would then show
 * beside another question. The third entry of a question sets its control; just the last question
 * has one, which gives it width 100 where the others take 50.
 */
const asked = places.flatMap((place, at) =>
  questions.map(([question, type, control], number) => ({
    name: `p${at + 1}q${number + 1}`,
    type,
    field: { label: `${place}: ${question.toLowerCase()}`, type: control, width: control ? 100 : 50 } as FormField,
  })),
)

/** The long form of the company. */
export const inspections: Area = {
  tables: {
    inspection: {
      columns: {
        warehouseid: { ref: 'warehouse' },
        inspectiondate: 'date',
        ...Object.fromEntries(asked.map(({ name, type }) => [name, type])),
      },
      display: 'inspectiondate',
      seed: () => [],
    },
  },
  lists: {
    inspections: {
      title: 'Агуулахын үзлэг',
      table: 'inspection',
      theme: 'DV_theme81',
      sort: 'inspectiondate desc',
      form: 'inspection',
      columns: {
        warehousename: { label: 'Агуулах', at: 1, of: 'warehouseid.name' },
        inspectiondate: { label: 'Огноо', at: 2 },
        warehouseid: { label: 'Агуулах', filter: 'always', choose: 'label' },
      },
    },
  },
  forms: {
    inspection: {
      title: 'Агуулахын үзлэг',
      table: 'inspection',
      modes: ['insert', 'update', 'delete'],
      fields: {
        warehouseid: { label: 'Агуулах', required: true, width: 50 },
        inspectiondate: { label: 'Огноо', required: true, default: 'sysdate', width: 50 },
        ...Object.fromEntries(asked.map(({ name, field }) => [name, field])),
      },
    },
  },
}
