import type { Area, Row, SaveContext, Value } from '../definitions.ts'
import { day, maker } from './made.ts'
import { pieces } from './priced.ts'
import { missing } from './stock.ts'

const kinds = [
  { name: 'Орлого', code: 'in' },
  { name: 'Зарлага', code: 'out' },
  { name: 'Шилжүүлэг', code: 'across' },
]
/** Of each kind. */
const notes = [['Нийлүүлэгчээс ирсэн'], ['Захиалга бэлтгэв', 'Гэмтсэн бараа хасав'], ['Салбар хооронд']]

const stockOf = (find: SaveContext['find'], warehouse: Value, product: Value): Row | undefined =>
  find('SELECT * FROM stock WHERE warehouseid = ? AND productid = ?', warehouse, product)[0]

/** Adds to what a warehouse has of a product, or takes from it. */
const move = ({ find, change }: SaveContext, warehouse: Value, product: Value, by: number) => {
  if (!warehouse) return
  const known = stockOf(find, warehouse, product)
  if (known) change('UPDATE stock SET quantity = quantity + ? WHERE id = ?', by, known.id)
  else
    change('INSERT INTO stock (warehouseid, productid, quantity, minimum) VALUES (?, ?, ?, 10)', warehouse, product, by)
}

/** Scanners leave out the first digit of a long code. */
const hasCode = '? IN (barcode, substr(barcode, 2))'
const productWith = (find: SaveContext['find'], barcode: Value): Row | undefined =>
  find(`SELECT * FROM product WHERE ${hasCode}`, barcode)[0]

/** The daily work with goods: what comes and goes, and what is counted on the shelves by its codes. */
export const warehouse: Area = {
  tables: {
    movekind: {
      columns: { name: 'text', code: 'text' },
      words: ['name'],
      choice: { columns: { code: {} }, sort: 'id asc' },
      seed: () => kinds,
    },
    stockmove: {
      columns: {
        movenumber: 'text',
        kindid: { ref: 'movekind' },
        fromid: { ref: 'warehouse' },
        toid: { ref: 'warehouse' },
        movedate: 'date',
        employeeid: { ref: 'employee' },
        note: 'text',
      },
      display: 'movenumber',
      seed: (rows) => {
        const { one, upTo } = maker(71)
        const places = rows('warehouse')
        return Array.from({ length: 60 }, (_, place): Row => {
          const kind = upTo(3)
          return {
            movenumber: `ХӨ-${String(place + 1).padStart(4, '0')}`,
            kindid: rows('movekind')[kind].id,
            fromid: kind === 0 ? null : places[0].id,
            toid: kind === 1 ? null : places[kind === 2 ? 1 + upTo(2) : 0].id,
            movedate: day(Math.floor(place / 3) - 20),
            employeeid: one(rows('employee').slice(10, 12)).id,
            note: one(notes[kind]),
          }
        })
      },
    },
    stockmoveline: {
      columns: { moveid: { ref: 'stockmove' }, productid: { ref: 'product' }, quantity: 'whole' },
      display: 'id',
      index: ['moveid'],
      seed: (rows) => {
        const { one, between } = maker(72)
        return rows('stockmove').flatMap((move) =>
          Array.from({ length: between(1, 3) }, () => ({
            moveid: move.id,
            productid: one(rows('product')).id,
            quantity: between(1, 60),
          })),
        )
      },
    },
    stockcount: {
      columns: {
        barcode: 'text',
        productid: { ref: 'product' },
        warehouseid: { ref: 'warehouse' },
        expected: 'whole',
        counted: 'whole',
        countdate: 'datetime',
        employeeid: { ref: 'employee' },
      },
      display: 'barcode',
      seed: () => [],
    },
  },
  lists: {
    /** Told by its code: how much of a product is where. Forms ask for it. */
    stockbycode: {
      title: 'Бараа баркодоор',
      table: 'stock',
      columns: {
        barcode: {
          of: 'productid.barcode',
          filter: 'silent',
          condition: `t.productid IN (SELECT id FROM product WHERE ${hasCode})`,
        },
        warehouseid: { filter: 'silent' },
        productname: { of: 'productid.name' },
        quantity: {},
      },
    },
    productbycode: {
      title: 'Бараа баркодоор',
      table: 'product',
      columns: {
        barcode: { filter: 'silent', condition: hasCode },
        productname: { of: 'name' },
      },
    },
    /** What the user has counted last. Forms ask for it. */
    owncounts: {
      title: 'Тооллого',
      table: 'stockcount',
      mine: 'employeeid',
      sort: 'id desc',
      columns: { warehouseid: { filter: 'silent' } },
    },
    lowstock: {
      title: 'Дуусаж буй бараа',
      table: 'stock',
      theme: 'DV_theme81',
      where: 't.quantity <= t.minimum',
      sort: 'quantity asc',
      // The request begins with all that this warehouse lacks.
      press: [{ open: 'restock.insert', give: { warehouseid: 'warehouseid' } }],
      buttons: [
        { label: 'Бараа татах', form: 'restock.insert', icon: 'fa-truck', give: { warehouseid: 'warehouseid' } },
      ],
      columns: {
        productname: { label: 'Бараа', at: 1, of: 'productid.name', filter: 'always' },
        warehousename: { label: 'Агуулах', at: 2, of: 'warehouseid.name' },
        quantity: { label: 'Үлдэгдэл', at: 3, type: 'number' },
        warehouseid: { label: 'Агуулах', filter: 'always', choose: 'label' },
        productid: {},
        missing,
      },
    },
    stockmoves: {
      title: 'Барааны хөдөлгөөн',
      table: 'stockmove',
      theme: 'DV_theme77',
      sort: 'movenumber desc',
      form: 'stockmove',
      columns: {
        kindname: { label: 'Төрөл', at: 1, of: 'kindid.name' },
        movenumber: {
          label: 'Дугаар, тайлбар',
          at: 2,
          filter: 'always',
          search: "t.movenumber || ' ' || coalesce(t.note, '')",
        },
        movedate: { label: 'Огноо', at: 3, more: { iconname: 'fa-calendar' } },
        way: {
          label: 'Чиглэл',
          at: 4,
          sql: `coalesce((SELECT say(name) FROM warehouse WHERE id = t.fromid) || ' ', '') || '→' ||
            coalesce(' ' || (SELECT say(name) FROM warehouse WHERE id = t.toid), '')`,
          more: { iconname: 'fa-truck' },
        },
        kindid: { label: 'Төрөл', filter: 'always', choose: 'label' },
      },
    },
    stockcounts: {
      title: 'Тооллого',
      table: 'stockcount',
      theme: 'DV_theme81',
      sort: 'countdate desc',
      form: 'stockcount',
      columns: {
        productname: { label: 'Бараа', at: 1, of: 'productid.name', filter: 'always' },
        warehousename: { label: 'Агуулах', at: 2, of: 'warehouseid.name' },
        difference: { label: 'Зөрүү', at: 3, sql: "printf('%+d', t.counted - t.expected)" },
      },
    },
  },
  forms: {
    stockmove: {
      title: 'Барааны хөдөлгөөн',
      titles: { insert: 'Шинэ хөдөлгөөн' },
      table: 'stockmove',
      modes: ['insert', 'view'],
      viewtheme: 'BP_theme38',
      message: 'Хөдөлгөөн бүртгэгдлээ',
      remarks: true,
      fields: {
        movenumber: { label: 'Дугаар', in: ['view'] },
        kindid: { label: 'Төрөл', required: true, choose: 'label', more: { lookupStyle: { labelnameshow: '1' } } },
        fromid: { label: 'Хаанаас' },
        toid: { label: 'Хаашаа' },
        movedate: { label: 'Огноо', required: true, default: 'sysdate' },
        note: { label: 'Тайлбар', type: 'description' },
        lines: {
          label: 'Бараа',
          rows: 'stockmoveline',
          link: 'moveid',
          required: true,
          theme: 'DV_theme81',
          fields: {
            productid: { label: 'Бараа', at: 1, required: true, choose: 'popup' },
            quantity: { ...pieces, default: '1' },
          },
        },
      },
      change: `[kindid].change() {
  var kind = getLookupFieldValue('kindid', 'code');
  if (kind == 'in') { [fromid] = ''; [fromid].hide(); } else { [fromid].show(); }
  if (kind == 'out') { [toid] = ''; [toid].hide(); } else { [toid].show(); }
}`,
      check: ({ kindid, fromid, toid, lines }, { find }) => {
        const [{ code }] = find('SELECT code FROM movekind WHERE id = ?', kindid)
        if (code !== 'in' && !fromid) return 'Аль агуулахаас гарахыг сонгоно уу'
        if (code !== 'out' && !toid) return 'Аль агуулахад орохыг сонгоно уу'
        if (fromid && fromid === toid) return 'Хоёр өөр агуулах сонгоно уу'
        const left = (line: Row) => Number(stockOf(find, fromid, line.productid)?.quantity ?? 0)
        const short = fromid && lines.find((line: Row) => left(line) < Number(line.quantity))
        if (!short) return undefined
        const [product] = find('SELECT name FROM product WHERE id = ?', short.productid)
        return `Үлдэгдэл хүрэлцэхгүй: ${product.name} (${left(short)})`
      },
      complete: (record, context) => {
        const [last] = context.find('SELECT max(movenumber) AS n FROM stockmove')
        record.movenumber = `ХӨ-${String(Number(String(last.n).slice(3)) + 1).padStart(4, '0')}`
        record.employeeid = context.employeeid
        for (const { productid, quantity } of record.lines) {
          move(context, record.fromid, productid, -Number(quantity))
          move(context, record.toid, productid, Number(quantity))
        }
      },
    },
    /** One product after another: scan, count, save. */
    stockcount: {
      title: 'Тооллого',
      titles: { insert: 'Бараа тоолох' },
      table: 'stockcount',
      modes: ['insert', 'view'],
      viewtheme: 'BP_theme38',
      again: true,
      button: 'Хадгалаад дараагийнх',
      message: 'Тоо хадгалагдлаа',
      fields: {
        warehouseid: {
          label: 'Агуулах',
          required: true,
          choose: 'label',
          more: { lookupStyle: { labelnameshow: '1' } },
        },
        barcode: { label: 'Баркод', type: 'barcode', required: true },
        productname: { label: 'Бараа', of: 'productid.name', type: 'label', render: 'labelValue' },
        expected: { label: 'Бүртгэлээр', type: 'label', render: 'labelValue' },
        counted: { label: 'Тоолсон', required: true },
        countdate: { label: 'Огноо', in: ['view'] },
        employeeid: { label: 'Ажилтан', in: ['view'] },
      },
      functions: `function findProduct() {
  var found = getdataviewparam('STOCKBYCODE', 'barcode@barcode|warehouseid@warehouseid');
  // What is not on record here is still counted under its name.
  var product = found ? found : getdataviewparam('PRODUCTBYCODE', 'barcode@barcode');
  [productname] = product ? product.productname : 'Ийм кодтой бараа алга';
  [expected] = found ? found.quantity : '0';
}`,
      // Counting goes on in one warehouse for a long time.
      load: `var last = getdataviewparam('OWNCOUNTS', '');
if (last) {
  [warehouseid] = last.warehouseid;
}`,
      change: `[barcode].change() {
  findProduct();
}
[warehouseid].change() {
  if ([barcode]) findProduct();
}`,
      check: ({ barcode, counted }, { find }) => {
        if (!productWith(find, barcode)) return 'Ийм баркодтой бараа бүртгэлгүй байна'
        return counted < 0 ? 'Барааны тоо 0-ээс их байна' : undefined
      },
      complete: (record, context) => {
        const product = productWith(context.find, record.barcode)!.id
        const known = Number(stockOf(context.find, record.warehouseid, product)?.quantity ?? 0)
        Object.assign(record, { productid: product, expected: known, countdate: context.now })
        record.employeeid = context.employeeid
        move(context, record.warehouseid, product, Number(record.counted) - known)
      },
    },
  },
  english: {
    Орлого: 'Received',
    Зарлага: 'Issued',
    Шилжүүлэг: 'Transfer',
    'Бараа баркодоор': 'Products by code',
    'Дуусаж буй бараа': 'Running out',
    'Барааны хөдөлгөөн': 'Stock movement',
    Хөдөлгөөн: 'Movements',
    'Дугаар, тайлбар': 'Number, note',
    Тооллого: 'Stock counts',
    Зөрүү: 'Difference',
    'Шинэ хөдөлгөөн': 'New movement',
    'Хөдөлгөөн бүртгэгдлээ': 'The movement was recorded',
    Хаанаас: 'From',
    Хаашаа: 'To',
    'Бараа тоолох': 'Count products',
    'Хадгалаад дараагийнх': 'Save and next',
    'Тоо хадгалагдлаа': 'The count was saved',
    Бүртгэлээр: 'On record',
    Тоолсон: 'Counted',
    'Аль агуулахаас гарахыг сонгоно уу': 'Please choose the warehouse that it leaves',
    'Аль агуулахад орохыг сонгоно уу': 'Please choose the warehouse that it enters',
    'Хоёр өөр агуулах сонгоно уу': 'Please choose two different warehouses',
    'Ийм баркодтой бараа бүртгэлгүй байна': 'No product has this code',
  },
}
