import type { Area, Row } from '../definitions.ts'
import { pieces, totalField } from './priced.ts'

/** What customers give back: typed in at the door by the code on each thing, with a picture of what is wrong with it. */
export const returns: Area = {
  tables: {
    goodsreturn: {
      columns: { customerid: { ref: 'customer' }, returndate: 'date', total: 'money' },
      display: 'returndate',
      seed: () => [],
    },
    returnline: {
      columns: {
        returnid: { ref: 'goodsreturn' },
        code: 'text',
        name: 'text',
        quantity: 'whole',
        price: 'money',
        photo: 'file',
      },
      display: 'name',
      index: ['returnid'],
      seed: () => [],
    },
  },
  lists: {
    returns: {
      title: 'Буцаалт',
      table: 'goodsreturn',
      theme: 'DV_theme81',
      sort: 'returndate desc',
      form: 'goodsreturn',
      columns: {
        customername: { label: 'Харилцагч', at: 1, of: 'customerid.name', filter: 'always' },
        returndate: { label: 'Огноо', at: 2 },
        total: { label: 'Дүн', at: 3, total: 'sum' },
      },
    },
  },
  forms: {
    goodsreturn: {
      title: 'Буцаалт',
      titles: { insert: 'Шинэ буцаалт' },
      table: 'goodsreturn',
      viewtheme: 'BP_theme38',
      message: 'Буцаалт бүртгэгдлээ',
      fields: {
        customerid: { label: 'Харилцагч', required: true, choose: 'popup' },
        lines: {
          label: 'Бараа',
          rows: 'returnline',
          link: 'returnid',
          required: true,
          theme: 'DV_theme81',
          fields: {
            code: { label: 'Код', required: true },
            quantity: pieces,
            name: { label: 'Нэр', at: 1, type: 'label', render: 'labelValue' },
            price: { label: 'Нэгж үнэ', at: 3, type: 'label', render: 'labelValue' },
            photo: { label: 'Зураг', more: { fileextension: 'pdf' } },
          },
        },
        total: totalField,
      },
      functions: `function countAll() {
  var sum = 0;
  for (var line of Object.values([lines])) { if (line && line.price) sum += line.quantity * line.price; }
  [total] = sum;
}`,
      load: 'countAll();',
      change: `[lines.code].change() {
  [lines.code] = [lines.code].toUpperCase();
  if (![lines.quantity]) [lines.quantity] = 1;
  var good = getdataviewparam('GOODBYCODE', 'lines.code@barcode');
  [lines.name] = good ? good.name : 'Ийм кодтой бараа алга';
  [lines.price] = good ? good.saleprice : '0';
  countAll();
}
[lines.quantity].change() {
  countAll();
}`,
      // What has no such code has no price either.
      check: ({ lines }) => (lines.every((line: Row) => line.price) ? undefined : 'Ийм кодтой бараа алга'),
      complete: (record, { mode, now }) => {
        if (mode === 'insert') record.returndate = now.slice(0, 10)
      },
    },
  },
  menu: [
    { under: 'Борлуулалт', name: 'Буцаалт', icon: 'fa-undo', open: 'returns', right: 'orders' },
    { under: 'Бараа, агуулах', name: 'Буцаалт', icon: 'fa-undo', open: 'returns' },
  ],
  english: {
    Буцаалт: 'Returned goods',
    'Шинэ буцаалт': 'New return',
    'Буцаалт бүртгэгдлээ': 'The return was recorded',
  },
}
