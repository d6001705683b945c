import type { Dict, ExpressionState } from '@/core/types'
import { checkDisabled, checkIsShow } from './state'

const field = (path: string, more: Dict = {}) => ({ parampath: path, paramrealpath: path, ...more })
const row = { rowsIndex: 1 }
const fact = field('x', { actionmetadataid: 'dataStandart', columnnamepath: 'Rows.Qty' })

test.each<[string, ReturnType<typeof field>, ExpressionState | undefined, Dict | undefined, boolean]>([
  ['an empty state', field('a'), {}, undefined, true],
  ['no state', field('a'), undefined, row, true],
  ['hidden', field('Amount'), { amounthideShow: 'hide' }, undefined, false],
  ['shown in a hidden group', field('g.a'), { ghideShow: 'hide', g: { ahideShow: 'show' } }, undefined, true],
  ['silent in a hidden group', field('g.a'), { ghideShow: 'hide', g: {} }, undefined, true],
  ['another text in a hidden group', field('g.a'), { ghideShow: 'hide', g: { ahideShow: 'x' } }, undefined, false],
  ['a column hidden for all rows', field('Rows.Qty'), { rows: { qtyhideShow: 'hide' } }, row, false],
  ['a row with a say of its own', field('rows.qty'), { rows: { qtyhideShow: 'hide', 1: {} } }, row, true],
  [
    'a column hidden for all rows, in one whose own rows scripts have dealt with',
    field('rows.qty'),
    { rows: { qtyhideShow: 'hide', 1: { lines: { 0: { qtyhideShow: 'show' } } } } },
    row,
    false,
  ],
  [
    'a column hidden for all rows, in one whose list a script has narrowed',
    field('rows.qty'),
    { rows: { qtyhideShow: 'hide', 1: { kindlookupCriteria: { type: '1' } } } },
    row,
    true,
  ],
  ['a cell hidden', field('rows.qty'), { rows: { 1: { qtyhideShow: 'hide' } } }, row, false],
  ['a group that is no record', field('rows.qty'), { rows: 'hide' }, row, true],
  ['a fact in a row', fact, { rows: { 1: { qtyhideShow: 'hide' } } }, row, false],
  ['a fact outside of rows', fact, { xhideShow: 'hide' }, undefined, false],
])('shown: %s', (_, meta, state, record, shown) => {
  expect(checkIsShow(meta, state, record)).toBe(shown)
})

test.each<[string, ReturnType<typeof field>, ExpressionState | undefined, Dict | undefined, boolean]>([
  ['an empty state', field('a'), {}, undefined, true],
  ['locked', field('Amount'), { amountdisable: 'disable' }, undefined, false],
  ['unlocked', field('amount'), { amountdisable: 'enable' }, undefined, true],
  ['a column locked for all rows', field('rows.qty'), { rows: { qtydisable: 'disable', 1: {} } }, row, true],
  ['a cell locked', field('rows.qty'), { rows: { 1: { qtydisable: 'disable' } } }, row, false],
])('editable: %s', (_, meta, state, record, editable) => {
  expect(checkDisabled(meta, state, record)).toBe(editable)
})
