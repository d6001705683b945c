import type { Area, Row } from '../definitions.ts'
import { day } from './made.ts'
import { basketCount, pieces } from './priced.ts'
import { productCard } from './products.ts'
import { missing } from './stock.ts'

/** Rows with the product and how many of it; above them the category that they are from. */
const lines = `{
  type: 'list',
  showFilterTop: '1',
  renderNoPositionFields: '0',
  bodyStyle: { backgroundColor: '#F3F5F8', paddingHorizontal: 20, paddingTop: 8 },
  itemStyle: { backgroundColor: '#fff', borderRadius: 10, padding: 12, marginBottom: 8, width: '100%' },
  showFields: [
    { position: '1', datatype: 'text', rendertype: 'text', rowItemCount: 1, style: { fontSize: FontSize[15], color: '#1F2933' } },
    {
      position: '2', side: 'right', datatype: 'text', rendertype: 'text',
      style: {
        fontSize: FontSize[15],
        fontFamily: Fonts.nunitoBold
      },
    },
  ],
}`

/** What a warehouse asks for when its shelves get empty, with pictures of them. */
export const restock: Area = {
  tables: {
    restock: {
      columns: { warehouseid: { ref: 'warehouse' }, neededdate: 'date', employeeid: { ref: 'employee' } },
      display: 'neededdate',
      seed: (rows) =>
        rows('warehouse').map(({ id }, place) => ({
          warehouseid: id,
          neededdate: day(3 + place),
          employeeid: rows('employee')[10].id,
        })),
    },
    restockline: {
      columns: { restockid: { ref: 'restock' }, productid: { ref: 'product' }, quantity: 'whole' },
      display: 'id',
      index: ['restockid'],
      seed: (rows) =>
        rows('restock').flatMap(({ id }, place) =>
          [3, 7].map(
            (step): Row => ({ restockid: id, productid: rows('product')[step + place].id, quantity: 4 * step }),
          ),
        ),
    },
    restockphoto: {
      columns: {
        restockid: { ref: 'restock' },
        filename: 'text',
        filesize: 'whole',
        fileextension: 'text',
        physicalpath: 'file',
      },
      display: 'filename',
      index: ['restockid'],
      seed: () => [],
    },
  },
  lists: {
    restocks: {
      title: 'Бараа татах хүсэлт',
      table: 'restock',
      theme: 'DV_theme81',
      sort: 'neededdate desc',
      form: 'restock',
      columns: {
        warehousename: { label: 'Агуулах', at: 1, of: 'warehouseid.name' },
        neededdate: { label: 'Хэрэгцээт огноо', at: 2 },
        products: {
          label: 'Бараа',
          at: 3,
          sql: `(SELECT CASE count(*) WHEN 1 THEN say('1 бараа') ELSE count(*) || say(' бараа') END
            FROM restockline WHERE restockid = t.id)`,
        },
      },
    },
    /** Products with what all warehouses have of them; what is counted here goes into the basket. */
    restockcatalog: {
      title: 'Сагсаар татах',
      table: 'product',
      style: { widgetconfig: productCard },
      sort: 'name asc',
      basket: true,
      buttons: [
        {
          label: 'Сагс',
          form: 'restockbasket.insert',
          give: { id: 'id' },
          more: { isshowbasket: '1', themepositionno: '9' },
        },
      ],
      columns: {
        picture: { label: 'Зураг', at: 1 },
        productname: { label: 'Бараа', at: 2, of: 'name', filter: 'always' },
        left: {
          label: 'Үлдэгдэл',
          at: 3,
          sql: `say('Агуулахад') || ': ' || (SELECT coalesce(sum(s.quantity), 0) FROM stock s WHERE s.productid = t.id)`,
        },
        quantity: basketCount,
        productid: { of: 'id' },
        name: {},
      },
    },
    /** Products of a category, with as many as a warehouse lacks. Forms ask for it. */
    restockoffer: {
      title: 'Татах бараа',
      table: 'stock',
      sort: 'quantity asc',
      columns: {
        warehouseid: { filter: 'silent' },
        // What is below it counts too.
        categoryid: {
          of: 'productid.categoryid',
          filter: 'silent',
          condition: `t.productid IN (SELECT p.id FROM product p JOIN productcategory c ON c.id = p.categoryid
            WHERE CAST(? AS INTEGER) IN (c.id, c.parentid))`,
        },
        productid: {},
        productname: { of: 'productid.name' },
        missing,
      },
    },
  },
  forms: {
    restock: {
      title: 'Бараа татах хүсэлт',
      table: 'restock',
      modes: ['insert', 'update'],
      message: 'Хүсэлт илгээгдлээ',
      fields: {
        warehouseid: { label: 'Агуулах', required: true, width: 50 },
        neededdate: { label: 'Хэрэгцээт огноо', required: true, default: 'sysdate', width: 50 },
        lines: {
          label: 'Бараа',
          rows: 'restockline',
          link: 'restockid',
          required: true,
          more: { widgetconfig: lines },
          fields: {
            categoryid: {
              label: 'Ангилал',
              at: 10,
              in: ['insert'],
              of: 'productid.categoryid',
              choices: 'productcategory',
              more: { placeholdername: 'Ангиллаар дүүргэх' },
            },
            productid: { label: 'Бараа', at: 1, required: true, choose: 'popup' },
            quantity: { label: 'Тоо', at: 2, type: 'number', required: true, default: '1' },
          },
        },
        photos_multifile: {
          label: 'Тавиурын зураг',
          rows: 'restockphoto',
          link: 'restockid',
          theme: 'fileViewType',
          more: { parampath: 'photos_multiFile' },
          fields: { filename: { label: 'Нэр', at: 1 }, filesize: {}, fileextension: {}, physicalpath: {} },
        },
      },
      // The list of goods that run out hands over the warehouse. This runs again when rows go: they stay away.
      load: `if ([warehouseid] && ![begun] && getDetailRowCount('lines') == 0) {
  fillGroupByDv('LOWSTOCK', 'lines', 'warehouseid@warehouseid', 'productid@lines.productid|missing@lines.quantity', 'empty');
}
[begun] = '1';`,
      change: `[lines.categoryid].change() {
  [categoryid] = [lines.categoryid];
  fillGroupByDv('RESTOCKOFFER', 'lines', 'categoryid@categoryid|warehouseid@warehouseid', 'productid@lines.productid|missing@lines.quantity', 'empty');
}`,
      complete: (record, { mode, employeeid }) => {
        if (mode === 'insert') record.employeeid = employeeid
      },
    },
    restockbasket: {
      title: 'Бараа татах хүсэлт',
      table: 'restock',
      modes: ['insert'],
      button: 'Илгээх',
      message: 'Хүсэлт илгээгдлээ',
      fields: {
        warehouseid: { label: 'Агуулах', required: true },
        neededdate: { label: 'Хэрэгцээт огноо', required: true, default: 'sysdate' },
        lines: {
          label: 'Сагс',
          rows: 'restockline',
          link: 'restockid',
          required: true,
          theme: 'DV_theme81',
          more: { isshowadd: '0', isshowmultiple: '0' },
          fields: {
            productid: {},
            productname: { label: 'Бараа', at: 1, of: 'productid.name', type: 'label' },
            quantity: pieces,
          },
        },
      },
      load: "getbasketdata('lines');",
      complete: (record, { employeeid }) => {
        record.employeeid = employeeid
      },
    },
  },
  menu: [
    { under: 'Бараа, агуулах', name: 'Бараа татах', icon: 'fa-truck', open: 'restocks' },
    { under: 'Бараа, агуулах', name: 'Сагсаар татах', icon: 'fa-shopping-basket', open: 'restockcatalog' },
  ],
  english: {
    'Бараа татах хүсэлт': 'Restocking',
    'Бараа татах': 'Restocking',
    'Сагсаар татах': 'Restock by basket',
    Агуулахад: 'In stock',
    'Татах бараа': 'Products to restock',
    'Ангиллаар дүүргэх': 'Fill by category',
    'Тавиурын зураг': 'Pictures of the shelves',
  },
}
