import type { Area, Row } from '../definitions.ts'
import { day, maker } from './made.ts'
import { pieces, priced, totalField, wrongTotal } from './priced.ts'

const reasons: Record<string, string[]> = {
  Амралт: ['Ээлжийн амралт', 'Гэр бүлээрээ аялах'],
  Чөлөө: ['Гэр бүлийн шалтгаан', 'Хүүхдийн цэцэрлэгийн баяр', 'Бичиг баримт бүрдүүлэх'],
  Өвчтэй: ['Эмчийн үзлэг', 'Ханиад хүрсэн'],
  Томилолт: ['Дархан салбарт ажиллах', 'Нийлүүлэгчтэй уулзах'],
  Зайнаас: ['Гэрээсээ ажиллах'],
}
const purposes: [string, string][] = [
  ['Оффисын бичиг хэрэг', 'Бичгийн цаас А4 500 хуудас'],
  ['Шинэ ажилтны компьютер', 'Зөөврийн компьютер 14 инч'],
  ['Агуулахын гэрэлтүүлэг солих', 'LED прожектор 50 Вт'],
  ['Засварын багийн багаж', 'Цэнэглэдэг халив 18 В'],
  ['Хурлын өрөөний дэлгэц', 'Дэлгэц 27 инч QHD'],
]

const kindAndDays =
  "(SELECT say(name) FROM leavekind WHERE id = t.kindid) || ', ' || CASE t.days WHEN 1 THEN say('1 хоног') ELSE t.days || say(' хоног') END"

/** Every third request waits for the sample user `bold`, the others for the director and the head of sales. */
const approver = (rows: Row[], place: number) => rows[place % 3 === 0 ? 3 : place % 2].id

export const requests: Area = {
  workflows: {
    leave: {
      sent: { name: 'Илгээсэн', color: '#377CD6', action: 'Илгээх', next: ['approved', 'returned', 'rejected'] },
      approved: { name: 'Зөвшөөрсөн', color: '#2E9C6A', action: 'Зөвшөөрөх', by: 'approverid' },
      returned: {
        name: 'Буцаасан',
        color: '#E08A1E',
        action: 'Буцаах',
        describe: 'must',
        by: 'approverid',
        next: ['sent'],
      },
      rejected: { name: 'Татгалзсан', color: '#C2474B', action: 'Татгалзах', describe: 'must', by: 'approverid' },
    },
    purchase: {
      sent: { name: 'Илгээсэн', color: '#377CD6', action: 'Илгээх', next: ['approved', 'rejected'] },
      approved: {
        name: 'Баталсан',
        color: '#2E9C6A',
        action: 'Батлах',
        by: 'approverid',
        form: 'purchaseapproval.update',
        next: ['ordered'],
      },
      rejected: { name: 'Татгалзсан', color: '#C2474B', action: 'Татгалзах', describe: 'must', by: 'approverid' },
      ordered: { name: 'Захиалсан', color: '#7C5CC4', action: 'Захиалсан гэж бүртгэх', describe: 'ask' },
    },
  },
  tables: {
    leavekind: {
      columns: { name: 'text' },
      words: ['name'],
      seed: () => Object.keys(reasons).map((name) => ({ name })),
    },
    leave: {
      columns: {
        employeeid: { ref: 'employee' },
        kindid: { ref: 'leavekind' },
        startdate: 'date',
        enddate: 'date',
        days: 'whole',
        reason: 'text',
        substituteid: { ref: 'employee' },
        approverid: { ref: 'employee' },
        statusid: { ref: 'leavestatus' },
        createddate: 'date',
      },
      display: 'reason',
      seed: (rows) => {
        const { one, between } = maker(404)
        const people = rows('employee')
        return Array.from({ length: 64 }, (_, place): Row => {
          const start = place < 8 ? between(1, 20) : -between(0, 260)
          const length = between(1, 5)
          const person = one(people.slice(2))
          const kind = one(rows('leavekind'))
          return {
            employeeid: person.id,
            kindid: kind.id,
            startdate: day(start),
            enddate: day(start + length - 1),
            days: length,
            reason: one(reasons[String(kind.name)]),
            substituteid: null,
            approverid: approver(people, place),
            statusid: rows('leavestatus')[place < 8 ? 0 : between(1, 3)].id,
            createddate: day(Math.min(0, start - between(2, 12))),
          }
        })
      },
    },
    purchase: {
      columns: {
        employeeid: { ref: 'employee' },
        purpose: 'text',
        neededdate: 'date',
        total: 'money',
        approverid: { ref: 'employee' },
        approvedamount: 'money',
        statusid: { ref: 'purchasestatus' },
        createddate: 'date',
      },
      display: 'purpose',
      seed: (rows) => {
        const { one, between } = maker(505)
        const people = rows('employee')
        return Array.from({ length: 25 }, (_, place): Row => {
          const [purpose] = purposes[place % purposes.length]
          return {
            employeeid: one(people.slice(6)).id,
            purpose,
            neededdate: day(between(3, 40) - place * 4),
            total: 0,
            approverid: approver(people, place),
            approvedamount: null,
            statusid: rows('purchasestatus')[place < 5 ? 0 : between(1, 3)].id,
            createddate: day(-place * 4),
          }
        })
      },
    },
    purchaseline: {
      columns: {
        purchaseid: { ref: 'purchase' },
        productid: { ref: 'product' },
        quantity: 'whole',
        price: 'money',
        amount: 'money',
      },
      display: 'id',
      index: ['purchaseid'],
      seed: (rows) => {
        const { between } = maker(606)
        return rows('purchase').map((request, place) => {
          const [, name] = purposes[place % purposes.length]
          const product = rows('product').find((one) => one.name === name)!
          const quantity = between(1, 6)
          request.total = Number(product.costprice) * quantity
          return {
            purchaseid: request.id,
            productid: product.id,
            quantity,
            price: product.costprice,
            amount: request.total,
          }
        })
      },
    },
    purchasedelivery: {
      columns: { lineid: { ref: 'purchaseline' }, deliverydate: 'date', quantity: 'whole' },
      display: 'deliverydate',
      index: ['lineid'],
      seed: (rows) =>
        rows('purchaseline').flatMap(({ id, quantity }, place): Row[] =>
          Number(quantity) < 2
            ? []
            : [1, 2].map((part) => ({
                lineid: id,
                deliverydate: day(7 * part - place * 4),
                quantity: part === 1 ? 1 : Number(quantity) - 1,
              })),
        ),
    },
  },
  lists: {
    leaves: {
      title: 'Чөлөөний хүсэлт',
      table: 'leave',
      theme: 'DV_theme89',
      sort: 'startdate desc',
      workflow: 'leave',
      press: [{ open: 'leave.view' }],
      // Everybody changes their own in the list of these.
      buttons: [
        { label: 'Нэмэх', form: 'leave.insert', icon: 'fa-plus' },
        { label: 'Дэлгэрэнгүй', form: 'leave.view', icon: 'fa-eye', give: { id: 'id' }, more: { ismain: '1' } },
      ],
      columns: {
        startdate: { label: 'Эхлэх огноо', at: 1 },
        wfmstatusname: { label: 'Төлөв', at: 2 },
        employeename: { label: 'Ажилтан', at: 3, of: 'employeeid.fullname' },
        reason: { label: 'Шалтгаан', at: 4 },
        kindname: { label: 'Төрөл', at: 5, sql: kindAndDays },
        approvername: { label: 'Хянах', at: 6, of: 'approverid.fullname' },
        name: { label: 'Ажилтны нэр', of: 'employeeid.fullname', filter: 'always' },
        statusid: { label: 'Төлөв', filter: 'always', choose: 'label' },
      },
    },
    ownleaves: {
      title: 'Миний чөлөө',
      table: 'leave',
      theme: 'DV_theme89',
      mine: 'employeeid',
      sort: 'startdate desc',
      form: 'leave',
      changes: "wfmstatuscode == 'sent' || wfmstatuscode == 'returned'#Шийдвэр гарсан хүсэлтийг өөрчлөхгүй",
      workflow: 'leave',
      columns: {
        startdate: { label: 'Эхлэх огноо', at: 1 },
        wfmstatusname: { label: 'Төлөв', at: 2 },
        kindname: { label: 'Төрөл', at: 3, sql: kindAndDays },
        reason: { label: 'Шалтгаан', at: 4 },
        approvername: { label: 'Хянах', at: 5, of: 'approverid.fullname' },
      },
    },
    toapprove: {
      title: 'Надаас хүлээж буй',
      table: 'leave',
      theme: 'DV_theme89',
      mine: 'approverid',
      where: "t.statusid = (SELECT id FROM leavestatus WHERE code = 'sent')",
      sort: 'startdate asc',
      workflow: 'leave',
      press: [{ open: 'leave.view' }],
      // The form that a list names its main one offers the next statuses.
      buttons: [
        { label: 'Дэлгэрэнгүй', form: 'leave.view', icon: 'fa-eye', give: { id: 'id' }, more: { ismain: '1' } },
      ],
      refresh: 60,
      columns: {
        startdate: { label: 'Эхлэх огноо', at: 1 },
        wfmstatusname: { label: 'Төлөв', at: 2 },
        employeename: { label: 'Ажилтан', at: 3, of: 'employeeid.fullname' },
        reason: { label: 'Шалтгаан', at: 4 },
        kindname: { label: 'Төрөл', at: 5, sql: kindAndDays },
      },
    },
    purchases: {
      title: 'Худалдан авалт',
      table: 'purchase',
      theme: 'DV_theme112',
      sort: 'createddate desc',
      form: 'purchase',
      workflow: 'purchase',
      columns: {
        createddate: { label: 'Огноо', at: 1 },
        purpose: { label: 'Зориулалт', at: 2, filter: 'always' },
        employeename: { label: 'Хүсэлт гаргасан', at: 3, of: 'employeeid.fullname' },
        wfmstatusname: { label: 'Төлөв', at: 4 },
        total: { label: 'Дүн', at: 5, total: 'sum' },
        statusid: { label: 'Төлөв', filter: 'always', choose: 'label' },
      },
    },
  },
  forms: {
    leave: {
      title: 'Чөлөөний хүсэлт',
      titles: { insert: 'Чөлөө хүсэх' },
      table: 'leave',
      viewtheme: 'BP_theme38',
      button: 'Илгээх',
      message: 'Хүсэлт илгээгдлээ',
      remarks: true,
      fields: {
        employeeid: { label: 'Ажилтан', required: true, default: 'sessionemployeeid' },
        kindid: { label: 'Төрөл', required: true },
        startdate: { label: 'Эхлэх огноо', required: true, width: 50 },
        enddate: { label: 'Дуусах огноо', required: true, width: 50 },
        days: { label: 'Хоног', type: 'label' },
        reason: { label: 'Шалтгаан', type: 'description', required: true },
        substituteid: { label: 'Орлох ажилтан', choose: 'popup' },
        approverid: { label: 'Хянах ажилтан', choose: 'popup', required: true },
      },
      functions: `function countDays() {
  [days] = [startdate] && [startdate] <= [enddate] ? dateDiff('day', [enddate], [startdate]) + 1 : '';
}`,
      change: `[startdate].change() {
  countDays();
}
[enddate].change() {
  countDays();
}`,
      check: ({ startdate, enddate, employeeid, approverid }) => {
        if (enddate < startdate) return 'Дуусах огноо эхлэх огнооноос өмнө байна'
        return employeeid === approverid ? 'Өөрийнхөө хүсэлтийг хянах боломжгүй' : undefined
      },
      notice: ({ approverid, reason }) => ({ to: approverid, text: `Чөлөөний хүсэлт, ${reason}` }),
      complete: (request, { mode, now }) => {
        const [from, to] = [request.startdate, request.enddate].map((date) => Date.parse(date))
        request.days = (to - from) / 86_400_000 + 1
        if (mode === 'insert') request.createddate = now.slice(0, 10)
      },
    },
    purchase: {
      title: 'Худалдан авалт',
      table: 'purchase',
      viewtheme: 'BP_theme38',
      button: 'Илгээх',
      message: 'Хүсэлт илгээгдлээ',
      remarks: true,
      fields: {
        employeeid: { label: 'Хүсэлт гаргасан', required: true, default: 'sessionemployeeid' },
        purpose: { label: 'Зориулалт', required: true },
        neededdate: { label: 'Хэрэгцээт огноо', required: true },
        approverid: { label: 'Батлах ажилтан', choose: 'popup', required: true },
        lines: {
          label: 'Бараа',
          rows: 'purchaseline',
          link: 'purchaseid',
          required: true,
          theme: 'DV_theme81',
          fields: {
            productid: { label: 'Бараа', at: 1, required: true, choose: 'popup', copy: { price: 'costprice' } },
            quantity: { ...pieces, default: '1' },
            price: { label: 'Төсөвт үнэ' },
            amount: { label: 'Дүн', type: 'label', render: 'labelValue', at: 3 },
            deliveries: {
              label: 'Хүргэлт',
              rows: 'purchasedelivery',
              link: 'lineid',
              theme: 'DV_theme81',
              fields: {
                deliverydate: { label: 'Хүргэх огноо', at: 1, required: true },
                quantity: pieces,
              },
            },
          },
        },
        total: totalField,
      },
      ...priced,
      change: `[lines.productid].change() {
  [lines.price] = getLookupFieldValue('lines.productid', 'costprice');
  countRow();
  countTotal();
}
[lines.quantity].change() {
  countRow();
  countTotal();
}
[lines.price].change() {
  countRow();
  countTotal();
}`,
      check: wrongTotal,
      notice: ({ approverid, purpose }) => ({ to: approverid, text: `Худалдан авалт, ${purpose}` }),
      complete: (request, { mode, now }) => {
        for (const row of request.lines) row.amount = Number(row.quantity) * Number(row.price)
        request.total = request.lines.reduce((sum: number, row: Row) => sum + Number(row.amount), 0)
        if (mode === 'insert') request.createddate = now.slice(0, 10)
      },
    },
    purchaseapproval: {
      title: 'Хүсэлт батлах',
      table: 'purchase',
      modes: ['update'],
      button: 'Батлах',
      fields: {
        purpose: { label: 'Зориулалт', of: 'purpose', type: 'label' },
        total: { label: 'Хүссэн дүн', of: 'total', type: 'label' },
        approvedamount: { label: 'Баталсан дүн', required: true },
        wfmlogdescription: { label: 'Тайлбар', type: 'description' },
      },
      load: '[approvedamount] = [total];',
      check: ({ approvedamount }, { before }) =>
        approvedamount > Number(before?.total) ? 'Баталсан дүн хүссэн дүнгээс их байна' : undefined,
    },
  },
}
