/*
 * Declares machines, their spare parts, inspections, repairs and handovers, from tables up to menu
 * entries. An indicator joins a list to a form by name, and other parts open one of its methods
 * with a dotted name such as equipmentchecks.insert. Machines are the parent of spare parts and
 * inspections, and an inspection is the parent of its checked items; the links are the columns
 * equipmentid and checkid. The seeds follow the same direction, so warehouses, employees, machines
 * and results need rows before the tables that point to them. Repairs and handovers are reached
 * from an inspection's steps or from the repair flow.
 */
import type { Area, FormField, Row } from '../definitions.ts'
import { daysFilter } from './days.ts'
import { day, maker } from './made.ts'

/** Machines, their kind and the picture that shows it. */
const machines: [string, string, string][] = [
  ['Сэрээт ачигч №1', 'Ачигч', 'tool'],
  ['Сэрээт ачигч №2', 'Ачигч', 'tool'],
  ['Сэрээт ачигч №3', 'Ачигч', 'tool'],
  ['Хөргөх тасалгаа А', 'Хөргөгч', 'box'],
  ['Хөргөх тасалгаа Б', 'Хөргөгч', 'box'],
  ['Хөлдөөгч тасалгаа', 'Хөргөгч', 'box'],
  ['Цахилгаан үүсгүүр 60 кВт', 'Эрчим хүч', 'lamp'],
  ['Цахилгаан үүсгүүр 20 кВт', 'Эрчим хүч', 'lamp'],
  ['Даац хэмжигч жин', 'Хэмжих хэрэгсэл', 'screen'],
  ['Ширээний жин', 'Хэмжих хэрэгсэл', 'screen'],
  ['Туузан дамжуулагч', 'Дамжуулагч', 'tool'],
  ['Савлагааны машин', 'Савлагаа', 'box'],
]

/**
 * The seed takes these from the front: every machine has the first part, and only every third
 * machine has all of them.
 */
const spareParts = ['Шүүлтүүр', 'Туузан ремень', 'Гал хамгаалагч']

/**
 * Drawn separately from the result, so the remark on a seeded inspection tells nothing about the
 * result beside it.
 */
const findings = [
  'Тосны түвшин бага',
  'Дугуйны элэгдэл хэвийн',
  'Чимээ ихэссэн',
  'Дохиолол ажиллахгүй байна',
  'Цэвэрлэгээ хийсэн',
  'Тэмдэглэл байхгүй',
]

/**
 * Spread into each field of a spare part. It brings a whole more object, so a field that sets its
 * own more before the spread would lose it; merge the two if a field needs further settings.
 */
const inBasket = { more: { ishidelist: '0' } }
/**
 * Used twice: for the rows of parts inside the equipment form, and as the fields of the separate
 * sparepart form. A field added here appears in both and needs a column in the sparepart table.
 */
const sparePart: Record<string, FormField> = {
  name: { label: 'Сэлбэг', required: true, ...inBasket },
  quantity: { label: 'Тоо', required: true, default: '1', ...inBasket },
  shelf: { label: 'Тавиур', ...inBasket },
}

/** Regular looks at machines. The company keeps them as an indicator: a data set with its own methods and relations. */
export const equipment: Area = {
  tables: {
    equipment: {
      words: ['kind'],
      columns: { name: 'text', kind: 'text', picture: 'file', warehouseid: { ref: 'warehouse' } },
      choice: { columns: { kind: { label: 'Төрөл', at: 2 } }, sort: 'name asc' },
      // Warehouses are dealt out in turn: with three of them, the machine at place 3 goes to the
      // first again. Without any, the remainder is NaN and reading the id throws. The picture name
      // joins the picture word and the place, so the first machine gets tool-0.png. Moving a
      // machine in the array therefore changes which file it asks for, and that file has to exist.
      seed: (rows) =>
        machines.map(([name, kind, picture], place) => ({
          name,
          kind,
          picture: `pictures/goods/${picture}-${place}.png`,
          warehouseid: rows('warehouse')[place % rows('warehouse').length].id,
        })),
    },
    sparepart: {
      columns: { equipmentid: { ref: 'equipment' }, name: 'text', quantity: 'whole', shelf: 'text' },
      // Machines get one, two or three parts in turn, by place % 3. Quantities stay between 1 and
      // 4, and the shelf is one of four letters with the number of the part. At place 5 there are
      // three parts; the second (at 1) has quantity 1 + 6 % 4 = 3 and stands on shelf Б-2. The
      // remainder for the letter must match the length of that string.
      seed: (rows) =>
        rows('equipment').flatMap(({ id }, place) =>
          spareParts.slice(0, 1 + (place % 3)).map((name, at) => ({
            equipmentid: id,
            name,
            quantity: 1 + ((place + at) % 4),
            shelf: `${'АБВГ'[place % 4]}-${at + 1}`,
          })),
        ),
    },
    checkresult: {
      columns: { name: 'text', color: 'text' },
      words: ['name'],
      choice: { sort: 'id asc', columns: { color: {} } },
      // The inspections below take results by position: 0 is the good one, 1 and 2 are the others.
      // The choice sorts by id as well, so put a new result at the end and widen the draw that
      // picks them.
      seed: () => [
        { name: 'Хэвийн', color: '#1B7F4D' },
        { name: 'Анхаарах', color: '#B25E09' },
        { name: 'Ажиллахгүй', color: '#C62828' },
      ],
    },
    equipmentcheck: {
      columns: {
        equipmentid: { ref: 'equipment' },
        checkdate: 'date',
        employeeid: { ref: 'employee' },
        resultid: { ref: 'checkresult' },
        workhours: 'whole',
        photo: 'file',
        remark: 'text',
      },
      display: 'checkdate',
      index: ['checkdate', 'equipmentid'],
      // Makes enough inspections to fill many pages of a list, spread backwards from today. The
      // equipment, employee and checkresult tables must have their rows by now.
      seed: (rows) => {
        const { one, between, upTo } = maker(417)
        // Fetched once for the whole loop. It must not be empty: place % 0 is NaN, no machine
        // would be found, and reading its id would throw.
        const all = rows('equipment')
        // Six inspections fall on each day, because the date moves back one step for every six
        // places. Place 0 to 5 are today, 6 to 11 yesterday, and the last, 1999, is 333 days back.
        return Array.from({ length: 2000 }, (_, place): Row => {
          // The machines take turns. With the twelve above, a full round lasts two days, so each
          // machine is inspected every second day.
          const machine = all[place % all.length]
          // The id and the photo come from the same machine, so the picture in the list fits the
          // name beside it. A draw below 7 gives the good result; otherwise a second draw chooses
          // row 1 or 2. The hours range from 100 to 9000, which puts rows on both sides of the 500
          // that the repair step of the indicator compares with.
          return {
            equipmentid: machine.id,
            checkdate: day(-Math.floor(place / 6)),
            employeeid: one(rows('employee')).id,
            resultid: rows('checkresult')[upTo(10) < 7 ? 0 : between(1, 2)].id,
            workhours: between(100, 9000),
            photo: machine.picture,
            remark: one(findings),
          }
        })
      },
    },
    checkitem: {
      columns: { checkid: { ref: 'equipmentcheck' }, name: 'text', isgood: 'flag' },
      index: ['checkid'],
      // No seeded inspection has checked items. They are entered as rows of the inspection form,
      // which links them through checkid.
      seed: () => [],
    },
    repair: {
      columns: { employeeid: { ref: 'employee' }, repairdate: 'date', work: 'text', cost: 'money' },
      display: 'work',
      // Starts empty, although the steps and the flow open the form as repair.update. Update is
      // the only mode of that form, and orInsert beside it covers the record that does not exist
      // yet.
      seed: () => [],
    },
    handover: {
      columns: { employeeid: { ref: 'employee' }, handoverdate: 'date', isready: 'flag', note: 'text' },
      display: 'handoverdate',
      // Empty at the start for the same reason as repairs: a handover is written through its own
      // form, which also pairs update with orInsert.
      seed: () => [],
    },
  },
  lists: {
    equipmentcheckrows: {
      title: 'Тоног төхөөрөмжийн үзлэг',
      table: 'equipmentcheck',
      theme: 'DV_theme46',
      sort: 'checkdate desc',
      columns: {
        id: {},
        photo: { label: 'Зураг', at: 1 },
        equipmentname: { label: 'Төхөөрөмж', at: 2, of: 'equipmentid.name' },
        resultname: { label: 'Дүгнэлт', at: 3, of: 'resultid.name' },
        checkdate: { label: 'Огноо', at: 4 },
        equipmentid: { label: 'Төхөөрөмж', filter: 'always', width: 50 },
        resultid: { label: 'Дүгнэлт', filter: 'always', width: 50 },
      },
    },
    /** The same as a plain list, with a strip of results that ends in a choice of days. */
    equipmentjournal: {
      title: 'Үзлэгийн журнал',
      table: 'equipmentcheck',
      theme: 'DV_theme81',
      sort: 'checkdate desc',
      press: [],
      columns: {
        equipmentname: { label: 'Төхөөрөмж', at: 1, of: 'equipmentid.name' },
        checkdate: { label: 'Огноо', at: 2 },
        resultid: { label: 'Дүгнэлт', filter: 'always', choose: 'button' },
        ...daysFilter('checkdate'),
      },
    },
    equipmentrows: {
      title: 'Тоног төхөөрөмж',
      table: 'equipment',
      theme: 'DV_theme46',
      sort: 'name asc',
      columns: {
        id: {},
        picture: { label: 'Зураг', at: 1 },
        name: { label: 'Нэр', at: 2, filter: 'always' },
        kind: { label: 'Төрөл', at: 3 },
      },
    },
    sparepartrows: {
      title: 'Сэлбэг',
      table: 'sparepart',
      sort: 'name asc',
      columns: {
        id: {},
        name: { label: 'Сэлбэг', filter: 'always' },
        quantity: { label: 'Тоо' },
        shelf: { label: 'Тавиур' },
        equipmentid: { filter: 'silent' },
      },
    },
  },
  forms: {
    equipmentcheck: {
      title: 'Тоног төхөөрөмжийн үзлэг',
      titles: { insert: 'Шинэ үзлэг' },
      table: 'equipmentcheck',
      remarks: true,
      fields: {
        equipmentid: { label: 'Төхөөрөмж', required: true },
        checkdate: { label: 'Огноо', required: true, default: 'sysdate' },
        resultid: { label: 'Дүгнэлт', required: true },
        workhours: { label: 'Мото цаг' },
        photo: { label: 'Зураг', render: 'editImage', more: { fileextension: 'jpeg' } },
        remark: { label: 'Тэмдэглэл', type: 'description' },
        items: {
          label: 'Шалгасан зүйлс',
          rows: 'checkitem',
          link: 'checkid',
          theme: 'DV_theme81',
          fields: {
            name: { label: 'Юу', at: 1 },
            isgood: { label: 'Хэвийн', at: 2, default: '1' },
          },
        },
        employeeid: { label: 'Шалгасан', default: 'sessionemployeeid', choose: 'popup' },
      },
    },
    equipment: {
      title: 'Тоног төхөөрөмж',
      table: 'equipment',
      modes: ['insert', 'update', 'delete'],
      fields: {
        name: { label: 'Нэр', required: true },
        kind: { label: 'Төрөл' },
        warehouseid: { label: 'Агуулах' },
        picture: { label: 'Зураг', render: 'editImage', more: { fileextension: 'jpeg' } },
        parts: { rows: 'sparepart', link: 'equipmentid', fields: sparePart },
      },
    },
    machine: {
      title: 'Тоног төхөөрөмж',
      table: 'equipment',
      modes: ['view'],
      fields: {
        name: { label: 'Нэр' },
        kind: { label: 'Төрөл' },
        warehouseid: { label: 'Агуулах' },
        picture: { label: 'Зураг', render: 'editImage' },
      },
    },
    sparepart: {
      title: 'Сэлбэг',
      table: 'sparepart',
      modes: ['insert', 'update'],
      fields: sparePart,
    },
    repair: {
      title: 'Засвар',
      table: 'repair',
      modes: ['update'],
      orInsert: true,
      message: 'Засвар бүртгэгдлээ',
      fields: {
        employeeid: { label: 'Засварчин', required: true, default: 'sessionemployeeid' },
        repairdate: { label: 'Огноо', required: true, default: 'sysdate' },
        work: { label: 'Хийсэн ажил', type: 'description', required: true },
        cost: { label: 'Зардал' },
      },
    },
    handover: {
      title: 'Хүлээлгэн өгөх',
      table: 'handover',
      modes: ['update'],
      orInsert: true,
      // Companies describe such a form as one for new records, and open what it has made with the same.
      more: { actiontype: 'insert' },
      message: 'Хүлээлгэн өгөв',
      fields: {
        employeeid: { label: 'Хүлээн авсан', required: true, choose: 'popup' },
        handoverdate: { label: 'Огноо', required: true, default: 'sysdate' },
        isready: { label: 'Ашиглахад бэлэн', default: '1' },
        note: { label: 'Тэмдэглэл', type: 'description' },
      },
    },
  },
  indicators: {
    equipmentchecks: {
      title: 'Төхөөрөмжийн үзлэг',
      list: 'equipmentcheckrows',
      form: 'equipmentcheck',
      steps: [
        { name: 'Засвар хийх', tab: 'Засвар', open: 'repair.update', when: 'workhours > 500' },
        { name: 'Хүлээлгэн өгөх', tab: 'Засвар', open: 'handover.update' },
      ],
    },
    machines: {
      title: 'Тоног төхөөрөмж',
      list: 'equipmentrows',
      form: 'equipment',
      details: { path: 'parts', open: 'spareparts.insert' },
      related: [{ title: 'Сүүлийн үзлэг', open: 'equipmentchecks', by: 'equipmentid' }],
    },
    spareparts: { title: 'Сэлбэг', list: 'sparepartrows', form: 'sparepart' },
    repairflow: {
      title: 'Засварын дараалал',
      list: 'equipmentrows',
      form: 'machine',
      flow: [
        { name: 'Үзлэг хийх', icon: 'fa-search', open: 'equipmentchecks.insert' },
        { name: 'Засвар хийх', icon: 'fa-wrench', open: 'repair.update' },
        { name: 'Хүлээлгэн өгөх', icon: 'fa-handshake-o', open: 'handover.update' },
      ],
    },
    maintenance: {
      title: 'Засвар үйлчилгээ',
      entries: [
        {
          name: 'Үзлэгүүд',
          open: 'equipmentchecks',
          group: 'Бүртгэл',
          icon: 'pictures/goods/paper-1.png',
          sign: 'fa-clipboard',
        },
        {
          name: 'Тоног төхөөрөмж',
          open: 'machines',
          group: 'Бүртгэл',
          icon: 'pictures/goods/tool-2.png',
          sign: 'fa-wrench',
        },
        {
          name: 'Үзлэг хийх',
          open: 'equipmentchecks.insert',
          group: 'Үйлдэл',
          icon: 'pictures/goods/box-3.png',
          sign: 'fa-plus-circle',
        },
      ],
    },
  },
  pages: {
    workshop: {
      title: 'Засварын хэсэг',
      sections: [
        { module: 'maintenance', title: 'Засвар үйлчилгээ', theme: 'menutheme2' },
        {
          open: 'equipmentchecks',
          title: 'Сүүлийн үзлэг',
          limit: 5,
          reload: true,
          more: { label: 'Бүгд', open: 'equipmentchecks' },
        },
      ],
    },
  },
  menu: [
    { under: 'Бараа, агуулах', name: 'Засварын хэсэг', icon: 'fa-industry', open: 'workshop' },
    { under: 'Бараа, агуулах', name: 'Төхөөрөмжийн үзлэг', icon: 'fa-wrench', open: 'equipmentchecks' },
    { under: 'Бараа, агуулах', name: 'Үзлэгийн журнал', icon: 'fa-calendar-check-o', open: 'equipmentjournal' },
    { under: 'Бараа, агуулах', name: 'Засвар үйлчилгээ', icon: 'fa-cogs', open: 'maintenance' },
    { under: 'Бараа, агуулах', name: 'Засварын дараалал', icon: 'fa-list-ol', open: 'repairflow' },
  ],
  english: {
    'Тоног төхөөрөмжийн үзлэг': 'Equipment inspection',
    'Төхөөрөмжийн үзлэг': 'Equipment inspections',
    'Тоног төхөөрөмж': 'Equipment',
    'Шинэ үзлэг': 'New inspection',
    'Үзлэг хийх': 'Inspect equipment',
    Үзлэгүүд: 'Inspections',
    'Үзлэгийн журнал': 'Inspection log',
    'Засварын хэсэг': 'Workshop',
    'Засварын дараалал': 'Steps of a repair',
    'Сүүлийн үзлэг': 'Latest inspections',
    Төхөөрөмж: 'Equipment',
    Сэлбэг: 'Spare part',
    Тавиур: 'Shelf',
    Дүгнэлт: 'Result',
    'Мото цаг': 'Hours of work',
    Шалгасан: 'Inspected by',
    Бүртгэл: 'Records',
    Үйлдэл: 'Actions',
    Хэвийн: 'Good',
    Анхаарах: 'Needs care',
    Ажиллахгүй: 'Broken',
    Ачигч: 'Forklift',
    Хөргөгч: 'Cold store',
    'Эрчим хүч': 'Power',
    'Хэмжих хэрэгсэл': 'Scales',
    Дамжуулагч: 'Conveyor',
    Савлагаа: 'Packing',
    'Шалгасан зүйлс': 'Checked items',
    Юу: 'What',
    'Засвар хийх': 'Repair',
    Засвар: 'Repair',
    'Хүлээлгэн өгөх': 'Hand over',
    'Засвар бүртгэгдлээ': 'The repair was recorded',
    Засварчин: 'Repaired by',
    'Хийсэн ажил': 'Work done',
    Зардал: 'Cost',
    'Хүлээлгэн өгөв': 'Handed over',
    'Хүлээн авсан': 'Received by',
    'Ашиглахад бэлэн': 'Ready for use',
  },
}
