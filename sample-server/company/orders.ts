/*
 * Takes an order from its form through the steps of delivery to the sales figures. Two forms, one
 * filled from a basket and one typed line by line, write the same salesorder and orderline rows
 * and share completeOrder, which recomputes amounts and the total. The workflow names the steps an
 * order may take, and once it is out for delivery the order form's check refuses changes. Seeding
 * goes in two passes: orders come first with a total of 0, then their lines, which write the
 * totals back. The report and the monthly targets count just the orders that isSold accepts.
 */
import type { Area, Form, Row } from '../definitions.ts'
import { day, maker } from './made.ts'
import { pieces, priced, totalField, wrongTotal } from './priced.ts'
import { productCard } from './products.ts'
import { isSold } from './sold.ts'

/**
 * Ten thousand orders over 700 days come to about 14 a day, numbered ЗХ-00001 to ЗХ-10000.
 */
const orderCount = 10_000
const days = 700

/** Orders in the sequence of their dates, with what their lines need. */
const orderSeed = (rows: (table: string) => Row[]) => {
  // One generator serves all the draws below in turn, so adding, dropping or moving a draw changes
  // the records that follow it.
  const { upTo, one, between } = maker(2024)
  const statuses = new Map(rows('orderstatus').map(({ code, id }) => [code, id]))
  // Leaves out the first employee and takes the next six, at indexes 1 to 6.
  const sellers = rows('employee').slice(1, 7)
  // Older orders are further along: 0 to 1 days gives new or confirmed, 2 to 3 confirmed or
  // delivering, 4 to 6 delivering or delivered, and above that delivered. Before age counts, one
  // draw in 18 is cancelled.
  const stateOf = (age: number) => {
    if (upTo(18) === 0) return 'cancelled'
    if (age > 6) return 'delivered'
    return age > 3
      ? one(['delivering', 'delivered'])
      : age > 1
        ? one(['confirmed', 'delivering'])
        : one(['new', 'confirmed'])
  }
  return Array.from({ length: orderCount }, (_, place): Row => {
    // Age falls as place grows, so numbers and dates rise together: place 0 is 699 days old, place
    // 4999 is 350 and the last is 0.
    const age = Math.floor((1 - (place + 1) / orderCount) * days)
    // The due day is the order day plus 2 to 14: at age 30 a draw of 5 puts it 25 days ago. total
    // waits for the orderline seed. About one order in nine gets a note, as upTo(9) must be 0 for
    // that.
    return {
      ordernumber: `ЗХ-${String(place + 1).padStart(5, '0')}`,
      customerid: one(rows('customer')).id,
      employeeid: one(sellers).id,
      orderdate: day(-age),
      duedate: day(between(2, 14) - age),
      statusid: statuses.get(stateOf(age)) ?? null,
      paytypeid: one(rows('paytype')).id,
      total: 0,
      note: upTo(9) ? null : one(['Өглөө 10 цагаас өмнө хүргэх', 'Ачихаас өмнө залгах', 'Хойд хаалгаар буулгана']),
    }
  })
}

/**
 * Written for queries where t is the employee. coalesce turns a month without sales into 0 instead
 * of NULL. targets divides this sum by 90000000: 45 million shows 50 percent, and 120 million
 * stops at 100. The target label writes the same 90 million as text, so both change together.
 */
const soldThisMonth = `(SELECT coalesce(sum(o.total), 0) FROM salesorder o
    WHERE o.employeeid = t.id AND ${isSold('o')} AND o.orderdate >= date('now', 'start of month'))`

/**
 * Serves both forms, and runs for updates as well as inserts up to the mode test. Amounts sent by
 * the form are overwritten: 3 at 15000 and 2 at 4000 give 45000 and 8000, with a total of 53000.
 * The amounts must be set first because the total adds them up.
 */
const completeOrder: Form['complete'] = (order, { mode, find, now, employeeid }) => {
  for (const line of order.lines) line.amount = Number(line.quantity) * Number(line.price)
  order.total = order.lines.reduce((sum: number, line: Row) => sum + Number(line.amount), 0)
  // Numbers are given out here, so one sent by the form is dropped, also on update.
  delete order.ordernumber
  if (mode !== 'insert') return
  // max compares text, which agrees with number order because the digits are padded to five, up to
  // ЗХ-99999. slice(3) cuts off the prefix: ЗХ-10000 gives 10000, and the next order is ЗХ-10001.
  const [last] = find('SELECT max(ordernumber) AS n FROM salesorder')
  order.ordernumber = `ЗХ-${String(Number(String(last.n).slice(3)) + 1).padStart(5, '0')}`
  // The basket form asks for neither date nor seller, so they are filled here; values already
  // given by the order form stay.
  order.orderdate ??= now.slice(0, 10)
  order.employeeid ??= employeeid
}

/** What people remember of a customer. */
const customerWords = "(SELECT c.name || ' ' || coalesce(c.phone, '') FROM customer c WHERE c.id = t.customerid)"

/**
 * An order can be cancelled while new or confirmed, and delivery can step back to confirmed;
 * delivered and cancelled lead nowhere. The changes rule of the orders list and the check of the
 * order form both allow edits in new and confirmed, so a change to one belongs in the other. In
 * the order form, the keys after ...priced replace those of the same name from it, which is why
 * load repeats priced.load before adding its own line.
 */
export const orders: Area = {
  workflows: {
    order: {
      new: { name: 'Шинэ', color: '#377CD6', action: 'Шинэ болгох', next: ['confirmed', 'cancelled'] },
      confirmed: { name: 'Баталсан', color: '#7C5CC4', action: 'Батлах', next: ['delivering', 'cancelled'] },
      delivering: { name: 'Хүргэлтэд', color: '#E08A1E', action: 'Хүргэлтэд гаргах', next: ['delivered', 'confirmed'] },
      delivered: { name: 'Хүргэсэн', color: '#2E9C6A', action: 'Хүргэсэн гэж бүртгэх', describe: 'ask' },
      cancelled: { name: 'Цуцалсан', color: '#C2474B', action: 'Цуцлах', describe: 'must' },
    },
  },
  tables: {
    paytype: {
      columns: { name: 'text' },
      words: ['name'],
      choice: { columns: {}, sort: 'id asc' },
      seed: () => ['Бэлэн', 'Дансаар', 'Зээлээр'].map((name) => ({ name })),
    },
    salesorder: {
      columns: {
        ordernumber: 'text',
        customerid: { ref: 'customer' },
        employeeid: { ref: 'employee' },
        orderdate: 'date',
        duedate: 'date',
        statusid: { ref: 'orderstatus' },
        paytypeid: { ref: 'paytype' },
        total: 'money',
        note: 'text',
      },
      display: 'ordernumber',
      choice: {
        theme: 'DV_theme81',
        columns: {
          customername: { label: 'Харилцагч', at: 2, of: 'customerid.name' },
          total: { label: 'Дүн', at: 3 },
          customerid: { filter: 'silent' },
        },
        sort: 'name desc',
      },
      index: ['orderdate', 'customerid', 'statusid'],
      seed: orderSeed,
    },
    orderline: {
      columns: {
        orderid: { ref: 'salesorder' },
        productid: { ref: 'product' },
        quantity: 'whole',
        price: 'money',
        amount: 'money',
      },
      display: 'id',
      index: ['orderid', 'productid'],
      seed: (rows) => {
        // Has its own generator, so a draw added to orderSeed does not disturb the lines drawn
        // here.
        const { one, between } = maker(77)
        const products = rows('product')
        return rows('salesorder').flatMap((order): Row[] => {
          const lines = Array.from({ length: between(1, 4) }, (): Row => {
            const product = one(products)
            const price = Number(product.saleprice)
            // Costly goods sell in ones to threes, cheap ones in fives: at 250000 a draw of 2
            // gives 2 pieces, at 4000 a draw of 7 gives 35, worth 140000. Prices from 10000 to
            // 200000 take the draw of 1 to 12 as it is.
            const quantity = price > 200_000 ? between(1, 3) : between(1, 12) * (price < 10_000 ? 5 : 1)
            return { orderid: order.id, productid: product.id, quantity, price, amount: price * quantity }
          })
          // Writes into the order row itself, so whoever reads total needs these lines seeded
          // first, as the invoice seed does.
          order.total = lines.reduce((sum, { amount }) => sum + Number(amount), 0)
          return lines
        })
      },
    },
    orderpayment: {
      columns: { orderid: { ref: 'salesorder' }, paydate: 'date', note: 'text', amount: 'money' },
      display: 'paydate',
      index: ['orderid'],
      // Starts empty; the payments group of the order form adds rows. completeOrder does not look
      // at them, so they leave the total alone.
      seed: () => [],
    },
  },
  lists: {
    /** How far each seller has come this month. */
    targets: {
      title: 'Борлуулалтын гүйцэтгэл',
      table: 'employee',
      theme: 'DV_theme120',
      where: 't.id IN (SELECT employeeid FROM salesorder)',
      sort: 'sold desc',
      columns: {
        fullname: { label: 'Менежер', at: 1 },
        percent: {
          label: 'Гүйцэтгэл',
          at: 2,
          type: 'chart',
          sql: `min(100, round(100.0 * ${soldThisMonth} / 90000000))`,
          more: { labelShow: '0' },
        },
        sold: {
          label: 'Энэ сарын борлуулалт',
          at: 3,
          type: 'bigdecimal',
          sql: soldThisMonth,
          total: 'sum',
          more: { texttype: 'currency' },
        },
        target: { label: 'Зорилт', at: 4, sql: "say('Зорилт: 90 сая ₮')" },
      },
    },
    orders: {
      title: 'Захиалга',
      table: 'salesorder',
      theme: 'DV_theme112',
      sort: 'ordernumber desc',
      form: 'order',
      changes: "wfmstatuscode == 'new' || wfmstatuscode == 'confirmed'#Хүргэлтэд гарсан захиалгыг засах боломжгүй",
      workflow: 'order',
      columns: {
        ordernumber: {
          label: 'Дугаар, харилцагч, утас',
          at: 1,
          filter: 'always',
          search: `t.ordernumber || ' ' || ${customerWords}`,
        },
        customername: { label: 'Харилцагч', at: 2, of: 'customerid.name' },
        orderdate: { label: 'Огноо', at: 3 },
        wfmstatusname: { label: 'Төлөв', at: 4 },
        total: { label: 'Нийт дүн', at: 5, total: 'sum' },
        statusid: { label: 'Төлөв', filter: 'always', choose: 'label' },
        customerid: { filter: 'silent' },
        employeeid: { filter: 'silent' },
      },
    },
    /** New orders about which somebody calls: a press opens the customer, whose number may have to be put right. */
    ordercalls: {
      title: 'Лавлах захиалга',
      table: 'salesorder',
      theme: 'DV_theme81',
      sort: 'orderdate desc',
      where: "t.statusid = (SELECT id FROM orderstatus WHERE code = 'new')",
      columns: {
        customername: { label: 'Харилцагч', at: 1, of: 'customerid.name' },
        phone: { label: 'Утас', at: 2, of: 'customerid.phone' },
        total: { label: 'Нийт дүн', at: 3 },
        customerid: { filter: 'silent' },
      },
      press: [{ open: 'customer.update', give: { id: 'customerid' } }],
    },
    orderreport: {
      title: 'Борлуулалтын тайлан',
      table: 'salesorder',
      theme: 'DV_theme81',
      sort: 'orderdate desc',
      where: isSold('t'),
      columns: {
        customername: { label: 'Харилцагч', at: 1, of: 'customerid.name' },
        orderdate: { label: 'Огноо', at: 2 },
        total: { label: 'Нийт дүн', at: 3, total: 'sum' },
        customerid: { label: 'Харилцагч', filter: 'advanced', choose: 'popup', width: 50 },
        employeeid: { label: 'Менежер', filter: 'advanced', width: 50, more: { choosetype: 'multi' } },
        startdate: {
          label: 'Эхлэх огноо',
          type: 'date',
          of: 'orderdate',
          filter: 'advanced',
          condition: 't.orderdate >= ?',
          width: 50,
        },
        enddate: {
          label: 'Дуусах огноо',
          type: 'date',
          of: 'orderdate',
          filter: 'advanced',
          condition: 't.orderdate <= ?',
          width: 50,
        },
      },
      press: [{ open: 'order.view' }],
    },
    orderlines: {
      title: 'Захиалгын бараа',
      table: 'orderline',
      theme: 'DV_theme46',
      columns: {
        picture: { label: 'Зураг', at: 1, of: 'productid.picture' },
        productname: { label: 'Бараа', at: 2, of: 'productid.name' },
        quantity: { label: 'Тоо', at: 3 },
        amount: { label: 'Дүн', at: 4, total: 'sum' },
        orderid: { filter: 'silent' },
      },
    },
  },
  forms: {
    basketorder: {
      title: 'Сагснаас захиалах',
      table: 'salesorder',
      modes: ['insert'],
      button: 'Захиалах',
      message: 'Захиалга бүртгэгдлээ',
      fields: {
        customerid: { label: 'Харилцагч', required: true, choose: 'popup' },
        lines: {
          label: 'Сагс',
          rows: 'orderline',
          link: 'orderid',
          required: true,
          more: { isshowadd: '0', isshowmultiple: '0', widgetconfig: productCard },
          fields: {
            productid: {},
            picture: { label: 'Зураг', at: 1, of: 'productid.picture', type: 'label' },
            productname: { label: 'Бараа', at: 2, of: 'productid.name', type: 'label' },
            price: { label: 'Нэгж үнэ', at: 4, type: 'label' },
            quantity: { ...pieces, at: 5, more: { usebasket: '1' } },
          },
        },
        total: { label: 'Нийт дүн', type: 'label' },
      },
      functions: `function countRow() {
  [lines.amount] = [lines.quantity] * [lines.price];
}`,
      load: `getbasketdata('lines');
repeatFunction('lines', 'countRow');
[total] = sum([lines.amount]);`,
      change: `[lines.quantity].change() {
  countRow();
  [total] = sum([lines.amount]);
}`,
      check: wrongTotal,
      complete: completeOrder,
    },
    order: {
      remarks: true,
      title: 'Захиалга',
      titles: { insert: 'Шинэ захиалга', view: 'Захиалгын мэдээлэл' },
      table: 'salesorder',
      viewtheme: 'BP_theme38',
      button: 'Хадгалах',
      message: 'Захиалга хадгалагдлаа',
      fields: {
        ordernumber: { label: 'Дугаар', type: 'label', in: ['update', 'view'] },
        customerid: { label: 'Харилцагч', required: true, choose: 'popup' },
        orderdate: { label: 'Огноо', required: true, default: 'sysdate', width: 50 },
        duedate: { label: 'Хүргэх огноо', width: 50 },
        employeeid: { label: 'Менежер', default: 'sessionemployeeid' },
        paytypeid: {
          label: 'Төлбөрийн хэлбэр',
          choose: 'label',
          more: { lookupStyle: { labelnameshow: '1' } },
        },
        note: { label: 'Тэмдэглэл', type: 'description' },
        lines: {
          label: 'Бараа',
          rows: 'orderline',
          link: 'orderid',
          required: true,
          theme: 'DV_theme81',
          tab: 'Бараа',
          fields: {
            productid: { label: 'Бараа', at: 1, required: true, choose: 'popup', copy: { price: 'saleprice' } },
            quantity: { ...pieces, default: '1', width: 40 },
            price: { label: 'Нэгж үнэ', required: true, width: 60 },
            amount: { label: 'Дүн', type: 'label', render: 'labelValue', at: 3 },
          },
        },
        payments: {
          label: 'Төлбөр',
          rows: 'orderpayment',
          link: 'orderid',
          theme: 'DV_theme81',
          tab: 'Төлбөр',
          fields: {
            // Not required: forms refuse a group without rows when one of its fields is.
            paydate: { label: 'Огноо', at: 1 },
            note: { label: 'Тайлбар', at: 2 },
            amount: { label: 'Дүн', at: 3 },
          },
        },
        // Below the rows that it sums up.
        total: totalField,
      },
      ...priced,
      // Runs also when a row is opened: new ones have no defaults of their own.
      options: "{runLoadExpression: '1'}",
      load: `${priced.load}
if ([payments.paydate] == '') { [payments.paydate] = getSessionInfo('sysdate'); }`,
      change: `[lines.productid].change() {
  [lines.price] = getLookupFieldValue('lines.productid', 'saleprice');
  if (![lines.quantity]) { [lines.quantity] = '1'; }
  [lines.amount] = [lines.quantity] * [lines.price];
  countTotal();
}
[lines.quantity].change() {
  [lines.amount] = [lines.quantity] * [lines.price];
  countTotal();
}
[lines.price].change() {
  [lines.amount] = [lines.quantity] * [lines.price];
  countTotal();
}`,
      check: (order, { before, find }) => {
        const { duedate, orderdate, lines } = order
        // Dates in year, month, day form compare correctly as text. A missing due day passes, and
        // so does one equal to the order day.
        if (duedate && duedate < orderdate) return 'Хүргэх огноо захиалгын огнооноос өмнө байна'
        if (lines.some((line: Row) => Number(line.quantity) <= 0)) return 'Барааны тоо 0-ээс их байна'
        // The status is read through the stored row, not from what the form sends. A new order has
        // no before, so it has no status here and goes on to wrongTotal.
        const [status] = before ? find('SELECT code FROM orderstatus WHERE id = ?', before.statusid) : []
        return status && !['new', 'confirmed'].includes(String(status.code))
          ? 'Хүргэлтэд гарсан захиалгыг засах боломжгүй'
          : wrongTotal(order)
      },
      complete: completeOrder,
    },
  },
}
