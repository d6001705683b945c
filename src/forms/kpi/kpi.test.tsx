import { render, screen } from '@testing-library/react-native'
import '@/controls'
import { PlaceContext } from '@/controls/field'
import { RenderRadio } from '@/controls/input'
import { loadRows } from '@/controls/input/lookup/rows'
import { globValue } from '@/core/globValue'
import type { Dict } from '@/core/types'
import { readPath } from '@/core/values'
import { success } from '@/session/testServer'
import { formOf, refreshForm, saveButton, screenForm } from '..'
import { kpiPlace } from '../places'
import { field, rowsGroup, type TestForms, testForms } from '../testForms'
import { showKpi } from './functions'
import { allFacts, type KpiFact, pagesOf } from './template'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())
beforeEach(() => forms.reset())

const fact = (parampath: string, more: Dict = {}) => ({
  id: parampath,
  parampath,
  showtype: 'text',
  templatedtlid: '7',
  ...more,
})
const indicator = (code: string, facts: Dict[], more: Dict = {}) => ({
  indicatorcode: code,
  indicatorid: code,
  kpitemplatedtlfact: facts,
  ...more,
})
const templateIs = (pages: Dict[]) => {
  forms.server.answers.mobKpiTemplateGetDV_004 = success({ id: '3', kpitemplate: { ...pages } })
}
const names = ['id', 'indicatorid', 'templatedtlid', 'roottemplateid', 'dimensionid', 'score', 'grade']
const fields = [
  field('kpitemplateid', { isshow: '0' }),
  rowsGroup('kpidmdtl'),
  rowsGroup('kpidmmart'),
  ...names.map((name) => field(`kpidmdtl.${name}`)),
  ...['id', 'total'].map((name) => field(`kpidmmart.${name}`)),
]
const open = (record: Dict, load = '') => {
  forms.server.answers.GET_004 = success({ id: '9', kpitemplateid: '3', ...record })
  return forms.open(fields, {
    actiontype: 'update',
    getdataprocesscode: 'GET_004',
    loadexpressionstring: `showKpi(1);${load}`,
  })
}
const cells = (template = globValue.KpiConfig) => allFacts(pagesOf(template))
const answers = (template?: Dict) => cells(template).map(({ defaultvalue }) => defaultvalue)
const fill = (cell: KpiFact, value: unknown) => kpiPlace(screenForm(), cell, '').commit(cell, { defaultvalue: value })
const saved = () => forms.sent().find(([command]) => command === 'SAVE_001')?.[1]

const savedRow = { id: '901', templatedtlid: '7', indicatorid: 'Sales', score: '50', grade: '2' }
test.each([
  ['a record', { 0: savedRow }],
  ['a list', [savedRow]],
])('what was saved as %s is shown, with names; what users and scripts fill in goes with it', async (_, rows) => {
  templateIs([
    {
      kpitemplatefact: [fact('Score', { defaultvalue: '5' })],
      kpitemplateindicator: [
        indicator('Sales', [fact('SCORE'), fact('grade', { showtype: 'combo', lookupmetadataid: 'list' })]),
        indicator('plan', [fact('score'), fact('grade')]),
      ],
    },
  ])
  await open({ kpidmdtl: rows }, "setkpival('plan.grade', 'good'); kpidisable('plan.grade');")
  expect(answers()).toEqual(['50', '2', '5', 'good'])
  const [score, grade, , locked] = cells()
  expect([grade.defaultvaluecombo.name, locked.isLocked, screenForm().hasUnsaved()]).toEqual(['B', true, false])

  await fill(score, '60')
  expect(screenForm().hasUnsaved()).toBe(true)
  await saveButton(screenForm())
  const common = { roottemplateid: '3', templatedtlid: '7' }
  expect(saved()!.kpidmdtl).toEqual({
    0: { ...common, id: '901', indicatorid: 'Sales', score: '60', grade: '2' },
    1: { ...common, indicatorid: 'plan', score: '5', grade: 'good' },
  })
})

test('reading the record again leaves answers that are not saved yet', async () => {
  templateIs([{ kpitemplateindicator: [indicator('a', [fact('score'), fact('grade')])] }])
  await open({})
  await fill(cells()[0], '7')
  await refreshForm(globValue.mainConfig!)
  expect(answers()).toEqual(['7', ''])
})

test('answers are saved also when the record was read again after a script had shown their template', async () => {
  templateIs([{ kpitemplateindicator: [indicator('a', [fact('score')])] }])
  const kpidmdtl = [{ id: '901', templatedtlid: '7', indicatorid: 'a', score: '5' }]
  forms.server.answers.GET_004 = success({ id: '9', kpitemplateid: '3', kpidmdtl })
  await forms.open(fields, { actiontype: 'update', getdataprocesscode: 'GET_004' })
  await showKpi(screenForm(), '1')
  await refreshForm(globValue.mainConfig!)
  await fill(cells()[0], '7')
  await saveButton(screenForm())
  expect(saved()!.kpidmdtl[0]).toMatchObject({ id: '901', score: '7' })
})

test.each([
  ['load text', { loadexpressionstring: 'showKpi(1)' }],
  ['user', { eventexpressionstring: '[kpitemplateid].change(){ showKpi(1) }' }],
])(
  'answers come back with their form when the phone has ended the app, also where the %s shows them',
  async (_, script) => {
    templateIs([{ kpitemplateindicator: [indicator('a', [fact('score')])] }])
    await forms.open(fields, script, { kpitemplateid: '3' })
    if ('eventexpressionstring' in script) await forms.change('kpitemplateid', '3')
    await fill(cells()[0], '7')
    forms.endApp()
    await forms.signIn()
    expect(answers()).toEqual(['7'])
    await saveButton(screenForm())
    expect(saved()!.kpidmdtl[0]).toMatchObject({ score: '7' })
  },
)

test('a template can have one record for all its answers', async () => {
  const choice = fact('score', { showtype: 'combo', lookupmetadataid: 'list' })
  templateIs([{ typecode: '2', kpitemplateindicator: [indicator('a', [choice], { columnname: 'TOTAL' })] }])
  await open({ kpidmmart: { 0: { id: '8', total: '1' } } })
  expect([answers(), cells()[0].defaultvaluecombo.name]).toEqual([['1'], 'A'])
  await fill(cells()[0], '3')
  await saveButton(screenForm())
  expect(saved()).toMatchObject({ kpidmmart: { 0: { id: '8', total: '3' } } })
})

test.each([
  ['its own row', {}, { kpidmdtl: { 0: { ...savedRow, indicatorid: 'a', score: '' } } }],
  ['one record with the others', { typecode: '2' }, { kpidmmart: { 0: { id: '8', total: '' } } }],
])('an answer that was saved as empty stays so, whatever its page begins with, in %s', async (_, kind, record) => {
  const kpitemplatefact = [fact('score', { defaultvalue: '5' })]
  const kpitemplateindicator = [indicator('a', [fact('score')], { columnname: 'TOTAL' })]
  templateIs([{ ...kind, kpitemplatefact, kpitemplateindicator }])
  await open(record)
  expect(answers()).toEqual([''])
})

test('a cell offers what the template says, also from a list that is only asked when it opens', async () => {
  const choice = fact('grade', { showtype: 'popup', lookupmetadataid: 'list', lookupcriteria: 'ID=2' })
  templateIs([{ kpitemplateindicator: [indicator('a', [choice])] }])
  await open({})
  const [cell] = cells()
  expect(await loadRows(kpiPlace(screenForm(), cell, ''), cell)).toMatchObject([{ name: 'B' }])
})

test('where a server writes numbers, 0 is a default and an answer like others', async () => {
  const cells = [fact('score', { defaultvalue: 0 }), fact('score', { defaultvalue: '7' })]
  const page = { typecode: '2', kpitemplatefact: [fact('score', { defaultvalue: '5' })] }
  const indicators = [indicator('a', [cells[0]]), indicator('b', [cells[1]], { columnname: 'TOTAL' })]
  templateIs([{ ...page, kpitemplateindicator: indicators }])
  await open({ kpidmmart: { 0: { id: '8', total: 0 } } })
  expect(answers()).toEqual([0, 0])
})

test('all rows of its list are offered, also the one whose id is the number 0', async () => {
  forms.server.answers.PL_MDVIEW_004 = success({ 0: { id: 0, name: 'None' }, 1: { id: 1, name: 'Some' } })
  templateIs([{ kpitemplateindicator: [indicator('a', [fact('a', { showtype: 'radio', lookupmetadataid: 'list' })])] }])
  await open({})
  const [cell] = cells()
  await render(
    <PlaceContext.Provider value={kpiPlace(screenForm(), cell, '')}>
      <RenderRadio item={cell} />
    </PlaceContext.Provider>,
  )
  expect(screen.getAllByRole('radio')).toHaveLength(2)
})

test('a 0 that a script has worked out is an answer', async () => {
  templateIs([{ kpitemplateindicator: [indicator('a', [fact('score')])] }])
  const required = fields.map((each) => (each.paramrealpath === 'kpidmdtl.score' ? { ...each, isrequired: '1' } : each))
  await forms.open(
    required as never,
    { loadexpressionstring: "showKpi(1); setkpival('a.score', 0)" },
    { kpitemplateid: '3' },
  )
  await saveButton(screenForm())
  expect(saved()).toMatchObject({ kpidmdtl: { 0: { score: '0' } } })
})

test('a row has a template of its own, asked for once; the form behind it is not the one that is filled in', async () => {
  templateIs([{ kpitemplateindicator: [indicator('a', [fact('score')])] }])
  await forms.open(
    [rowsGroup('dtl'), rowsGroup('dtl.kpidmdtl'), field('dtl.kpidmdtl.score')],
    {},
    {
      dtl: { 0: { kpitemplateid: '3' }, 1: { kpitemplateid: '3' } },
    },
  )
  const form = formOf(globValue.mainConfig!)
  const row = readPath(form.data, 'dtl.1')
  await showKpi(form, '2', row)
  await fill(cells(row.kpidmdtl.kpiConfig)[0], '4')
  await showKpi(form, 2, row)
  expect(answers(row.kpidmdtl.kpiConfig)).toEqual(['4'])
  expect(forms.sent()).toHaveLength(1)
  await saveButton(form)
  expect(saved()!.dtl).toEqual({
    1: { kpidmdtl: { 0: { roottemplateid: '3', indicatorid: 'a', templatedtlid: '7', score: '4' } } },
  })
})

test('when a script has chosen another template for a row, that is the one that is shown and saved', async () => {
  forms.server.answers.mobKpiTemplateGetDV_004 = ({ parameters: { id } }: Dict) =>
    success({ id, kpitemplate: [{ kpitemplateindicator: [indicator(`of ${id}`, [fact('score')])] }] })
  const row: Dict = { kpitemplateid: '301' }
  const fields = [rowsGroup('dtl'), rowsGroup('dtl.kpidmdtl'), field('dtl.kpidmdtl.score')]
  await forms.open(fields, {}, { dtl: { 0: row } })
  const form = formOf(globValue.mainConfig!)
  const own = readPath(form.data, 'dtl.0')
  for (const id of ['301', '302']) {
    own.kpitemplateid = id
    await showKpi(form, '2', own)
    await fill(cells(own.kpidmdtl.kpiConfig)[0], id)
  }
  await saveButton(form)
  expect(saved()!.dtl[0].kpidmdtl).toEqual({
    0: { roottemplateid: '302', indicatorid: 'of 302', templatedtlid: '7', score: '302' },
  })
})

test.each([
  ['rows', '1', { 0: { roottemplateid: '4', indicatorid: 'of 4', templatedtlid: '7', score: '2' } }],
  ['one record', '2', undefined],
])('a stored record whose next template gives %s keeps no answers to the one before', async (_, typecode, left) => {
  forms.server.answers.mobKpiTemplateGetDV_004 = ({ parameters: { id } }: Dict) => {
    const asked = indicator(`of ${id}`, [fact('score')], { columnname: 'TOTAL' })
    return success({ id, kpitemplate: [{ typecode: id === '4' ? typecode : '1', kpitemplateindicator: [asked] }] })
  }
  const answer = (indicatorid: string) => ({ roottemplateid: '3', templatedtlid: '7', indicatorid, score: '1' })
  await open({ kpidmdtl: { 0: { id: '901', ...answer('of 3') }, 1: { id: '902', ...answer('more') } } })
  await forms.change('kpitemplateid', '4')
  await showKpi(screenForm(), '1')
  await fill(cells()[0], '2')
  await saveButton(screenForm())
  expect(saved()!.kpidmdtl).toEqual(left)
})

test('without a row of the form, the row of the list below gets no grid', async () => {
  templateIs([{ kpitemplateindicator: [indicator('a', [fact('score')])] }])
  const listRow = { id: '9' }
  forms.navigator.screenBelow.mockReturnValue({ selectDataViewItemValue: listRow })
  await open({})
  const form = screenForm()
  globValue.selectDataViewItemValue = listRow
  await showKpi(form, '2')
  expect(listRow).toEqual({ id: '9' })
  const row: Dict = { kpitemplateid: '3' }
  globValue.selectDataViewItemValue = row
  await showKpi(form, '2')
  expect(row.kpidmdtl.kpiConfig).toBeDefined()
  forms.navigator.screenBelow.mockReturnValue(undefined)
})

test('a text of the template that fails is told, and the grid is shown', async () => {
  templateIs([{ varfncexpressionstring: 'noSuchThing()', kpitemplateindicator: [indicator('a', [fact('score')])] }])
  await open({})
  expect([forms.told(), cells().length]).toEqual([[[expect.stringContaining('noSuchThing'), 'KPI Expression']], 1])
})
