/*
 * Keeps invoices for delivered orders and records payments against them. What is stored is the
 * amount and the running sum paid; the balance and the payment state are worked out from these two
 * in SQL. The payment form takes a sum that is not a column of the table: check holds it to the
 * balance, and complete adds it to paid. The seed leans on the orders area for its orders and
 * their totals.
 */
import type { Area, Row } from '../definitions.ts'
import { maker } from './made.ts'

/**
 * The branches are tried in order, so full payment must come before part payment: 500 paid of 1000
 * gives part, 1000 gives full, 0 gives none. An amount of 0 counts as full. The table must go by
 * the alias t, and the words are placed between single quotes, so they may not contain one.
 */
const byPayment = (full: string, part: string, none: string) =>
  `CASE WHEN t.paid >= t.amount THEN '${full}' WHEN t.paid > 0 THEN '${part}' ELSE '${none}' END`

export const invoices: Area = {
  tables: {
    paymentstate: {
      columns: { name: 'text' },
      words: ['name'],
      choice: { columns: {}, sort: 'id asc' },
      // The stateid filter finds its row by comparing name with the words given to byPayment, so a
      // name changed here must change there too.
      seed: () => ['Төлөөгүй', 'Хэсэгчлэн', 'Төлсөн'].map((name) => ({ name })),
    },
    invoice: {
      columns: {
        invoicenumber: 'text',
        orderid: { ref: 'salesorder' },
        customerid: { ref: 'customer' },
        invoicedate: 'date',
        duedate: 'date',
        amount: 'money',
        paid: 'money',
      },
      display: 'invoicenumber',
      index: ['customerid'],
      seed: (rows) => {
        const { upTo } = maker(9)
        const delivered = rows('orderstatus').find(({ code }) => code === 'delivered')?.id
        // The rows are not used. The seed of orderline is what writes each order's total, which
        // starts at 0, so it has to have run before amounts are read.
        rows('orderline')
        return rows('salesorder')
          .filter(({ statusid }) => statusid === delivered)
          .slice(-600)
          .map((order, place): Row => {
            const amount = Number(order.total)
            // Of five equal draws three pay in full, one pays half, rounded, and one pays nothing:
            // an amount of 12345 gives 12345, 6173 or 0.
            return {
              invoicenumber: `НЭ-${String(place + 1).padStart(4, '0')}`,
              orderid: order.id,
              customerid: order.customerid,
              invoicedate: order.orderdate,
              duedate: order.duedate,
              amount,
              paid: [amount, amount, amount, Math.round(amount / 2), 0][upTo(5)],
            }
          })
      },
    },
  },
  lists: {
    invoices: {
      title: 'Нэхэмжлэх',
      table: 'invoice',
      theme: 'DV_theme112',
      sort: 'invoicenumber desc',
      form: 'invoice',
      buttons: [
        {
          label: 'Төлбөр бүртгэх',
          form: 'payment.update',
          icon: 'fa-money-bill',
          style: 'green',
          give: { id: 'id' },
          when: 'balance > 0#Нэхэмжлэх бүрэн төлөгдсөн',
        },
      ],
      columns: {
        invoicenumber: {
          label: 'Дугаар, харилцагч',
          at: 1,
          filter: 'always',
          search: "t.invoicenumber || ' ' || (SELECT c.name FROM customer c WHERE c.id = t.customerid)",
        },
        customername: { label: 'Харилцагч', at: 2, of: 'customerid.name' },
        duedate: { label: 'Төлөх огноо', at: 3 },
        state: { label: 'Төлбөр', at: 4, sql: `say(${byPayment('Төлсөн', 'Хэсэгчлэн', 'Төлөөгүй')})` },
        color: { sql: byPayment('#2E9C6A', '#E08A1E', '#C2474B') },
        balance: {
          label: 'Үлдэгдэл',
          at: 5,
          type: 'bigdecimal',
          sql: 't.amount - t.paid',
          total: 'sum',
          more: { texttype: 'currency' },
        },
        customerid: { filter: 'silent' },
        stateid: {
          label: 'Төлбөр',
          filter: 'always',
          choose: 'label',
          choices: 'paymentstate',
          sql: `(SELECT id FROM paymentstate WHERE name = ${byPayment('Төлсөн', 'Хэсэгчлэн', 'Төлөөгүй')})`,
        },
      },
    },
  },
  forms: {
    invoice: {
      title: 'Нэхэмжлэх',
      table: 'invoice',
      modes: ['view'],
      viewtheme: 'BP_theme24',
      fields: {
        invoicenumber: { label: 'Дугаар' },
        orderid: { label: 'Захиалга' },
        customerid: { label: 'Харилцагч' },
        invoicedate: { label: 'Огноо' },
        duedate: { label: 'Төлөх огноо' },
        amount: { label: 'Дүн' },
        paid: { label: 'Төлсөн' },
      },
    },
    payment: {
      title: 'Төлбөр бүртгэх',
      table: 'invoice',
      modes: ['update'],
      button: 'Төлбөр бүртгэх',
      message: 'Төлбөр бүртгэгдлээ',
      // The receipt that can be printed.
      more: { templatemetadataid: '9001' },
      fields: {
        customername: { label: 'Харилцагч', of: 'customerid.name', type: 'label' },
        balance: { label: 'Үлдэгдэл', sql: 't.amount - t.paid', type: 'label', more: { texttype: 'currency' } },
        payment: { label: 'Төлж буй дүн', type: 'bigdecimal', required: true, more: { texttype: 'currency' } },
      },
      // Most pay all of it.
      load: '[payment] = [balance];',
      // Testing for "not above 0" also refuses a missing payment. With an amount of 100000 and
      // 40000 paid, 60000 passes and 60001 is refused.
      check: ({ payment }, { before }) => {
        if (!(payment > 0)) return 'Төлж буй дүн 0-ээс их байна'
        return payment > Number(before?.amount) - Number(before?.paid) ? 'Төлбөр үлдэгдлээс их байна' : undefined
      },
      // payment is added as it arrives, so it must already be a number; 40000 paid and 60000 more
      // store 100000.
      complete: (record, { before }) => {
        record.paid = Number(before?.paid) + record.payment
      },
    },
  },
}
