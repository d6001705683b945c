import { globValue } from '@/core/globValue'
import type { Dict } from '@/core/types'
import { success } from '@/session/testServer'
import {
  addRow,
  comboCheckItemProcess,
  deleteRowsColumn,
  leaveAddRows,
  openNewRow,
  openRow,
  ownRowFor,
  pickPlace,
  rowEditorPlace,
  rowPlace,
  rowsOf,
  saveButton,
  screenForm,
  showRowsModelPopup,
} from '..'
import { field, lookup, rowsGroup, type TestForms, testForms } from '../testForms'
import { chance } from '../testTime'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())
beforeEach(() => forms.reset())

const open = async () => {
  forms.server.answers.META_DATA_MOBILE_004 = success({
    meta_group_grid_options_mobile: {},
    meta_group_link_mobile: { metadataid: 'list' },
    meta_group_config_mobile: {},
  })
  const known = { 0: { id: 'k0', qty: '100' }, 3: { id: 'k1', qty: '101' }, 9: { id: 'k2', qty: '102' } }
  forms.server.answers.GET_004 = success({ dtl: known })
  const fields = [field('dtl.id', { isshow: '0' }), lookup('dtl.item'), field('dtl.qty'), field('dtl.sum')]
  await forms.open([field('total'), rowsGroup('dtl'), ...fields], {
    actiontype: 'update',
    getdataprocesscode: 'GET_004',
    varfncexpressionstring: 'function double(){ [dtl.sum] = [dtl.qty] * 2 }',
    loadexpressionstring: "repeatFunction('dtl', 'double'); [total] = sum([dtl.qty])",
    eventexpressionstring: '[dtl.qty].change(){ double(); [total] = sum([dtl.qty]) }',
  })
  return Object.values<Dict>(known)
}

test.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'what is saved is what is shown, whatever was done to the rows (%i)',
  async (seed) => {
    let expected = await open()
    const group = forms.fieldAt('dtl')
    const any = chance(seed)
    const removed: string[] = []
    const done: string[] = []
    let last = 200
    const write = (place: ReturnType<typeof rowPlace>) => {
      const value = String(++last)
      // Nobody waits for scripts before the next press.
      void place.commit(forms.fieldAt('dtl.qty'), { qty: value })
      return value
    }
    const ways: Record<string, (at: number) => unknown> = {
      add: async () => {
        openNewRow(screenForm(), group)
        expected.push({ qty: write(rowEditorPlace(screenForm())) })
        await addRow(screenForm())
      },
      'give up': async () => {
        openNewRow(screenForm(), group)
        write(rowEditorPlace(screenForm()))
        await leaveAddRows(screenForm(), group)
      },
      edit: async (at) => {
        openRow(screenForm(), group, at)
        expected[at] = { ...expected[at], qty: write(rowEditorPlace(screenForm())) }
        await addRow(screenForm())
      },
      'type in the row': (at) => {
        const qty = write(rowPlace(screenForm(), group, rowsOf(globValue.data.dtl)[at]))
        expected[at] = { ...expected[at], qty }
      },
      remove: async (at) => {
        await deleteRowsColumn(screenForm(), at, group)
        const [{ id }] = expected.splice(at, 1)
        if (String(id).startsWith('k')) removed.push(id)
      },
      pick: async () => {
        await showRowsModelPopup(screenForm(), group)
        for (const row of [any(3), any(3), any(3)].map((at) => globValue.rowsconfigData.data[at])) {
          const checkType = !ownRowFor(screenForm(), row, group)
          void comboCheckItemProcess(screenForm(), { ...row, checkType }, group)
          if (checkType) expected.push({ id: row.id, item: row.id, qty: write(pickPlace(screenForm(), group, row)) })
          else expected = expected.filter(({ item }) => item !== row.id)
        }
        await leaveAddRows(screenForm(), group)
      },
    }
    for (let step = 0; step < 14; step++) {
      const names = expected.length ? Object.keys(ways) : ['add', 'pick']
      const name = names[any(names.length)]
      done.push(name)
      await ways[name](any(expected.length))
    }

    await saveButton(screenForm())
    const [, { dtl, total }] = forms.sent().at(-1)!
    const isGone = ({ rowstate }: Dict) => rowstate === 'removed'
    const sent = rowsOf(dtl)
    const shown = sent.filter((row) => !isGone(row)).map(({ id, item, qty, sum }) => [id, item, qty, sum])
    expect({ done, shown, gone: sent.filter(isGone).map(({ id }) => id) }).toEqual({
      done,
      shown: expected.map(({ id, item, qty }) => [id, item, qty, String(qty * 2)]),
      gone: removed,
    })
    expect({ done, total }).toEqual({ done, total: String(expected.reduce((sum, { qty }) => sum + Number(qty), 0)) })
  },
)
