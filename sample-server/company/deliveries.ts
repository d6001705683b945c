import type { Area, Mode, Row } from '../definitions.ts'
import { day, maker } from './made.ts'
import { totalField } from './priced.ts'
import { isSold } from './sold.ts'

const read = (label: string) => ({ label, type: 'label', render: 'labelValue' })
const button = (label: string, icon: string) => ({
  label,
  type: 'button',
  // What they do belongs to filling in.
  in: ['insert', 'update'] as Mode[],
  // Paler than the one that saves.
  more: { defaultIconName: icon, containerStyle: { backgroundColor: '#E3F0EB' } },
})

/** What a driver does at a customer's door: find the address, hand goods over by their codes, and drive on. */
export const deliveries: Area = {
  tables: {
    delivery: {
      columns: {
        customerid: { ref: 'customer' },
        employeeid: { ref: 'employee' },
        deliverydate: 'date',
        place: 'text',
        placename: 'text',
        receiver: 'text',
        total: 'money',
      },
      display: 'deliverydate',
      seed: (rows) => {
        const { one, between } = maker(91)
        return Array.from({ length: 12 }, (_, back) => {
          const customer = one(rows('customer').filter(({ coordinate }) => coordinate))
          return {
            customerid: customer.id,
            employeeid: one(rows('employee').slice(10, 13)).id,
            deliverydate: day(-back),
            place: customer.coordinate,
            placename: customer.address,
            receiver: customer.contact_name,
            total: between(4, 90) * 10_000,
          }
        })
      },
    },
    deliveryline: {
      columns: {
        deliveryid: { ref: 'delivery' },
        productid: { ref: 'product' },
        quantity: 'whole',
        price: 'money',
        amount: 'money',
      },
      display: 'id',
      index: ['deliveryid'],
      seed: (rows) => {
        const { one } = maker(92)
        return rows('delivery').map(({ id, total }) => {
          const product = one(rows('product'))
          return { deliveryid: id, productid: product.id, quantity: 1, price: total, amount: total }
        })
      },
    },
  },
  lists: {
    deliveries: {
      title: 'Хүргэлт',
      table: 'delivery',
      theme: 'DV_theme81',
      sort: 'deliverydate desc',
      form: 'delivery',
      columns: {
        customername: { label: 'Харилцагч', at: 1, of: 'customerid.name', filter: 'always' },
        address: { label: 'Хаяг', at: 2, of: 'customerid.address' },
        total: { label: 'Дүн', at: 3, total: 'sum' },
      },
    },
    /** What the form shows of a customer. */
    formerorders: {
      title: 'Өмнөх захиалгууд',
      table: 'salesorder',
      theme: 'DV_theme81',
      sort: 'ordernumber desc',
      columns: {
        products: {
          label: 'Бараа',
          at: 1,
          sql: `(SELECT group_concat(p.name || ' × ' || l.quantity, ', ') FROM orderline l
            JOIN product p ON p.id = l.productid WHERE l.orderid = t.id)`,
        },
        orderdate: { label: 'Огноо', at: 2 },
        total: { label: 'Дүн', at: 3 },
        ordernumber: {},
        customerid: { filter: 'silent' },
      },
    },
    /** Asked for by the form: what the customer has ordered last, and a product by its code. */
    lastordered: {
      title: 'Сүүлийн захиалгын бараа',
      table: 'orderline',
      columns: {
        productid: {},
        quantity: {},
        price: {},
        customerid: {
          of: 'orderid.customerid',
          filter: 'silent',
          condition: `t.orderid = (SELECT o.id FROM salesorder o
            WHERE o.customerid = ? AND ${isSold('o')} ORDER BY o.ordernumber DESC LIMIT 1)`,
        },
      },
    },
    goodbycode: {
      title: 'Бараа кодоор',
      table: 'product',
      columns: {
        name: {},
        saleprice: {},
        barcode: { filter: 'silent', condition: '? IN (t.barcode, substr(t.barcode, 2), t.code)' },
      },
    },
  },
  forms: {
    delivery: {
      title: 'Хүргэлт',
      titles: { insert: 'Шинэ хүргэлт' },
      table: 'delivery',
      viewtheme: 'BP_theme38',
      message: 'Хүргэлт бүртгэгдлээ',
      fields: {
        customerid: { label: 'Харилцагч', required: true, choose: 'popup' },
        phone: { ...read('Утас'), of: 'customerid.phone' },
        address: { ...read('Хаяг'), of: 'customerid.address' },
        call: button('Залгах', 'fa-phone'),
        former: button('Өмнөх захиалгууд', 'fa-history'),
        place: { label: 'Байршил', type: 'coordinate', render: 'choose', required: true },
        placename: read('Газрын нэр'),
        here: button('Би энд байна', 'fa-map-marker'),
        code: { label: 'Барааны код', in: ['insert', 'update'] },
        scan: button('Код уншуулах', 'fa-barcode'),
        fill: button('Сүүлийн захиалгаар дүүргэх', 'fa-download'),
        lines: {
          label: 'Бараа',
          rows: 'deliveryline',
          link: 'deliveryid',
          required: true,
          theme: 'DV_theme81',
          fields: {
            productid: { label: 'Бараа', at: 1, required: true, choose: 'popup', copy: { price: 'saleprice' } },
            quantity: { label: 'Тоо', at: 2, type: 'number', required: true, default: '1' },
            price: { label: 'Нэгж үнэ', required: true },
            amount: { ...read('Дүн'), at: 3 },
          },
        },
        total: totalField,
        average: { ...read('Дундаж дүн'), in: ['insert', 'update'], more: { texttype: 'currency' } },
        labels: button('Шошго хэвлэх', 'fa-print'),
        receiver: { label: 'Хүлээн авсан' },
        minutes: { ...read('Энд байсан хугацаа'), in: ['insert'] },
      },
      functions: `var came = new Date();
function tick() {
  [minutes] = Math.floor((new Date() - came) / 1000) + ' ' + 'сек';
}
function countRow() {
  [lines.amount] = [lines.quantity] * [lines.price];
}
function countAll() {
  repeatFunction('lines', 'countRow');
  [total] = sum([lines.amount]);
  [average] = round(avg([lines.amount]));
}
function fillLines() {
  fillGroupByDv('LASTORDERED', 'lines', 'customerid@customerid', '', 'empty');
  countAll();
}`,
      load: `countAll();
setIntervalFunction('tick', 1);`,
      change: `[customerid].change() {
  [phone] = getLookupFieldValue('customerid', 'phone');
  [address] = getLookupFieldValue('customerid', 'address');
}
[call].change() {
  openUrl('tel:' + [phone]);
}
[former].change() {
  callDataView('FORMERORDERS', 'customerid@customerid');
}
[here].change() {
  [place] = getUserLocationRealTime();
  [placename] = getlocationname([place]);
}
[scan].change() {
  readQrCode('code');
}
[code].change() {
  if ([code] == '') return;
  var good = getdataviewparam('GOODBYCODE', 'code@barcode');
  if (isEmpty(good)) {
    alert('Ийм кодтой бараа алга', 'warning');
  } else {
    [goodid] = good.id;
    [goodprice] = good.saleprice;
    addrowmobile('lines', 'goodid@lines.productid|1@lines.quantity|goodprice@lines.price');
    removeDuplicateRows('lines', 'productid');
    countAll();
  }
  [code] = '';
  // The next one is scanned at once.
  focusMobile('code');
}
[fill].change() {
  if (getDetailRowCount('lines') == 0) {
    fillLines();
  } else {
    showConfirm('warning', 'Оруулсан бараа солигдоно', 'warning', 'fillLines');
  }
}
[labels].change() {
  printlabel([lines]);
}`,
      save: `if ([receiver] == '') {
  alert('Хэн хүлээн авсныг бичнэ үү', 'warning');
  focusMobile('receiver');
  return false;
}`,
      complete: (record, { mode, now, employeeid }) => {
        for (const line of record.lines) line.amount = Number(line.quantity) * Number(line.price)
        record.total = record.lines.reduce((sum: number, line: Row) => sum + Number(line.amount), 0)
        if (mode !== 'insert') return
        record.deliverydate = now.slice(0, 10)
        record.employeeid = employeeid
      },
    },
  },
  menu: [
    { under: 'Борлуулалт', name: 'Хүргэлт', icon: 'fa-truck', open: 'deliveries', right: 'orders' },
    { under: 'Бараа, агуулах', name: 'Хүргэлт', icon: 'fa-truck', open: 'deliveries' },
  ],
  english: {
    Хүргэлт: 'Deliveries',
    'Шинэ хүргэлт': 'New delivery',
    'Хүргэлт бүртгэгдлээ': 'The delivery was recorded',
    'Сүүлийн захиалгын бараа': 'Products of the last order',
    'Бараа кодоор': 'Products by code',
    Залгах: 'Call',
    'Өмнөх захиалгууд': 'Former orders',
    'Газрын нэр': 'Name of the place',
    'Би энд байна': 'I am here',
    'Барааны код': 'Code of a product',
    'Код уншуулах': 'Scan a code',
    'Сүүлийн захиалгаар дүүргэх': 'Fill in the last order',
    'Дундаж дүн': 'On average',
    'Шошго хэвлэх': 'Print labels',
    'Хүлээн авсан': 'Received by',
    'Энд байсан хугацаа': 'Time spent here',
    сек: 's',
    'Ийм кодтой бараа алга': 'There is no product with this code',
    'Оруулсан бараа солигдоно': 'What you have entered will be replaced',
    'Хэн хүлээн авсныг бичнэ үү': 'Please say who has received them',
  },
}
