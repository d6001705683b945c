import type { Area, Row } from '../definitions.ts'
import { metaId } from '../metadata/ids.ts'
import { day, maker } from './made.ts'

const troubles = [
  'Тоормос муудсан',
  'Цэнэг барихгүй байна',
  'Хаалга бүрэн хаагдахгүй',
  'Дохио дуугарсаар байна',
  'Тос гоожиж байна',
  'Жин зөрүүтэй заана',
]

/** Choices that are rows of another indicator; some only those that belong to what the record names. */
const rowsOf = (indicator: string, by?: string) => ({
  lookupmetadataid: null,
  lookupindicatorid: metaId(`indicator ${indicator}`),
  mvidfield: 'ID',
  mvnamefield: 'NAME',
  mapcriteria: by ? { 0: { srccolumnname: by, trgcolumnname: by } } : null,
})

/** What goes wrong with machines. Who repairs one fills in what was done: that form takes the report further. */
export const damages: Area = {
  workflows: {
    damage: {
      reported: { name: 'Мэдээлсэн', color: '#C2474B', action: 'Мэдээлэх', next: ['repaired', 'dismissed'] },
      repaired: {
        name: 'Зассан',
        color: '#2E9C6A',
        action: 'Засвар бүртгэх',
        form: 'damagerepairs.update',
        next: ['closed', 'reported'],
      },
      closed: { name: 'Хаасан', color: '#5B6B7C', action: 'Дуусгах' },
      dismissed: { name: 'Буцаасан', color: '#E08A1E', action: 'Буцаах', describe: 'must', next: ['reported'] },
    },
  },
  tables: {
    damage: {
      columns: {
        equipmentid: { ref: 'equipment' },
        trouble: 'text',
        reporteddate: 'date',
        employeeid: { ref: 'employee' },
        statusid: { ref: 'damagestatus' },
        work: 'text',
        partid: { ref: 'sparepart' },
        cost: 'money',
        position: 'text',
        repairphone: 'text',
      },
      display: 'trouble',
      seed: (rows) => {
        const { one } = maker(61)
        const [reported, repaired] = rows('damagestatus')
        return troubles.map((trouble, place): Row => {
          const isRepaired = place % 3 === 2
          return {
            equipmentid: rows('equipment')[(place * 5) % rows('equipment').length].id,
            trouble,
            reporteddate: day(-place * 2),
            employeeid: one(rows('employee')).id,
            statusid: (isRepaired ? repaired : reported).id,
            partid: null,
            work: isRepaired ? 'Эд анги сольсон' : null,
            cost: isRepaired ? 85_000 : null,
          }
        })
      },
    },
  },
  lists: {
    damagerows: {
      title: 'Гэмтэл',
      table: 'damage',
      theme: 'DV_theme112',
      sort: 'reporteddate desc',
      workflow: 'damage',
      columns: {
        id: {},
        reporteddate: { label: 'Огноо', at: 1 },
        trouble: { label: 'Гэмтэл', at: 2 },
        equipmentname: { label: 'Төхөөрөмж', at: 3, of: 'equipmentid.name' },
        wfmstatusname: { label: 'Төлөв', at: 4 },
        equipmentid: { label: 'Төхөөрөмж', filter: 'advanced', width: 50 },
        statusid: { label: 'Төлөв', filter: 'advanced', width: 50 },
      },
    },
  },
  forms: {
    damage: {
      title: 'Гэмтэл',
      titles: { insert: 'Гэмтэл мэдээлэх' },
      message: 'Гэмтэл бүртгэгдлээ',
      table: 'damage',
      modes: ['insert', 'update'],
      fields: {
        equipmentid: { label: 'Төхөөрөмж', required: true, more: rowsOf('machines') },
        trouble: { label: 'Гэмтэл', type: 'description', required: true },
        reporteddate: { label: 'Огноо', required: true, default: 'sysdate' },
        employeeid: { label: 'Мэдээлсэн', default: 'sessionemployeeid', choose: 'popup' },
        position: { label: 'Байршил', type: 'coordinate_auto' },
        // The company's settings say it.
        repairphone: { label: 'Засварын утас', more: { configcode: 'REPAIRPHONE' } },
      },
    },
    damagerepair: {
      title: 'Засвар бүртгэх',
      table: 'damage',
      modes: ['update'],
      message: 'Засвар бүртгэгдлээ',
      fields: {
        equipmentid: { label: 'Төхөөрөмж', more: rowsOf('machines') },
        work: { label: 'Хийсэн ажил', type: 'description', required: true },
        partid: { label: 'Солисон сэлбэг', more: rowsOf('spareparts', 'EQUIPMENTID') },
        cost: { label: 'Зардал' },
      },
    },
  },
  indicators: {
    damages: { title: 'Гэмтэл', list: 'damagerows', form: 'damage' },
    damagerepairs: { title: 'Засвар бүртгэх', list: 'damagerows', form: 'damagerepair' },
  },
  menu: [
    { under: 'Бараа, агуулах', name: 'Гэмтэл', icon: 'fa-exclamation-triangle', open: 'damages' },
    // The same as a plain list, which does not know what leads to the form of a status.
    { under: 'Бараа, агуулах', name: 'Гэмтлийн хяналт', icon: 'fa-wrench', open: 'damagerows' },
  ],
  english: {
    Гэмтэл: 'Damage',
    'Гэмтлийн хяналт': 'Damage control',
    'Гэмтэл мэдээлэх': 'Report a damage',
    'Гэмтэл бүртгэгдлээ': 'The damage was recorded',
    Мэдээлсэн: 'Reported',
    Мэдээлэх: 'Report',
    Зассан: 'Repaired',
    'Засварын утас': 'Phone of the workshop',
    'Солисон сэлбэг': 'Part replaced',
    'Засвар бүртгэх': 'Record the repair',
    Хаасан: 'Closed',
  },
}
