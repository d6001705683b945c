import { url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { installHosts, type Navigator } from '@/core/hosts'
import { newScreenTicket } from '@/core/screenTicket'
import { setLoginUserInfo } from '@/core/sessionUser'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict, FieldMeta } from '@/core/types'
import { metaId } from '../../sample-server/metadata/ids'
import { startServer } from '../../sample-server/server'
import { testClient } from '../../sample-server/testClient'
import {
  addRow,
  comboCheckItemProcess,
  deleteRowsColumn,
  formPlace,
  leaveAddRows,
  openFormHost,
  openNewRow,
  openRow,
  rowEditorPlace,
  rowPlace,
  rowsOf,
  runProcess,
  saveButton,
  screenForm,
  showRowsModelPopup,
} from '.'

/** The sample company with a salesman signed in, whose forms open as in the app. */
const testCompany = async () => {
  const server = await startServer({ test: true })
  const client = testClient(() => server.address)
  setLoginUserInfo((await client.signIn('bold')).result)
  url.serverUrl = `${server.address}/erp-services/RestWS/runJsonz`
  const shown = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
  const navigator = { back: jest.fn(), screenBelow: () => undefined }
  installHosts({ navigator: navigator as unknown as Navigator, formHost: openFormHost })

  return {
    server,
    client,
    navigator,
    open: async (form: string, json: Dict = {}) => {
      newScreenTicket()
      const load = (await runProcess({ actionmetadataid: metaId(`form ${form}`) }, json))!
      AppStore.dispatch(setConfigExpression({ config: load.config, expression: load.expression }))
      AppStore.dispatch(setMainData('', load.data))
    },
    fieldAt: (path: string): FieldMeta =>
      globValue.mainConfig!.attrLink.find((one: Dict) => one.paramrealpath === path),
    told: () => shown.mock.calls.at(-1)?.[0].message,
  }
}

test('an order is written, refused, mended and saved, and changed later', async () => {
  const company = await testCompany()
  const { fieldAt, client } = company
  /** Rows of a list, or of a field's lookup. */
  const records = async (source: string): Promise<Dict[]> =>
    rowsOf((await client.page(fieldAt(source)?.lookupmetadataid ?? metaId(`list ${source}`))).result)
  try {
    await company.open('order.insert')
    const [customer] = await records('customerid')
    const products = await records('lines.productid')
    await formPlace(screenForm()).commit(fieldAt('customerid'), { customerid: customer.id })
    await formPlace(screenForm()).commit(fieldAt('duedate'), { duedate: '2020-01-01' })

    const lines = fieldAt('lines')
    await showRowsModelPopup(screenForm(), lines)
    for (const row of globValue.rowsconfigData.data.slice(0, 2))
      await comboCheckItemProcess(screenForm(), { ...row, checkType: true }, lines)
    await leaveAddRows(screenForm(), lines)
    openNewRow(screenForm(), lines)
    await rowEditorPlace(screenForm()).commit(fieldAt('lines.productid'), { productid: products[5].id })
    await rowEditorPlace(screenForm()).commit(fieldAt('lines.quantity'), { quantity: '3' })
    await addRow(screenForm())
    await rowPlace(screenForm(), lines, globValue.data.lines[0]).commit(fieldAt('lines.quantity'), { quantity: '2' })

    const [first, second] = globValue.rowsconfigData.data
    const total = 2 * first.saleprice + Number(second.saleprice) + 3 * products[5].saleprice
    expect(globValue.data.total).toBe(total)

    await saveButton(screenForm())
    expect(company.told()).toBe('Хүргэх огноо захиалгын огнооноос өмнө байна')
    expect(company.navigator.back).not.toHaveBeenCalled()
    await formPlace(screenForm()).commit(fieldAt('duedate'), { duedate: '' })
    await saveButton(screenForm())
    expect(company.told()).toBe('Захиалга хадгалагдлаа')
    expect(company.navigator.back).toHaveBeenCalledWith({ refresh: true })

    const [order] = await records('orders')
    expect(order).toMatchObject({ customername: customer.name, total: String(total) })
    await company.open('order.update', order)
    expect(globValue.data.customeridcombo.name).toBe(customer.name)
    expect(globValue.data.lines[1].productidcombo.name).toBe(second.name)
    await deleteRowsColumn(screenForm(), 0, fieldAt('lines'))
    await saveButton(screenForm())
    expect((await records('orders'))[0].total).toBe(String(total - 2 * first.saleprice))
    await company.open('order.update', order)
    expect(rowsOf(globValue.data.lines).map(({ productid }) => productid)).toEqual([second.id, products[5].id])
  } finally {
    await company.server.close()
  }
})

test('the rows of a row are stored with it', async () => {
  const company = await testCompany()
  const { fieldAt, client } = company
  try {
    const [purchase] = rowsOf((await client.page(metaId('list purchases'))).result)
    const open = () => company.open('purchase.update', purchase)
    const days = () => rowsOf(globValue.data.lines[0].deliveries).map(({ deliverydate }) => deliverydate)
    await open()
    const [, second] = days()
    openRow(screenForm(), fieldAt('lines'), 0)
    await deleteRowsColumn(screenForm(), 0, fieldAt('lines.deliveries'))
    openNewRow(screenForm(), fieldAt('lines.deliveries'))
    const { commit } = rowEditorPlace(screenForm())
    await commit(fieldAt('lines.deliveries.quantity'), { quantity: '2' })
    await commit(fieldAt('lines.deliveries.deliverydate'), { deliverydate: '2030-01-05' })
    await addRow(screenForm())
    await addRow(screenForm())
    await saveButton(screenForm())
    expect(company.told()).toBe('Хүсэлт илгээгдлээ')
    await open()
    expect(days()).toEqual([second, '2030-01-05'])
  } finally {
    await company.server.close()
  }
})
