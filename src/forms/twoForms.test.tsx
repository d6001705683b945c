import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import '@/controls'
import { globValue } from '@/core/globValue'
import { navigationRef } from '@/core/navigationRef'
import { sessionConnected } from '@/core/sessionUser'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict } from '@/core/types'
import { stopInterval } from '@/core/values'
import { settled, success, until } from '@/session/testServer'
import { addRow, formOf, openNewRow, refreshForm, resumeRows, rowsOf, runProcess, saveButton, screenForm } from '.'
import { rowEditorPlace } from './places'
import { publishData } from './publish'
import { rowGroupAt } from './rowGroup'
import { field, rowsGroup, type TestForms, testForms } from './testForms'
import { FormScreen } from './views'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
beforeEach(() => forms.reset())
afterAll(() => forms.server.close())

const fields = [field('amount'), field('double'), rowsGroup('dtl'), field('dtl.qty')]
const texts = {
  loadexpressionstring: "[total] = sum([dtl.qty]); if ([amount] == 'locked') [amount].disable()",
  eventexpressionstring: '[amount].change() { [double] = [amount] * 2; [seen] = globValue.data.amount }',
}

/** Loads a form without showing it. */
const load = async (json: Dict, from = 'layoutPage', more: Dict = {}) => {
  forms.server.answers.META_BUSINESS_PROCESS_LINK_BP_GET_004 = success({
    metadataid: '1',
    metadatacode: 'SAVE_001',
    processname: 'Section',
    actiontype: 'insert',
    ...texts,
    ...more,
    meta_process_param_attr_link_mobile: Object.fromEntries(
      fields.map((one, at) => [at, { ordernumber: String(at), ...one }]),
    ),
  })
  return (await runProcess({ actionmetadataid: '1' }, json, from))!
}

const openPage = () => {
  const config = { title: 'page' }
  AppStore.dispatch(setConfigExpression({ config }))
  AppStore.dispatch(setMainData('', { of: 'page' }))
  return config
}

test('two forms on one page: what is done in one touches neither the other nor the page', async () => {
  const page = openPage()
  const [one, two] = [await load({ amount: '1' }), await load({ amount: 'locked' })]
  expect([globValue.mainConfig, globValue.data]).toEqual([page, { of: 'page' }])
  await render(
    <Provider store={AppStore}>
      <FormScreen config={one.config} value={one.data} height="auto" />
      <FormScreen config={two.config} value={two.data} height="auto" />
    </Provider>,
  )
  const shown = (path: string) => screen.getAllByTestId(path).map(({ props }) => props.value ?? props.children)
  expect(shown('amount')[0]).toBe('1')

  const box = screen.getAllByTestId('amount')[0]
  await fireEvent(box, 'focus')
  await fireEvent.changeText(box, '21')
  await fireEvent(box, 'blur')
  await act(() => formOf(one.config).work.ended())
  expect(formOf(one.config).data).toMatchObject({ amount: '21', double: 42, seen: '21' })
  expect(formOf(two.config).data).toMatchObject({ amount: 'locked', double: '' })
  expect(shown('double')[0]).toBe('42')

  const second = formOf(two.config)
  const group = rowGroupAt(two.config, 'dtl')!
  await act(async () => {
    openNewRow(second, group)
    await rowEditorPlace(second).commit(field('dtl.qty'), { qty: '5' })
    await addRow(second)
  })
  expect([one, two].map(({ config }) => rowsOf(formOf(config).data.dtl).length)).toEqual([0, 1])

  await act(() => saveButton(second))
  expect(forms.sent().map(([command, { amount }]) => [command, amount])).toEqual([['SAVE_001', 'locked']])
  // A part of a page is no screen to go back from.
  expect(forms.navigator.back).not.toHaveBeenCalled()
  expect([formOf(one.config).hasUnsaved(), second.hasUnsaved()]).toEqual([true, false])
  expect([globValue.mainConfig, globValue.data]).toEqual([page, { of: 'page' }])
})

test('a form on a page that reads its record again does not have the page come anew after each look at another screen', async () => {
  openPage()
  forms.server.answers.GET = success({ amount: '5' })
  const read = {
    getdataprocesscode: 'GET',
    meta_process_default_get: [{ code: 'GET', parampath: 'id', fieldpath: 'id' }],
  }
  const { config } = await load({ id: '9' }, 'layoutPage', { actiontype: 'update', ...read })
  forms.server.answers.GET = success({ amount: '6' })
  expect(await refreshForm(config)).toBe(true)
  expect([formOf(config).data.amount, globValue.refreshwillback]).toEqual(['6', undefined])
})

test('a row that was typed on a page is there again when the user comes back to the page', async () => {
  openPage()
  const form = formOf((await load({})).config)
  openNewRow(form, rowGroupAt(form.config, 'dtl')!)
  await rowEditorPlace(form).commit(field('dtl.qty'), { qty: '5' })
  jest.spyOn(navigationRef, 'isReady').mockReturnValueOnce(true)
  const dispatch = jest.spyOn(navigationRef, 'dispatch').mockReturnValue()
  resumeRows([screenForm(), form])
  await until(() => dispatch.mock.calls.length)
  expect(dispatch.mock.calls[0][0]).toMatchObject({ payload: { name: 'AddRows', params: { form } } })
  await addRow(form)
  expect(rowsOf(form.data.dtl)).toMatchObject([{ qty: '5' }])
})

test('a form in a window leaves the one below it as it is', async () => {
  await forms.open(fields, texts, { amount: '1' })
  await forms.change('amount', '3')
  const below = screenForm()
  const closed = jest.fn()
  const window = formOf((await load({ amount: '7' }, '')).config)
  window.values.whenLeft = () => {
    window.values.end()
    closed()
  }
  publishData(window)
  window.data.amount = '8'
  expect([below.data.amount, below.data.double, globValue.data.amount]).toEqual(['3', 6, '3'])
  await saveButton(window)
  expect(closed).toHaveBeenCalledTimes(1)
  expect(forms.navigator.back).not.toHaveBeenCalled()
  await forms.change('amount', '4')
  expect([window.isOpen, below.data.double]).toEqual([false, 8])
})

test('how long a form was looked at is told of a section, too, each time that it is left', async () => {
  openPage()
  sessionConnected()
  forms.server.answers.docDocumentMobileList03_001 = success()
  const { config, data } = await load({ amount: '1' })
  config.issaveviewlog = '1'
  for (let times = 0; times < 2; times++) {
    await render(
      <Provider store={AppStore}>
        <FormScreen config={config} value={data} height="auto" />
      </Provider>,
    )
    await screen.unmount()
    await settled()
  }
  const reported = ['docDocumentMobileList03_001', expect.objectContaining({ commandName: '1' })]
  expect(forms.sent()).toEqual([reported, reported])
})

test('what a script of a section does every so often goes on when the user comes back to the page', async () => {
  openPage()
  const { config, data } = await load({}, 'layoutPage', {
    varfncexpressionstring: 'function tick(){}',
    loadexpressionstring: "setIntervalFunction('tick', 60)",
  })
  const page = (
    <Provider store={AppStore}>
      <FormScreen config={config} value={data} height="auto" />
    </Provider>
  )
  await render(page)
  await until(() => globValue.internalFunctions?.length)
  await screen.unmount()
  stopInterval()
  await render(page)
  expect(globValue.internalFunctions).toHaveLength(1)
  stopInterval()
})
