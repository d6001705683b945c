import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { globValue } from '@/core/globValue'
import { loadScreen } from '@/core/screens'
import { sessionConnected } from '@/core/sessionUser'
import type { Dict, ScreenLoad } from '@/core/types'
import { equals } from '@/core/values'
import { type DataViewConfig, SelectDataViewItemBtn, selectDataViewItemList, wfmStatusSetModel } from '@/dataview'
import { drawForm, type FormSession, formOf, saveButton, saveForm, screenForm } from '@/forms'
import { field, type TestForms, testForms } from '@/forms/testForms'
import { loadPopup } from '@/forms/views/PopupForm'
import { selectItemCheckList } from '@/indicators/checklist'
import { loadSection, readSection } from '@/pages/sections'
import { callnotifProcess } from '@/session/notifications'
import { refusal, settled, success } from '@/session/testServer'
import '@/pages'

// Whatever opens a form, and whatever the form is like: which record is read, and which one is saved. Ids repeat from one kind of
// record to the other, so that a wrong one is always there.

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())

type Kind = 'order' | 'customer'
interface Shape {
  actiontype: string
  reads: boolean
  runmode?: string
  /** What this company's metadata says otherwise. */
  own?: Dict
}
type Saved = Dict<string>
let tables: Record<Kind, Saved[]>
let saveexpressionstring = ''
/** What the forms have asked for, by their kind, and what they have saved. */
let asked: [Kind, unknown][]
let saved: [Kind, Dict][]

/** A strict server: it has no record without an id, and changes none that is not there. */
const company = (shape: Shape) => {
  tables = {
    order: ['1', '2', '3'].map((id) => ({ id, name: `order ${id}`, customerid: String((Number(id) % 3) + 1) })),
    customer: ['1', '2', '3'].map((id) => ({ id, name: `customer ${id}` })),
  }
  asked = []
  saved = []
  const { answers } = forms.server
  const form = (kind: Kind) => ({
    ...{ metadataid: kind, metadatacode: `SAVE_${kind}`, processname: kind, actiontype: shape.actiontype },
    runmode: shape.runmode,
    saveexpressionstring,
    ...(shape.reads && {
      getdataprocesscode: `GET_${kind}`,
      meta_process_default_get: { 0: { code: `GET_${kind}`, fieldpath: 'id', parampath: 'id' } },
    }),
    meta_process_param_attr_link_mobile: [field('id', { isshow: '0' }), field('name'), field('orderid')],
    ...shape.own,
  })
  answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = ({ parameters }) =>
    success(form(parameters.id ?? parameters.metaDataId))
  answers.META_BUSINESS_PROCESS_LINK_WS_MOBILE_004 = answers.META_BUSINESS_PROCESS_LINK_BP_GET_004
  answers.PL_MDVIEW_004 = ({ parameters }) => success([{ id: parameters.metaDataCode }])
  answers.OMS_NOTIFICATION_GET_LIST_004 = success({ processmetadataid: 'order' })
  answers.Create_MDRM_velmorant_001 = success()
  for (const kind of ['order', 'customer'] as const) {
    answers[`GET_${kind}`] = ({ parameters: { criteria } }) => {
      const ids = Object.values<Dict>(criteria.id ?? {}).map(({ operand }) => operand)
      asked.push([kind, ids.join()])
      // Several at once are filled in as one.
      const found = ids.length > 1 ? { name: '' } : tables[kind].find((row) => row.id === ids[0])
      return found ? success(found) : refusal('Not found')
    }
    answers[`SAVE_${kind}`] = ({ parameters }) => {
      const { id, name, orderid } = parameters
      saved.push([kind, { id, name, orderid }])
      return success({ id: parameters.id ?? '9' })
    }
  }
}

const form = TYPE.PROCESS
const link = (linkmetadataid: Kind, trgparam: string, srcparam: string) => ({
  ...{ linkmetadataid, metatypeid: form, trgparam, srcparam },
})
const button = (kind: Kind, give: Dict<string> = {}) => ({
  ...{ processmetadataid: kind, metadatacode: kind, metatypeid: form, processname: kind, actiontype: 'update' },
  meta_dm_transfer_process_mobile: Object.entries(give).map(([inputparampath, viewfieldpath]) => ({
    ...{ id: inputparampath, inputparampath, viewfieldpath },
  })),
})
const list = (...DrillDown: Dict[]) =>
  ({
    ...{ isDataView: '1', metadataid: 'orders', DrillDown, Criteria: [], Style: {}, GroupLink: {} },
    ShowColumn: ['id', 'name', 'customerid'].map((path) => field(path)),
  }) as unknown as DataViewConfig
/** Order 2 is that of customer 3. */
const row = () => ({ ...tables.order[1] })
const pressed = (...given: Parameters<typeof link>) => selectDataViewItemList(row(), list(link(...given)))
const buttonOf = (kind: Kind, give: Dict<string>) => SelectDataViewItemBtn(button(kind, give), row(), list())
/** An indicator's row, whose link names what it gives. */
const linkedFrom = (linkmetadataid: Kind, trgparam: string, srcparam: string) => {
  const drilldowndtl = [{ linkmetadataid, drilldownparammap: [{ srcparam, trgparam }] }]
  const config = { ...list(), isIndicator: '1', detailinfo: [{ drilldowndtl }] } as unknown as DataViewConfig
  return selectDataViewItemList(row(), config)
}
const overTicked = (...ids: string[]) => {
  globValue.data = tables.order.map((each) => ({ ...each, checkType: ids.includes(each.id) }))
  SelectDataViewItemBtn(button('order'), undefined, list())
}
const stepOf = async (trgrecordid?: string) => {
  forms.server.answers.Get_MDRM_velmorant_004 = success({ trgrecordid })
  await selectItemCheckList({ lookupmetadataid: 'order', metatypeid: form }, { checkListParams: { srcRecordId: '1' } })
}
/** A form in a workspace of a customer. */
const tabOf = (selectedItem: Dict) => {
  const mapping = { targetmetaid: 'customer', parampath: 'id', fieldpath: 'id' }
  const wsConfig = { conf: { meta_workspace_param_map_mobile: [mapping] } }
  const item = {
    actionmetadataid: 'customer',
    actionmetatypeid: form,
    actionmetadataidws: 'ws',
    wsConfig,
    selectedItem,
  }
  return loadScreen({ item, json: selectedItem, from: 'tab' })
}

interface Way {
  /** Gives the form, or opens it as a screen. */
  open(): unknown
  kind: Kind
  /** The record that is meant; none for a new one. */
  id?: string
  /** What a new one belongs to. */
  orderid?: string
  /** It is a part of a screen, or lies over one. */
  isPart?: true
}

const ways: Record<string, Way> = {
  'a row': { open: () => pressed('order', 'id', 'id'), kind: 'order', id: '2' },
  'a row that leads to another kind': {
    open: () => pressed('customer', 'id', 'customerid'),
    kind: 'customer',
    id: '3',
  },
  'a row that has something of another kind': {
    open: () => pressed('customer', 'orderid', 'id'),
    ...{ kind: 'customer', orderid: '2' },
  },
  'a button': { open: () => buttonOf('order', { id: 'id' }), kind: 'order', id: '2' },
  'a button that leads to another kind': {
    open: () => buttonOf('customer', { id: 'customerid' }),
    ...{ kind: 'customer', id: '3' },
  },
  'a button for something of another kind': {
    open: () => buttonOf('customer', { orderid: 'id' }),
    ...{ kind: 'customer', orderid: '2' },
  },
  'a button over the list': { open: () => SelectDataViewItemBtn(button('order'), undefined, list()), kind: 'order' },
  "an indicator's row": { open: () => linkedFrom('order', 'ID', 'ID'), kind: 'order', id: '2' },
  "an indicator's row that leads to another kind": {
    open: () => linkedFrom('customer', 'ID', 'CUSTOMERID'),
    ...{ kind: 'customer', id: '3' },
  },
  'a row that says itself what it leads to': {
    open: () => {
      const own = { metadataid: 'customer', metatypeid: form, listmetadatacriteria: 'id=3' }
      return selectDataViewItemList({ ...row(), ...own }, list())
    },
    ...{ kind: 'customer', id: '3' },
  },
  'a ticked row': { open: () => overTicked('2'), kind: 'order', id: '2' },
  'a status': {
    open: () => {
      globValue.selectDataViewItemValue = row()
      wfmStatusSetModel({ wfmstatusid: '5', wfmstatusprocessid: 'order' }, list())
    },
    ...{ kind: 'order', id: '2' },
  },
  'a step': { open: () => stepOf(), kind: 'order' },
  'a step that is done': { open: () => stepOf('3'), kind: 'order', id: '3' },
  'a notice': {
    open: () => callnotifProcess({ data: { notId: '1', id: '3' } }),
    ...{ kind: 'order', id: '3' },
  },
  'the server': { open: () => loadPopup({ id: 'order', param: '3@id' }), kind: 'order', id: '3', isPart: true },
  'the script of another form': {
    open: async () => {
      saveexpressionstring = "startAfterSave callProcess('customer', 'customerid@id') endAfterSave"
      await open(ways['a row'])
      saveexpressionstring = ''
      forms.navigator.open.mockClear()
      await saveForm(screenForm())
      await settled()
      for (const log of [asked, saved]) log.length = 0
    },
    ...{ kind: 'customer', id: '3' },
  },
  'a tab': { open: () => tabOf({ id: '3' }), kind: 'customer', id: '3', isPart: true },
  'a tab that a row of another kind has opened': {
    open: () => tabOf({ ...row(), stateCriteria: { id: equals('3') } }),
    ...{ kind: 'customer', id: '3', isPart: true },
  },
  'a page': {
    open: () => loadSection(readSection({ metatypeid: form, metadataid: 'order' }), []),
    kind: 'order',
    isPart: true,
  },
  'a menu': { open: () => forms.navigator.open({ actionmetadataid: 'order', actionmetatypeid: form }), kind: 'order' },
}

let endDrawing = () => {}
/** Opens the form as a screen, as a part of one, or over it. */
const open = async (way: Way): Promise<FormSession> => {
  endDrawing()
  forms.navigator.open.mockClear()
  const load = (await way.open()) as ScreenLoad | undefined
  if (load) {
    endDrawing = drawForm(formOf(load.config))
    return formOf(load.config)
  }
  const [item, json = {}, from, criteriaDefault] = forms.navigator.open.mock.lastCall!
  await forms.show((await loadScreen({ item, json, from, criteriaDefault })) as ScreenLoad)
  return screenForm()
}

const shapes = ['insert', 'update', ''].flatMap((actiontype) =>
  [true, false].map((reads): Shape => ({ actiontype, reads })),
)

describe.each(shapes)('a form of the kind %j', (shape) => {
  beforeEach(async () => {
    await forms.reset()
    sessionConnected()
    company(shape)
  })

  test.each(Object.entries(ways))('that %s opens', async (what, way) => {
    const form = await open(way)
    const { kind, orderid } = way
    // A form that makes no new records changes the row's own where nothing else is named.
    const id = way.id ?? (shape.actiontype === 'update' ? orderid : undefined)
    // What a step has made is changed by the same form, if that can show it. Ticked rows are there for forms that read them.
    const isShown = shape.reads || what !== 'a ticked row'
    const isNew = what === 'a step that is done' ? !shape.reads : shape.actiontype === 'insert' || !isShown
    const changed = isNew ? undefined : id
    // A new record can be filled from the one that it opens from.
    const source = id ?? (shape.actiontype === 'insert' ? orderid : undefined) ?? ''
    expect(asked).toEqual(shape.reads && what !== 'a step' ? [[kind, source]] : [])
    form.data.name = 'typed'
    await saveForm(form)
    await saveButton(form)
    const sent = [kind, { id: changed, name: 'typed', orderid }]
    expect([saved, forms.told().at(-1)?.[1]]).toEqual(changed ? [[sent, sent], 'success'] : [[sent], 'savedAlready'])
  })
  test.each(Object.entries(ways).filter(([, { isPart }]) => !isPart))(
    'that %s opens, for one record after the other',
    async (_, way) => {
      company({ ...shape, runmode: 'saveadd' })
      await open(way)
      for (const name of ['first', 'second', 'third']) {
        screenForm().data.name = name
        forms.shown.mockClear()
        await saveButton(screenForm())
        // What a step has made cannot be changed by a form that does not show it.
        if (name === 'first' && forms.told()[0][1] === 'savedAlready') await forms.confirm()
        await settled()
      }
      const next = (name: string) => [way.kind, { id: undefined, name, orderid: way.orderid }]
      expect(saved.slice(1)).toEqual([next('second'), next('third')])
      expect(forms.told()).toEqual([['success', 'success']])
    },
  )
})

const asks = (...pairs: [parampath: string, fieldpath: string][]) => ({
  meta_process_default_get: pairs.map(([parampath, fieldpath]) => ({ code: 'GET_order', parampath, fieldpath })),
})
/** The same form opens from several lists, and each of them has a column of its own for the record. */
const asksByList = {
  meta_process_default_get: undefined,
  get_bp_code_multi: [
    { mainmetadataid: 'orders', metadatacode: 'GET_order', inputparampath: 'id', viewfieldpath: 'id' },
    { mainmetadataid: 'bills', metadatacode: 'GET_order', inputparampath: 'id', viewfieldpath: 'customerid' },
  ],
}
const overList = ways['a button over the list'].open
const approval = { meta_process_param_attr_link_mobile: [field('name'), field('orderid')] }

test.each<[what: string, own: Dict, open: () => unknown, read: unknown, sent: Dict]>([
  ['a new one, where the user is always asked for', asks(['id', 'id'], ['userid', 'sessionuserid']), overList, '', {}],
  ['a new one, where a type is always asked for', asks(['id', 'id'], ['typeid', '5']), overList, '', {}],
  ['a new one, where no field has what is asked for', asks(['id', 'shopid']), overList, 'shopid', {}],
  ['what is filled in for several ticked rows', asks(['id', 'id']), () => overTicked('2', '3'), '2,3', {}],
  ['an approval', approval, () => buttonOf('order', { orderid: 'id' }), '2', { orderid: '2' }],
  [
    'a list with a question of its own',
    asksByList,
    () =>
      SelectDataViewItemBtn(
        { ...button('order', { customerid: 'customerid' }), mainmetadataid: 'orders' },
        row(),
        list(),
      ),
    ...(['2', { id: '2' }] as const),
  ],
])('%s is read and saved', async (_, own, opens, read, sent) => {
  await forms.reset()
  sessionConnected()
  company({ actiontype: '', reads: true, own })
  const form = await open({ open: opens, kind: 'order' })
  form.data.name = 'typed'
  await saveForm(form)
  expect([asked, saved]).toEqual([[['order', read]], [['order', { name: 'typed', ...sent }]]])
})

test('a form that changes the record of the user is not saved without it', async () => {
  await forms.reset()
  sessionConnected()
  company({ actiontype: 'update', reads: true, own: asks(['id', 'id'], ['userid', 'sessionuserid']) })
  const form = await open(ways['a menu'])
  form.data.name = 'typed'
  await saveForm(form)
  expect(saved).toEqual([])
})
