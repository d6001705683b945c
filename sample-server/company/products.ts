/*
 * Holds the goods side of the company: its categories, suppliers and products, the rows they start
 * with, and the lists and forms that show them. The arrays at the top refer to each other by name,
 * and the seeds turn those names into ids, so categories and suppliers have to be filled before
 * products. The card templates are plain strings whose position numbers meet the at numbers of the
 * columns. From the catalog, counted products go into the basket and on to the form basketorder,
 * while the other product lists lead to the form product.
 */
import type { Area } from '../definitions.ts'
import { maker } from './made.ts'
import { basketCount } from './priced.ts'

/** Categories and what stands below them. */
const categories: [string, string[]][] = [
  ['Хүнсний бараа', ['Ундаа, ус', 'Гурил, будаа', 'Чихэр, боов', 'Лаазалсан хүнс']],
  ['Ахуйн бараа', ['Угаалгын бодис', 'Цаасан бүтээгдэхүүн']],
  ['Барилгын материал', ['Будаг, лак', 'Багаж хэрэгсэл', 'Гэрэлтүүлэг']],
  ['Техник төхөөрөмж', ['Дэлгэц, компьютер', 'Сэлбэг хэрэгсэл']],
]

/** Name, category, unit, price in thousands of tugriks, picture. */
const goods: [string, string, string, number, string][] = [
  ['Хан жимсний ундаа 1.25 л', 'Ундаа, ус', 'ш', 2.9, 'bottle'],
  ['Рашаан ус "Орхон" 0.5 л', 'Ундаа, ус', 'ш', 1.2, 'bottle'],
  ['Чацарганы шүүс 0.33 л', 'Ундаа, ус', 'ш', 2.4, 'can'],
  ['Цэвэр ус "Хустай" 18.9 л', 'Ундаа, ус', 'ш', 7.5, 'bottle'],
  ['Энергийн ундаа 0.25 л', 'Ундаа, ус', 'ш', 3.6, 'can'],
  ['Дээд гурил "Алтан тариа" 25 кг', 'Гурил, будаа', 'уут', 62, 'bag'],
  ['Нэгдүгээр гурил 10 кг', 'Гурил, будаа', 'уут', 23.5, 'bag'],
  ['Цагаан будаа 5 кг', 'Гурил, будаа', 'уут', 19.8, 'bag'],
  ['Элсэн чихэр 1 кг', 'Гурил, будаа', 'уут', 4.3, 'bag'],
  ['Шар будаа 1 кг', 'Гурил, будаа', 'уут', 5.2, 'bag'],
  ['Шоколадтай боов 300 г', 'Чихэр, боов', 'хайрцаг', 6.9, 'box'],
  ['Ааруултай чихэр 250 г', 'Чихэр, боов', 'уут', 8.4, 'bag'],
  ['Зөгийн бал 500 г', 'Чихэр, боов', 'ш', 21, 'can'],
  ['Үхрийн мах лаазтай 325 г', 'Лаазалсан хүнс', 'ш', 11.9, 'can'],
  ['Өргөст хэмх даршилсан 720 г', 'Лаазалсан хүнс', 'ш', 8.7, 'can'],
  ['Улаан лооль даршилсан 680 г', 'Лаазалсан хүнс', 'ш', 9.2, 'can'],
  ['Угаалгын нунтаг 3 кг', 'Угаалгын бодис', 'уут', 24.9, 'bag'],
  ['Аяга таваг угаагч 0.9 л', 'Угаалгын бодис', 'ш', 7.8, 'bottle'],
  ['Шал угаагч шингэн 5 л', 'Угаалгын бодис', 'ш', 18.5, 'bucket'],
  ['Ариун цэврийн цаас 12 ш', 'Цаасан бүтээгдэхүүн', 'боодол', 14.6, 'box'],
  ['Бичгийн цаас А4 500 хуудас', 'Цаасан бүтээгдэхүүн', 'боодол', 16.9, 'paper'],
  ['Дэвтэр 48 хуудас', 'Цаасан бүтээгдэхүүн', 'ш', 1.9, 'paper'],
  ['Дотор ханын будаг цагаан 15 кг', 'Будаг, лак', 'хувин', 98, 'bucket'],
  ['Фасадны будаг 20 кг', 'Будаг, лак', 'хувин', 145, 'bucket'],
  ['Модны лак 2.5 л', 'Будаг, лак', 'хувин', 52, 'bucket'],
  ['Зэвний эсрэг суурь 5 кг', 'Будаг, лак', 'хувин', 67.5, 'bucket'],
  ['Цохилтот өрөм 750 Вт', 'Багаж хэрэгсэл', 'ш', 239, 'tool'],
  ['Цэнэглэдэг халив 18 В', 'Багаж хэрэгсэл', 'ш', 315, 'tool'],
  ['Өнцөг тайрагч 125 мм', 'Багаж хэрэгсэл', 'ш', 189, 'tool'],
  ['LED гэрэл 12 Вт', 'Гэрэлтүүлэг', 'ш', 5.9, 'lamp'],
  ['LED прожектор 50 Вт', 'Гэрэлтүүлэг', 'ш', 48, 'lamp'],
  ['Ширээний чийдэн', 'Гэрэлтүүлэг', 'ш', 79, 'lamp'],
  ['Дэлгэц 24 инч', 'Дэлгэц, компьютер', 'ш', 549, 'screen'],
  ['Дэлгэц 27 инч QHD', 'Дэлгэц, компьютер', 'ш', 899, 'screen'],
  ['Зөөврийн компьютер 14 инч', 'Дэлгэц, компьютер', 'ш', 2650, 'screen'],
  ['Хэвлэгчийн хор', 'Сэлбэг хэрэгсэл', 'ш', 165, 'box'],
  ['Сүлжээний кабель 305 м', 'Сэлбэг хэрэгсэл', 'хайрцаг', 285, 'box'],
  ['Тэжээлийн блок 65 Вт', 'Сэлбэг хэрэгсэл', 'ш', 96, 'box'],
]

/** Name, town, category that they sell. */
const suppliers = [
  ['Алтан Тариа ХК', 'Улаанбаатар', 'Гурил, будаа'],
  ['Витафит ХХК', 'Улаанбаатар', 'Ундаа, ус'],
  ['Сэлэнгэ Бууз ХХК', 'Дархан', 'Хүнсний бараа'],
  ['Хөвсгөл Мод ХХК', 'Мөрөн', 'Модон эдлэл'],
  ['Солонго Будаг ХХК', 'Улаанбаатар', 'Будаг, лак'],
  ['Хуанань Трейдинг', 'Хөх хот', 'Барилгын материал'],
  ['Байгаль Импекс', 'Улаан-Үд', 'Ахуйн бараа'],
  ['Сөүл Электроникс', 'Сөүл', 'Техник төхөөрөмж'],
]

/** A template of the company's own, in the notation in which servers write them. */
export const productCard = `{
  type: 'list',
  headerRightIcon: 'qrcode',
  renderNoPositionFields: '0',
  bodyStyle: { backgroundColor: '#F3F5F8', paddingHorizontal: 20, paddingTop: 12 },
  itemStyle: { backgroundColor: '#fff', borderRadius: 10, padding: 12, marginBottom: 10, width: '100%' },
  showFields: [
    {
      position: '1', side: 'left', datatype: 'image', rendertype: 'image', onPressImage: '0',
      containerStyle: { width: heightPixel(60), height: heightPixel(60), marginRight: 12 },
      style: { width: heightPixel(60), height: heightPixel(60), borderRadius: 8 },
    },
    {
      position: '2', datatype: 'text', rendertype: 'text', rowItemCount: 1,
      style: {
        fontSize: FontSize[16],
        color: '#1F2933',
        fontFamily: Fonts.nunitoBold,
        marginBottom: 4
      },
    },
    { position: '3', datatype: 'text', rendertype: 'text', rowItemCount: 1, style: { fontSize: FontSize[13], color: '#616E7C' } },
    {
      position: '4', datatype: 'text', rendertype: 'text', texttype: 'currency', rowItemCount: 2, itemWidth: 'auto',
      style: {
        fontSize: FontSize[15],
        color: Colors.DEFAULT_COLOR,
        fontFamily: Fonts.nunitoBold
      },
    },
    {
      position: '5', datatype: 'button', rendertype: 'counterButton', rowItemCount: 2,
      containerStyle: { width: 128, alignSelf: 'flex-end' }, basketContainer: { alignSelf: 'flex-end' },
    },
  ],
}`

/** Categories whose children open below them. */
const unfoldingCard = `{
  type: 'list',
  subWidget: 'DV_theme143',
  renderNoPositionFields: '0',
  bodyStyle: { backgroundColor: '#F3F5F8', paddingHorizontal: 20, paddingTop: 12 },
  itemStyle: { backgroundColor: '#fff', borderRadius: 10, padding: 16, marginBottom: 10, width: '100%' },
  showFields: [
    {
      position: '1', datatype: 'text', rendertype: 'text', rowItemCount: 1,
      style: {
        fontSize: FontSize[16],
        color: '#1F2933',
        fontFamily: Fonts.nunitoBold
      },
    },
    { position: '2', side: 'right', datatype: 'text', rendertype: 'text', style: { fontSize: FontSize[13], color: '#616E7C' } },
  ],
}`

/**
 * Writes a card template with the picture on top, then name and price. Only type and size are
 * filled in here; names such as FontSize and Colors stay in the text as they are. size is a string
 * because it is pasted between the parentheses of heightPixel: '110' for the grid, '240' for the
 * carousel.
 */
const pictureCard = (type: string, size: string) => `{
  type: '${type}',
  colWidth: '50%',
  renderNoPositionFields: '0',
  bodyStyle: { backgroundColor: '#F3F5F8', paddingHorizontal: 14, paddingTop: 6 },
  itemStyle: { backgroundColor: '#fff', borderRadius: 10, padding: 12, margin: 6 },
  showFields: [
    {
      position: '1', side: 'top', datatype: 'image', rendertype: 'image', onPressImage: '0', resizeMode: 'contain',
      style: { width: '100%', height: heightPixel(${size}) },
    },
    {
      position: '2', datatype: 'text', rendertype: 'text', rowItemCount: 1,
      style: {
        fontSize: FontSize[14],
        color: '#1F2933',
        fontFamily: Fonts.nunitoBold
      },
    },
    {
      position: '3', datatype: 'text', rendertype: 'text', texttype: 'currency', rowItemCount: 1,
      style: { fontSize: FontSize[14], color: Colors.DEFAULT_COLOR },
    },
  ],
}`

/**
 * The columns for pictureCard, shared by productcards and newproducts. Each at number picks the
 * slot with the same position, so the price has to stay at 3, where the template formats text as
 * currency.
 */
const pictured = {
  picture: { label: 'Зураг', at: 1 },
  name: { label: 'Барааны нэр', at: 2 },
  saleprice: { label: 'Үнэ', at: 3 },
}

/**
 * Marks which columns hold a category's id, its parent and its name, for both lists that show the
 * tree. Each list adds its own childrecordcount, because only categorytree gives it a label and a
 * place. as const keeps 'id', 'parent' and 'name' as literal types instead of widening them to
 * string.
 */
const categoryTree = {
  id: { tree: 'id' },
  parentid: { tree: 'parent', filter: 'silent' },
  name: { label: 'Ангилал', at: 1, tree: 'name' },
} as const
/**
 * Counts direct children only, for the category in t. With the rows seeded below, 'Хүнсний бараа'
 * has 4 and 'Ундаа, ус' has 0.
 */
const subcategories = 'SELECT count(*) FROM productcategory c WHERE c.parentid = t.id'

/**
 * Keys in here are names that other entries use: form: 'product' means the form of that name, and
 * pressing a category opens the list products with the category's id given as categoryid. The list
 * products and the catalog share productCard, whose slot 5 is the basket counter; only the catalog
 * has a column at 5. newproducts goes by id instead of a date: when the highest id is 38 it takes
 * 31 to 38, and fewer than eight products if some of those ids are gone.
 */
export const products: Area = {
  tables: {
    productcategory: {
      columns: { name: 'text', parentid: { ref: 'productcategory' } },
      words: ['name'],
      // Relies on ids being handed out from 1 in the order of the returned rows, since parents are
      // referred to by number before any row is stored.
      seed: () => {
        // The main categories, in the order of the array. A parentid of null makes them the roots
        // of the tree.
        const top = categories.map(([name]) => ({ name, parentid: null }))
        // place is the index of the main category, not of the name below it. 'Барилгын материал'
        // stands at index 2, so everything below it gets parentid 3.
        const below = categories.flatMap(([, names], place) => names.map((name) => ({ name, parentid: place + 1 })))
        // Main categories must come first. With four of them they take ids 1 to 4, which are the
        // numbers that the rows after them point to; a row put in front would shift every parent
        // by one.
        return [...top, ...below]
      },
    },
    supplier: {
      columns: { name: 'text', city: 'text', phone: 'text', field: 'text', isactive: 'flag' },
      choice: { theme: 'DV_theme81', columns: { city: { label: 'Хот', at: 2 } } },
      // field keeps the name of a category as text, not an id, and it may be a main category or
      // one below it. The seed of products matches against that text, so a spelling that differs
      // leaves the supplier without goods.
      seed: () => {
        const { phone } = maker(31)
        // phone is called once for each supplier, so each gets a number of its own. All of them
        // start as active, with the flag stored as the text '1'.
        return suppliers.map(([name, city, field]) => ({ name, city, field, phone: phone(), isactive: '1' }))
      },
    },
    product: {
      columns: {
        code: 'text',
        barcode: 'text',
        name: 'text',
        categoryid: { ref: 'productcategory' },
        supplierid: { ref: 'supplier' },
        unit: 'text',
        saleprice: 'money',
        costprice: 'money',
        picture: 'file',
        isactive: 'flag',
        description: 'text',
      },
      choice: {
        theme: 'DV_theme46',
        columns: {
          picture: { label: 'Зураг', at: 1 },
          name: { label: 'Нэр', at: 2, filter: 'always' },
          unit: { label: 'Нэгж', at: 3 },
          saleprice: { label: 'Үнэ', at: 4 },
          code: {},
          costprice: {},
        },
      },
      // Reads the suppliers and categories already seeded to find their ids, so both tables must
      // be filled before this one.
      seed: (rows) => {
        const { digits, upTo, one } = maker(11)
        // Leads from a category to the main one over it, as from 'Будаг, лак' to 'Барилгын
        // материал'. A name may stand below one main category only, because a second entry would
        // replace the first.
        const above = new Map(categories.flatMap(([top, below]) => below.map((name) => [name, top])))
        // Finds who can deliver a category: suppliers of exactly that, and those of the whole main
        // category. For 'Будаг, лак' there are two, one of each kind. Every main category has a
        // supplier of its own, so the list is never empty for the goods above, and the id read
        // from the pick below depends on that. A new main category needs a supplier as well.
        const sellers = (category: string) =>
          rows('supplier').filter(({ field }) => field === category || field === above.get(category))
        // Leads from a name to its id, with main categories and those below them in one map. Names
        // must therefore differ across both levels, or the last one wins.
        const named = new Map(rows('productcategory').map(({ name, id }) => [name, id]))
        // Codes count from 1 and picture names from 0, so the first product is БА-001 with a
        // picture ending in -0. Reordering goods thus changes both. Prices above are in thousands,
        // so 62 is stored as 62000. The cost is a percentage of that: if upTo gives 5, it is 62 *
        // 75 * 10 = 46500. Rounding comes before the last factor, which keeps costs at multiples
        // of ten: 2.9 * 71 is 205.9, and becomes 2060. A category that is not found is stored as
        // null.
        return goods.map(([name, category, unit, price, picture], place) => ({
          code: `БА-${String(place + 1).padStart(3, '0')}`,
          barcode: `865${digits(10)}`,
          name,
          categoryid: named.get(category) ?? null,
          supplierid: one(sellers(category)).id,
          unit,
          saleprice: price * 1000,
          costprice: Math.round(price * (70 + upTo(16))) * 10,
          picture: `pictures/goods/${picture}-${place}.png`,
          isactive: '1',
          description: null,
        }))
      },
    },
  },
  lists: {
    products: {
      title: 'Бараа',
      table: 'product',
      style: { widgetconfig: productCard },
      sort: 'name asc',
      form: 'product',
      columns: {
        picture: { label: 'Зураг', at: 1 },
        name: {
          label: 'Нэр, код, баркод',
          at: 2,
          filter: 'always',
          search: "t.name || ' ' || coalesce(t.code, '') || ' ' || coalesce(t.barcode, '')",
        },
        categoryname: { label: 'Ангилал', at: 3, of: 'categoryid.name' },
        saleprice: { label: 'Үнэ', at: 4 },
        categoryid: { label: 'Ангилал', filter: 'always' },
      },
    },
    /** The same as cards side by side, and one after the other. */
    productcards: {
      title: 'Барааны зураг',
      table: 'product',
      style: { widgetconfig: pictureCard('grid', '110') },
      sort: 'name asc',
      form: 'product',
      columns: pictured,
    },
    newproducts: {
      title: 'Шинэ бараа',
      table: 'product',
      where: 't.id > (SELECT max(id) - 8 FROM product)',
      style: { widgetconfig: pictureCard('carousel', '240') },
      form: 'product',
      columns: pictured,
    },
    /** Counted rows go into the basket; the form "basketorder" makes an order of them. */
    catalog: {
      title: 'Каталог',
      table: 'product',
      style: { widgetconfig: productCard },
      sort: 'name asc',
      basket: true,
      press: [{ open: 'goods.view' }],
      buttons: [
        { label: 'Сагснаас захиалах', form: 'basketorder.insert', icon: 'fa-shopping-basket' },
        // The same behind the basket in the header, which looks among the buttons of rows.
        {
          label: 'Сагс',
          form: 'basketorder.insert',
          give: { id: 'id' },
          more: { isshowbasket: '1', themepositionno: '9' },
        },
      ],
      columns: {
        picture: { label: 'Зураг', at: 1 },
        productname: { label: 'Бараа', at: 2, of: 'name', filter: 'always' },
        unit: { label: 'Нэгж', at: 3 },
        price: { label: 'Үнэ', at: 4, of: 'saleprice' },
        quantity: basketCount,
        productid: { of: 'id' },
        name: {},
      },
    },
    categories: {
      title: 'Барааны ангилал',
      table: 'productcategory',
      theme: 'DV_theme67',
      form: 'category',
      press: [{ open: 'products', give: { categoryid: 'id' } }],
      columns: {
        ...categoryTree,
        childrecordcount: { sql: subcategories },
      },
    },
    /** The same tree in one list. */
    categorytree: {
      title: 'Ангиллын мод',
      table: 'productcategory',
      style: {
        widgetconfig: unfoldingCard,
        jsonconfig: "{ subConfig: { widget: 'DV_theme67', position: ['name'] } }",
      },
      form: 'category',
      press: [{ open: 'products', give: { categoryid: 'id' } }],
      columns: {
        ...categoryTree,
        childrecordcount: { label: 'Дэд ангилал', at: 2, sql: subcategories },
      },
    },
    suppliers: {
      title: 'Нийлүүлэгч',
      table: 'supplier',
      sort: 'name asc',
      form: 'supplier',
      columns: {
        name: { label: 'Нэр', at: 1, filter: 'always' },
        city: { label: 'Хот', at: 2 },
        phone: { label: 'Утас', at: 3 },
        field: { label: 'Чиглэл', at: 4 },
      },
    },
  },
  forms: {
    /** A product's page in the catalogue, from which it goes into the basket, too. */
    goods: {
      title: 'Бараа',
      table: 'product',
      modes: ['view'],
      viewtheme: 'BP_theme38',
      fields: {
        picture: { label: 'Зураг', type: 'image', render: 'editImage' },
        name: { label: 'Барааны нэр' },
        unit: { label: 'Хэмжих нэгж' },
        saleprice: { label: 'Зарах үнэ' },
        description: { label: 'Тайлбар', type: 'description' },
        quantity: { ...basketCount, at: undefined, render: 'bigCounterButton' },
      },
    },
    product: {
      title: 'Бараа',
      titles: { insert: 'Шинэ бараа' },
      table: 'product',
      viewtheme: 'BP_theme38',
      again: true,
      message: 'Бараа хадгалагдлаа',
      fields: {
        picture: { label: 'Зураг', type: 'image', render: 'editImage', more: { fileextension: 'jpeg' } },
        // New records are given theirs.
        code: { label: 'Код', in: ['update', 'view'] },
        name: { label: 'Барааны нэр', required: true },
        barcode: { label: 'Баркод', type: 'barcode' },
        categoryid: { label: 'Ангилал', required: true },
        supplierid: { label: 'Нийлүүлэгч', choose: 'popup' },
        unit: { label: 'Хэмжих нэгж', required: true, default: 'ш' },
        costprice: { label: 'Өртөг', width: 50 },
        saleprice: { label: 'Зарах үнэ', width: 50, required: true },
        isactive: { label: 'Идэвхтэй', default: '1' },
        description: { label: 'Тайлбар', type: 'description' },
      },
      // The cost is optional, so a product without one passes at any price. Equal amounts pass as
      // well: with a cost of 1000, a price of 1000 is accepted and 900 is refused with the
      // message. Returning undefined means there is nothing to object to.
      check: ({ saleprice, costprice }) =>
        costprice !== null && saleprice < costprice ? 'Зарах үнэ өртгөөс бага байна' : undefined,
      // Gives a new product its code, which the form does not show on insert. It changes the
      // object that was passed in and returns nothing, so the code reaches the caller only through
      // that object.
      complete: (product, { mode, find }) => {
        // An existing product keeps the code it has, or the one typed into the form on update.
        if (mode !== 'insert') return
        // Continues the pattern of the seeded codes: with 38 products stored the next is БА-039.
        // padStart only fills up and never cuts, so the number 1000 gives БА-1000. A code that is
        // already set stays, since ??= writes only over null or undefined. A count yields one row
        // even for an empty table, so the first element is there, and the first product becomes
        // БА-001.
        product.code ??= `БА-${String(Number(find('SELECT count(*) AS n FROM product')[0].n) + 1).padStart(3, '0')}`
      },
    },
    category: {
      title: 'Барааны ангилал',
      table: 'productcategory',
      fields: { name: { label: 'Нэр', required: true }, parentid: { label: 'Дээд ангилал' } },
    },
    supplier: {
      title: 'Нийлүүлэгч',
      table: 'supplier',
      viewtheme: 'BP_theme24',
      fields: {
        name: { label: 'Нэр', required: true },
        city: { label: 'Хот' },
        phone: { label: 'Утас' },
        field: { label: 'Чиглэл' },
        isactive: { label: 'Идэвхтэй', default: '1' },
      },
    },
  },
}
