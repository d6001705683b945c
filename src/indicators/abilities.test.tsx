import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { RenderImage } from '@/controls/display'
import { type ControlProps, type FieldPlace, PlaceContext, readField } from '@/controls/field'
import { RenderButton, RenderInput } from '@/controls/input'
import { orderBasket } from '@/core/basket'
import { url } from '@/core/config'
import { globValue } from '@/core/globValue'
import { scanQrCode } from '@/core/scanCode'
import { sessionConnected } from '@/core/sessionUser'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict, FieldMeta, ScreenLoad } from '@/core/types'
import { runDataView, sessionOf } from '@/dataview'
import { dataViewHost } from '@/dataview/list/dataViewHost'
import { column, listMetadata } from '@/dataview/testLists'
import {
  formOf,
  formPlace,
  openRow,
  pickPlace,
  rowEditorPlace,
  rowPlace,
  screenForm,
  showRowsModelPopup,
} from '@/forms'
import { offeredRows } from '@/forms/rows/layers'
import { drawForm } from '@/forms/session'
import { field, lookup, rowsGroup, type TestForms, testForms } from '@/forms/testForms'
import { FormScreen } from '@/forms/views'
import { openDocument } from '@/platform/documents'
import { openLink } from '@/platform/links'
import { currentPosition } from '@/platform/position'
import { settled, success } from '@/session/testServer'
import { runGlossary } from '.'
import { indicatorField } from './testIndicators'

jest.mock('@/platform/documents', () => ({ openDocument: jest.fn(async () => true) }))
jest.mock('@/platform/links', () => ({ ...jest.requireActual('@/platform/links'), openLink: jest.fn() }))
jest.mock('@/platform/position', () => ({ ...jest.requireActual('@/platform/position'), currentPosition: jest.fn() }))
jest.mock('@/core/scanCode', () => ({ ...jest.requireActual('@/core/scanCode'), scanQrCode: jest.fn() }))

// What a field can do, it can do wherever it stands. A new ability or a new place is a row more.

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
  url.kpiServerUrl = ''
})
afterAll(() => forms.server.close())
beforeEach(async () => {
  await forms.reset()
  sessionConnected()
  orderBasket().takeOut()
  jest.mocked(currentPosition).mockResolvedValue({ latitude: 47.9, longitude: 106.9 } as never)
})

/** The field that the ability is tried with, and the record that it stands in. */
interface Given {
  item: FieldMeta
  record: Dict
  more?: (path: string) => Dict
}
type Opened = [place: FieldPlace, item: FieldMeta]

const inForm = ({ item, more }: Given): [FieldMeta[], Dict?] => [[item, field('seen')], more?.(item.paramrealpath!)]
/** The same field in a row group. */
const inRows = ({ item, record, more }: Given): [FieldMeta[], Dict | undefined, Dict] => {
  const path = `lines.${item.paramrealpath}`
  const own = { ...item, paramrealpath: path, parampath: path }
  return [[rowsGroup('lines'), own, lookup('lines.what'), field('seen')], more?.(path), { lines: [record] }]
}
const rowField = ({ item }: Given) => ({ ...item, ...forms.fieldAt(`lines.${item.paramrealpath}`) })
const firstRow = () => globValue.data.lines[0]

/** A form that is no screen: that one has a field of the same name. */
const besideTheScreen = async (given: Given): Promise<Opened> => {
  const [fields, more] = inForm(given)
  const load = (await forms.open(fields, more, given.record))!
  await forms.open([given.item], {}, { [given.item.paramrealpath!]: 'below' }, { actionmetadataid: 'below' })
  drawForm(formOf(load.config))
  return [formPlace(formOf(load.config)), load.config.attrLink[0]]
}

const openIndicator = async (fields: FieldMeta[], record: Dict = {}) => {
  forms.server.answers.getChecklistInfo_004 = success({
    id: '5',
    crudid: '6',
    jsonconfig: JSON.stringify({ id: '5' }),
    detailmethodinfo: fields,
    relationdtl: [],
  })
  const opened = { actionmetadataid: '6', config: { indicatorid: '5' }, methodname: 'create' }
  const load = (await runGlossary(opened, {})) as ScreenLoad
  AppStore.dispatch(setConfigExpression(load))
  AppStore.dispatch(setMainData('', { ...load.data, ...record }))
}

const places: Dict<(given: Given) => Promise<Opened>> = {
  'a form': async (given) => {
    await forms.open(...inForm(given), given.record)
    return [formPlace(screenForm()), globValue.mainConfig!.attrLink[0]]
  },
  'a form on a page or in a pop-up': besideTheScreen,
  'a row of a form': async (given) => {
    await forms.open(...inRows(given))
    return [rowPlace(screenForm(), forms.fieldAt('lines'), firstRow()), rowField(given)]
  },
  'the row editor': async (given) => {
    await forms.open(...inRows(given))
    openRow(screenForm(), forms.fieldAt('lines'), 0)
    return [rowEditorPlace(screenForm()), rowField(given)]
  },
  'the list to pick rows from': async (given) => {
    const [fields, more] = inRows(given)
    await forms.open(fields, more)
    forms.server.answers.META_DATA_MOBILE_004 = success(listMetadata([column('id')]))
    forms.server.answers.PL_MDVIEW_004 = success({ 0: given.record })
    await showRowsModelPopup(screenForm(), forms.fieldAt('lines'))
    const { group, list } = offeredRows(screenForm())!
    return [pickPlace(screenForm(), group, sessionOf(list.config)!.state.rows[0]), given.item]
  },
  'a row of a list': async (given) => {
    forms.server.answers.META_DATA_MOBILE_004 = success(listMetadata([column('id')]))
    forms.server.answers.PL_MDVIEW_004 = success({ 0: given.record })
    const { config } = (await runDataView({ actionmetadataid: '5' })) as ScreenLoad
    return [dataViewHost(config).placeOf(sessionOf(config)!.state.rows[0], 0), given.item]
  },
  'the form of an indicator': async ({ item, record }) => {
    await openIndicator([indicatorField('NAME')], record)
    return [formPlace(screenForm()), item]
  },
}

interface Ability {
  item: FieldMeta
  record?: Dict
  more?: (path: string) => Dict
  control: React.ComponentType<ControlProps>
  /** What the user presses; nothing where the field does it by itself. */
  press?: string | RegExp
  isDone: (place: FieldPlace, item: FieldMeta) => unknown
  /** Where there is nothing of the kind. */
  except?: string[]
}

const button = (more: FieldMeta) => field('x', { datatype: 'button', labelname: 'Press', ...more })
const lists = ['a row of a list', 'the list to pick rows from']

const abilities: Dict<Ability> = {
  'opens its document': {
    item: field('x', { datatype: 'file', rendertype: 'image', labelname: 'Rules' }),
    record: { x: 'storage/a.pdf' },
    control: RenderImage,
    press: 'Rules',
    isDone: () => jest.mocked(openDocument).mock.lastCall?.[0].endsWith('storage/a.pdf'),
  },
  'opens the one of its files that was pressed': {
    item: field('x', { datatype: 'file', rendertype: 'multiFile' }),
    record: { x: 'storage/a.png,storage/c.xlsx' },
    control: RenderImage,
    press: 'c.xlsx',
    isDone: () => jest.mocked(openDocument).mock.lastCall?.[0].endsWith('storage/c.xlsx'),
    // Forms have those files beside their fields.
    except: [
      'a form',
      'a form on a page or in a pop-up',
      'a row of a form',
      'the row editor',
      'the form of an indicator',
    ],
  },
  'opens a web page': {
    item: field('x', { datatype: 'file', rendertype: 'image', labelname: 'Rules' }),
    record: { x: 'https://docs.company.mn/manual' },
    control: RenderImage,
    press: 'Rules',
    isDone: () => jest.mocked(openLink).mock.lastCall?.[0] === 'https://docs.company.mn/manual',
  },
  'opens its document by a button': {
    item: button({ openFile: '1', customActionButton: '1' }),
    record: { x: 'storage/b.docx' },
    control: RenderButton,
    press: 'Press',
    isDone: () => jest.mocked(openDocument).mock.lastCall?.[0].endsWith('storage/b.docx'),
  },
  'counts into the basket': {
    item: button({ rendertype: 'counterButton', usebasket: '1' }),
    record: { x: 0 },
    // As the page of a product is, for which nothing is saved.
    more: () => ({ actiontype: 'view' }),
    control: RenderButton,
    press: /Сагс|basket/i,
    isDone: () => globValue.basketItems?.length === 1 && globValue.basketItems[0].x === 1,
  },
  'takes the position, also when it is locked': {
    item: field('x', { datatype: 'coordinate_auto' }),
    more: (path) => ({ loadexpressionstring: `[${path}].disable()` }),
    control: RenderInput,
    isDone: (place, item) => readField(place, item) === '47.9, 106.9',
    // They show texts.
    except: [...lists, 'a row of a form'],
  },
  'reads a code': {
    item: { ...button({ customActionButton: '1' }), paramrealpath: 'qrButton', parampath: 'qrButton' },
    control: RenderButton,
    press: 'Press',
    isDone: (place, item) => {
      void jest.mocked(scanQrCode).mock.lastCall?.[1]?.('4006')
      return readField(place, item) === '4006'
    },
    except: ['a row of a form', 'the row editor', ...lists],
  },
  'calls a person': {
    item: button({ openCallButton: '1', customActionButton: '1' }),
    record: { employeemobile: '9911' },
    control: RenderButton,
    press: 'Press',
    isDone: () => String(jest.mocked(openLink).mock.lastCall?.[0]).endsWith(':9911'),
  },
  'calls a person by one of several buttons': {
    item: field('x', { datatype: 'button', rendertype: 'buttongroup', buttons: [button({ openCallButton: '1' })] }),
    record: { employeemobile: '8811' },
    control: RenderButton,
    press: 'Press',
    isDone: () => String(jest.mocked(openLink).mock.lastCall?.[0]).endsWith(':8811'),
  },
  'runs its script, also with the basket': {
    item: button({ usebasket: '1' }),
    more: (path) => ({ eventexpressionstring: `[${path}].change(){ [seen] = 'yes' }` }),
    control: RenderButton,
    press: 'Press',
    isDone: (place) => place.values?.().data.seen === 'yes',
    // Those of indicators come with the indicator.
    except: [...lists, 'the form of an indicator'],
  },
}

const cells = Object.entries(abilities).flatMap(([ability, { except = [] }]) =>
  Object.keys(places)
    .filter((place) => !except.includes(place))
    .map((place): [string, string] => [place, ability]),
)

test.each(cells)('in %s a field %s', async (where, what) => {
  const { item, record, more, control: Control, press, isDone } = abilities[what]
  const [place, own] = await places[where]({ item, record: { id: '9', ...record }, more })
  await render(
    <Provider store={AppStore}>
      <PlaceContext.Provider value={place}>
        <Control item={own} />
      </PlaceContext.Provider>
    </Provider>,
  )
  if (press) await fireEvent.press(screen.getByRole(/button/ as never, { name: press }))
  await act(() => settled())
  expect(isDone(place, own)).toBeTruthy()
})

test('the form of an indicator notes where its record is made also in a field that nobody sees', async () => {
  await openIndicator([
    indicatorField('NAME', { id: '1' }),
    indicatorField('AT', { id: '2', showtype: 'coordinate_auto', isrender: '0' }),
  ])
  await render(
    <Provider store={AppStore}>
      <FormScreen config={globValue.mainConfig!} />
    </Provider>,
  )
  await act(() => settled())
  expect(globValue.data.at).toBe('47.9, 106.9')
  expect([screen.queryByTestId('at'), screenForm().hasUnsaved()]).toEqual([null, false])
})
