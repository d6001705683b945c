import type { Dict, FieldMeta } from '@/core/types'
import { field, lookup, rowsGroup } from '@/forms/testForms'
import { chance } from '@/forms/testTime'

// For tests: an order, whose form can be written in thousands of ways, and what it means in plain words.

const numbers = [1, 2, 3, 4]
/** Columns of lists are called like fields of the form: that must not matter. */
export const orderedGoods = numbers.map((n) => ({
  ...{ id: `${n}`, name: `Good ${n}`, price: `${n * 10}`, tag: `g${n}` },
  ...{ kind: n % 2 ? 'a' : 'b', customer: 'c3', discount: '7', total: '1' },
}))
const customers = numbers.slice(0, 3).map((n) => ({
  ...{ id: `c${n}`, name: `Customer ${n}`, discount: n === 2 ? '' : `${n}` },
  ...{ price: '5', item: '4' },
}))
/** Sizes of different goods have the same ids. */
const sizes = ['s1', 's2', 'l2', 'l3'].map(([id, good], at) => ({ id, good, name: id, extra: `${at + 1}` }))
const kinds = ['a', 'b', 'c'].map((id) => ({ id, name: `Kind ${id}`, note: 'x' }))
export const orderLists: Dict<Dict[]> = { goods: orderedGoods, customers, sizes, kinds }

export const number = (value: unknown) => Number(value || 0)
export const goodOf = (id: unknown) => orderedGoods.find((each) => each.id === id)
const sizeOf = (row: Dict) => sizes.find(({ id, good }) => id === row.size && good === row.item)
export const giftsFor = (customer: unknown) => (customer ? [{ name: `Gift ${customer}` }, { name: 'Card' }] : [])

const texts = (names: string, more: FieldMeta = {}) => names.split(' ').map((name) => field(name, more))
const list = (path: string, lookupmetadataid: string, more: FieldMeta = {}) =>
  lookup(path, { lookupmetadataid, ...more })

/** The form in one of the ways in which administrators write it. */
export const orderForm = (seed: number) => {
  const any = chance(seed * 31 + 7)
  const one = <Way>(...ways: Way[]): Way => ways[any(ways.length)]
  const has = {
    source: one('process', 'process', 'section', 'indicator'),
    server: one('texts', 'numbers', 'nulls', 'lists', 'without what is empty'),
    /** Everything is worked out again whenever rows have come or gone; else only what has changed. */
    worksOutAgain: one(true, false),
    sizes: one(true, false),
    /** Reckons with the chosen size itself, not with what was noted of it. */
    readsSize: one(true, false),
    defaultQty: one(true, false),
    parts: one(true, false),
    cells: one(true, true, false),
    kindsOfGoods: one(true, false),
    duties: one(true, false),
    gifts: one('', 'list', 'data', 'one by one'),
    /** Goods that are there already are not added a second time. */
    tidies: one(true, false),
    /** The rows can be taken over into another group, as they are then. */
    copies: one(true, false),
    /** Discounts and prices are given only to who wants them. */
    asks: one(true, false),
  }
  const ofItem = (column: string) =>
    one(
      `getLookupFieldValue('dtl.item', '${column}')`,
      `runprocessvalue('GOOD_004', 'dtl.item@id', '${column}')`,
      `runprocessvalue('GOOD', 'dtl.item@item', '${column}')`,
    )
  const extra = has.sizes && has.readsSize ? "getLookupFieldValue('dtl.size', 'extra')" : '[dtl.extra]'
  const line = one(
    `[dtl.sum] = num([dtl.qty]) * (num([dtl.price]) + num(${extra}) - num([discount]));`,
    `var q = num([dtl.qty]); var p = num([dtl.price]); var e = num(${extra}); [dtl.sum] = q * (p + e - num([discount]));`,
  )
  const totals = one(
    "[total] = sum([dtl.sum]); [count] = getDetailRowCount('dtl');",
    "var t = 0; for (var i = 0; i < getDetailRowCount('dtl'); i++) { t += num(getRowsIndexValue('dtl', i).sum); } [total] = t; [count] = i;",
    "[total] = 0; [count] = 0; repeatFunction('dtl', 'add');",
  )
  const gifts = {
    '': '',
    list: "fillGroupByDv('GIFTS', 'gifts', 'customer@customer', 'name@gifts.name', 'empty');",
    data: "detailRowsRemove('gifts'); if ([customer] != '') { fillGroupByData([].concat({ name: 'Gift ' + [customer] }, { name: 'Card' }), 'gifts', '', '', 'empty'); }",
    'one by one':
      "detailRowsRemove('gifts'); if ([customer] != '') { [gift] = 'Gift ' + [customer]; addrowmobile('gifts', 'gift@gifts.name'); [gift] = 'Card'; addrowmobile('gifts', 'gift@gifts.name'); }",
  }[has.gifts]
  const wanted = (take: string) =>
    has.asks ? `showConfirm('warning', 'Do you want it?', '', '${take}');` : `${take}();`
  const again = `repeatFunction('dtl', 'state'); repeatFunction('dtl', 'line'); ${has.parts ? "repeatFunction('dtl', 'weigh');" : ''}`
  const scripts = {
    varfncexpressionstring: `
      var ready = '';
      function num(v){ return v == null || v === '' ? 0 : t2number(String(v)); }
      function add(){ [total] = num([total]) + num([dtl.sum]); [count] = num([count]) + 1; }
      function line(){ ${line} }
      function state(){
        if ([dtl.item] == '2') { [dtl.note].required(); [dtl.price].disable(); [dtl.hint].hide(); }
        else { [dtl.note].nonrequired(); [dtl.price].enable(); [dtl.hint].show(); }
      }
      function totals(){ ${totals} }
      function takeDiscount(){ [discount] = getLookupFieldValue('customer', 'discount'); all(); }
      function takePrice(){ [dtl.price] = ${ofItem('price')}; line(); totals(); }
      function all(){ repeatFunction('dtl', 'line'); totals(); }
      function cost(){ if ([dtl.price] == '') { [dtl.price] = ${ofItem('price')}; } }
      function weigh(){ var w = 0; for (var at in [dtl.parts]) { w += num([dtl.parts][at].n); } [dtl.weight] = w; }`,
    loadexpressionstring: `
      ${has.worksOutAgain ? again : `if (ready == '') { ready = '1'; ${again} }`}
      ${has.parts ? '[weight] = sum([dtl.weight]);' : ''} totals();`,
    eventexpressionstring: `
      [customer].change(){ ${gifts} ${wanted('takeDiscount')} };
      [discount].change(){ all(); };
      [dtl.item].change(){
        ${wanted('takePrice')} ${has.defaultQty ? "if ([dtl.qty] == '') { [dtl.qty] = '1'; }" : ''}
        state(); ${one('line(); totals();', 'all();', "[dtl.qty].trigger('change');")}
      };
      [dtl.size].change(){ [dtl.extra] = getLookupFieldValue('dtl.size', 'extra'); line(); totals(); };
      [dtl.qty, dtl.price].change(){ ${one('line(); totals();', 'all();')} };
      [dtl.parts.n].change(){ weigh(); };
      [kinds].change(){ transferSplitValueToDtlFunction('kinds', 'duties', 'kind'); };
      [copy].click(){ detailRowsRemove('copies'); fillGroupByData([dtl], 'copies', '', '', 'empty'); };
      [add].click(){
        addrowmobile('dtl', 'item@dtl.item|qty@dtl.qty|tag@dtl.tag');
        ${has.tidies ? "removeDuplicateRows('dtl', 'item');" : ''}
        repeatFunction('dtl', 'cost'); repeatFunction('dtl', 'state'); all();
      };`,
    saveexpressionstring: !has.worksOutAgain
      ? ''
      : one('', 'all(); if (num([count]) > 100) { message(A, B); return false; }'),
    jsonconfig: one('', "{runLoadExpression:'1'}"),
    lookupparamconfig: {
      0: { fieldpath: 'dtl.size', parampath: 'dtl.item', parammetadatacode: 'good' },
      1: { fieldpath: 'dtl.item', parampath: 'sort', parammetadatacode: 'kind' },
    },
  }
  const fields: FieldMeta[] = [
    ...texts('id note discount gift total count weight qty tag'),
    ...[list('customer', 'customers'), list('item', 'goods'), field('add', { datatype: 'button' })],
    ...(has.kindsOfGoods ? texts('sort') : []),
    ...one(texts('price sum name kind'), []),
    ...[rowsGroup('dtl'), field('dtl.id', { isshow: '0' }), list('dtl.item', 'goods')],
    ...texts('dtl.tag dtl.qty dtl.price dtl.note dtl.hint'),
    ...texts('dtl.extra dtl.sum', { isshow: one('1', '0') }),
    ...(has.sizes ? [list('dtl.size', 'sizes')] : []),
    ...(has.parts
      ? [field('dtl.weight'), rowsGroup('dtl.parts'), field('dtl.parts.id', { isshow: '0' }), field('dtl.parts.n')]
      : []),
    ...(has.duties ? [list('kinds', 'kinds', { choosetype: 'multi' }), rowsGroup('duties')] : []),
    ...(has.duties ? [field('duties.id', { isshow: '0' }), list('duties.kind', 'kinds'), field('duties.who')] : []),
    ...(has.copies ? [field('copy', { datatype: 'button' }), rowsGroup('copies'), list('copies.item', 'goods')] : []),
    ...(has.copies ? texts('copies.qty copies.tag') : []),
    ...(has.gifts ? [rowsGroup('gifts'), field('gifts.name')] : []),
  ]
  return { has, fields, scripts }
}
export type OrderForm = ReturnType<typeof orderForm>

/** The order as its user means it. */
export interface Order {
  head: Dict
  dtl: Dict[]
  duties: Dict[]
  copies: Dict[]
}

export const firstOrder = (): Order => ({
  head: { id: '9', note: 'old', customer: 'c1', discount: '1' },
  dtl: [
    { id: 'k1', tag: 'k1', item: '1', qty: '2', price: '10', sum: '18' },
    { id: 'k2', tag: 'k2', item: '2', qty: '3', price: '25', sum: '72', note: 'n' },
    { id: 'k3', tag: 'k3', item: '3', qty: '1', price: '30', sum: '29' },
  ],
  duties: [],
  copies: [],
})

/** What it means when the user gives a value to a field of a row. */
export const meantInRow = ({ has }: OrderForm, row: Dict, name: string, value: string) => {
  row[name] = value
  if (name === 'item') {
    row.price = goodOf(value)?.price ?? ''
    if (has.defaultQty && !row.qty) row.qty = '1'
    // Without an item all sizes are offered, and the chosen one stays.
    if (value && row.size && !sizeOf(row)) Object.assign(row, { size: '', extra: '' })
    if (value) row.sizeExtra = sizeOf(row)?.extra
  }
  if (name === 'size') {
    row.sizeExtra = row.extra = sizeOf(row)?.extra ?? ''
    row.hadSize ||= value
  }
}

/** The same for a field of the form. */
export const meantInHead = (form: OrderForm, order: Order, name: string, value: string) => {
  const { head, dtl, duties } = order
  head[name] = value
  if (name === 'customer') head.discount = customers.find(({ id }) => id === value)?.discount ?? ''
  if (name === 'sort')
    for (const row of dtl.filter(({ item }) => value && item && goodOf(item)!.kind !== value)) {
      meantInRow(form, row, 'item', '')
      // What was chosen within the goods goes with them.
      Object.assign(row, { size: '', extra: '' })
    }
  const chosen = value.split(',').filter(Boolean)
  if (name === 'kinds') order.duties = chosen.map((kind) => duties.find((duty) => duty.kind === kind) ?? { kind })
}

/** What servers leave out says no more than what is empty, and numbers no more than texts. */
export const told = (record: Dict): Dict =>
  Object.fromEntries(
    Object.entries(record)
      .filter(([name, value]) => !name.endsWith('_desc') && !['', '0', 'null', 'undefined'].includes(String(value)))
      .sort(([one], [other]) => (one < other ? -1 : 1))
      .map(([name, value]) => [name, String(value)]),
  )

/** What has to be saved. */
export const expected = ({ has, fields }: OrderForm, { head, dtl, duties, copies }: Order) => {
  const paths = new Set(fields.map(({ paramrealpath }) => paramrealpath))
  const added = (values: unknown[] = []) => values.reduce((sum: number, value) => sum + number(value), 0)
  const rows = dtl.map((row): Dict => {
    const extra = has.sizes && has.readsSize ? row.size && row.sizeExtra : row.extra
    const sum = number(row.qty) * (number(row.price) + number(extra) - number(head.discount))
    return { ...row, sum, weight: added(row.parts) }
  })
  const [total, weight] = ['sum', 'weight'].map((name) => added(rows.map((row) => row[name])))
  return {
    head: told({ ...head, total, weight, count: rows.length }),
    dtl: rows.map((row) => told(Object.fromEntries(Object.entries(row).filter(([name]) => paths.has(`dtl.${name}`))))),
    duties: duties.map(told),
    // Of an empty row nothing is sent.
    copies: copies.map(({ item, qty, tag }) => told({ item, qty, tag })).filter((row) => Object.keys(row).length),
    gifts: has.gifts ? giftsFor(head.customer) : [],
  }
}

/** What the server has by now, in the same shape. New rows have ids that nobody could know. */
export const asSaved = (record: Dict) => {
  const { dtl, duties, copies, gifts, gift, copy, add, indicatorId, crudIndicatorId, ...head } = record
  const row = ({ id, parts, ...more }: Dict) =>
    told({ ...more, id: /^k[123]$/.test(id) ? id : '', parts: parts?.map(({ n }: Dict) => n) })
  return {
    head: told(head),
    dtl: dtl.map(row),
    duties: duties.map(row),
    copies: copies.map(row),
    gifts: gifts.map(({ name }: Dict) => ({ name })),
  }
}
