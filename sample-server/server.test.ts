import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gunzipSync } from 'node:zlib'
import { company } from './company/index.ts'
import { day } from './company/made.ts'
import { metaId } from './metadata/ids.ts'
import { pack } from './protocol/codec.ts'
import { openStore } from './records/store.ts'
import { startServer } from './server.ts'
import { rowsOf, testClient } from './testClient.ts'

type Dict = Record<string, any>

let server: Awaited<ReturnType<typeof startServer>>
const equals = (...operands: string[]) => operands.map((operand) => ({ operator: '=', operand }))
const list = (name: string) => metaId(`list ${name}`)
const sample = (method: string, path: string, body?: unknown) =>
  fetch(`${server.address}/sample/${path}`, { method, body: body ? JSON.stringify(body) : undefined })

beforeAll(async () => {
  server = await startServer({ test: true })
})
afterAll(() => server.close())
beforeEach(async () => {
  await sample('DELETE', 'faults')
})

describe('envelopes', () => {
  const post = async (path: string, body: string) =>
    (await fetch(`${server.address}/erp-services/RestWS/${path}`, { method: 'POST', body })).text()
  const request = {
    command: 'GET_DEPARTMENT_ID_004',
    parameters: { filterCustomerName: 'алтан' },
    sessionid: '',
    zip: '1',
  }

  it('answers plain at the plain address and packed at the other, as far as the client asks for it', async () => {
    const plain = JSON.parse(await post('runJson', JSON.stringify({ request })))
    expect(plain.response.result).toMatchObject({ customercode: 'ALTAN-01' })
    const packed = await post('runJsonz', pack({ request }))
    expect(JSON.parse(gunzipSync(Buffer.from(packed, 'base64')).toString())).toEqual(plain)
    expect(JSON.parse(await post('runJsonz', pack({ request: { ...request, zip: '0' } })))).toEqual(plain)
  })

  it.each([
    ['plain text where a packed one belongs', 'runJsonz', JSON.stringify({ request })],
    ['no request record', 'runJson', '{}'],
    ['no JSON', 'runJson', '<html>'],
  ])('refuses %s', async (_, path, body) => {
    expect(JSON.parse(await post(path, body)).response.status).toBe('error')
  })
})

it('keeps the records of each company and each of its databases apart', async () => {
  let path = ''
  const { call, signIn } = testClient(() => server.address + path)
  await signIn('bold')
  const places: [string, Dict][] = [
    ['', {}],
    ['/khuree', {}],
    ['/khuree', { unitName: 'erp_test' }],
  ]
  const counts: string[] = []
  for (const [next, more] of places) {
    path = next
    const count = async () => {
      const asked = { systemmetagroupid: list('customers'), criteria: {}, paging: { pageSize: 1 } }
      return (await call('PL_MDVIEW_004', asked, more)).result.paging.totalcount
    }
    counts.push(await count())
    const [kind] = rowsOf(
      (await call('PL_MDVIEW_004', { systemmetagroupid: metaId('choices of customerkind') }, more)).result,
    )
    const customer = { name: 'Зөвхөн нэгд', phone: '99112233', kindid: kind.id }
    expect(await call('CUSTOMER_001', customer, more)).toMatchObject({ status: 'success' })
    expect(Number(await count())).toBe(Number(counts[0]) + 1)
  }
  expect(new Set(counts).size).toBe(1)
})

it('the page that sends to users stays with whom it was for, and says what it did', async () => {
  const page = await (await fetch(`${server.address}/send`)).text()
  const [, user, name] = [...page.matchAll(/<option value="(\d+)">([^<]+)/g)][2]
  const body = new URLSearchParams({ user, do: 'close' })
  const told = await (await fetch(`${server.address}/send`, { method: 'POST', body })).text()
  expect(told).toContain(`value="${user}" selected`)
  expect(told).toContain(`closed over the screen of ${name}.`)
})

describe('sessions and rights', () => {
  it('refuses a session that it does not know, or that was ended', async () => {
    const { call, signIn } = testClient(() => server.address)
    const lost = { status: 'error', code: 'session_unregistred' }
    expect(await call('one_level_menu', {}, { sessionid: 'made-up' })).toMatchObject(lost)
    expect(await call('one_level_menu')).toMatchObject(lost)
    await signIn('bold')
    expect(await call('logout')).toMatchObject({ status: 'success' })
    expect(await call('one_level_menu', { menuCode: 'ERP_MENU_MOBILE' })).toMatchObject(lost)
  })

  it.each([
    ['bold', 'wrong', { status: 'error', text: '' }],
    ['locked', 'locked123', { status: 'error', text: expect.stringContaining('<b>') }],
    ['newphone', 'newphone123', { status: 'error', code: 'unregistered_device' }],
    ['waiting', 'waiting123', { status: 'error', code: 'registered_device' }],
  ])('turns %s away with %s', async (username, password, answer) => {
    expect(await testClient(() => server.address).signIn(username, password)).toMatchObject(answer)
  })

  it('refuses a sign-in, which names no language, in the one in which the device has asked', async () => {
    const { call, send } = testClient(() => server.address)
    const parameters = { username: 'locked', password: 'locked123' }
    for (const [languagecode, text] of [
      ['en', 'Your account is <b>locked</b>'],
      ['mn', 'Таны эрх <b>түр хаагдсан</b>'],
    ]) {
      const userinfo = { useragent: 'Phone 17' }
      await call('getlanguage', { languagecode }, { languagecode, userinfo })
      expect((await send({ command: 'login', zip: '1', userinfo, parameters })).text).toContain(text)
    }
  })

  it('shows everybody their own employee record, whichever is asked for', async () => {
    const { call, signIn } = testClient(() => server.address)
    const ask = () => call('ME_VIEW_004', { criteria: { id: equals('1') } })
    expect(await ask()).toMatchObject({ status: 'error' })
    await signIn('bold')
    expect(await ask()).toMatchObject({ result: { fullname: 'М.Тэмүүлэн' } })
  })

  it('lets a user do in a branch what that branch allows', async () => {
    const { call, page, signIn } = testClient(() => server.address)
    await signIn('tuya', 'tuya123', null)
    expect(await page(list('customers'))).toMatchObject({ status: 'error' })
    await signIn('tuya', 'tuya123', 2)
    expect(await page(list('customers'))).toMatchObject({ status: 'success' })
    expect(await page(list('invoices'))).toMatchObject({ status: 'error' })
    expect(await call('CUSTOMER_001', { name: 'А', phone: '99112233' })).toMatchObject({
      status: 'error',
      text: expect.stringContaining('эрхгүй'),
    })
    const menu = await call('one_level_menu', { menuCode: 'ERP_MENU_MOBILE' })
    expect(rowsOf(menu.result).map(({ name }) => name)).not.toContain('Хүсэлт')
    // A status is a change, too.
    const [order] = rowsOf((await page(list('orders'), {}, 1, { ordernumber: { sorttype: 'desc' } })).result).filter(
      ({ wfmstatusname }) => wfmstatusname === 'Шинэ',
    )
    const row = { ...order, systemmetagroupid: list('orders') }
    const cancel = { newWfmStatusId: metaId('status order.cancelled'), newWfmDescription: 'Андуурав' }
    expect((await call('GET_ROW_WFM_STATUS', row)).result).toEqual({})
    expect(await call('SET_ROW_WFM_STATUS', { ...row, ...cancel })).toMatchObject({
      status: 'error',
      text: expect.stringContaining('эрхгүй'),
    })
  })
})

describe('as a user at work', () => {
  const { call, page, signIn } = testClient(() => server.address)
  beforeAll(() => signIn('bold'))
  const choices = async (table: string) => rowsOf((await page(metaId(`choices of ${table}`))).result)

  it('pages through all orders without a gap, values as texts', async () => {
    const sort = { ordernumber: { sorttype: 'asc' } }
    const first = (await page(list('orders'), {}, 1, sort)).result
    const second = (await page(list('orders'), {}, 2, sort)).result
    const numbers = [...rowsOf(first), ...rowsOf(second)].map(({ ordernumber }) => ordernumber)
    expect(numbers).toEqual(Array.from({ length: 100 }, (_, place) => `ЗХ-${String(place + 1).padStart(5, '0')}`))
    expect(Object.values(first[0]).every((value) => typeof value === 'string' || value === null)).toBe(true)
    expect(rowsOf((await page(list('orders'), {}, 201)).result)).toEqual([])
  })

  it('counts totals over what the criteria leave, not over the page', async () => {
    const [customer] = await choices('customer')
    const criteria = { customerid: equals(customer.id) }
    const rows: Dict[] = []
    for (let offset = 1; rows.length % 50 === 0; offset++) {
      const more = rowsOf((await page(list('orders'), criteria, offset)).result)
      if (!more.length) break
      rows.push(...more)
    }
    const paging = { offset: 1, pageSize: 1 }
    const parameters = { systemmetagroupid: list('orders'), criteria, paging, pagingWithoutAggregate: '2' }
    const { result } = await call('PL_MDVIEW_004', parameters)
    expect(result.paging.totalcount).toBe(String(rows.length))
    expect(Number(result.aggregatecolumns.total)).toBe(rows.reduce((sum, { total }) => sum + Number(total), 0))
  })

  it.each([
    ['text in any case', 'customers', { name: [{ operator: 'LIKE', operand: '%АЛТАН%' }] }, 1],
    ['one of several values', 'categories', { name: equals('Ахуйн бараа', 'Ундаа, ус') }, 2],
    ['no value', 'categories', { parentid: { 0: { operator: 'IS NULL', operand: '' } } }, 4],
    ['quotes that would end the text', 'customers', { name: equals(`' OR 1=1 --`) }, 0],
  ])('filters by %s', async (_, name, criteria, count) => {
    expect(rowsOf((await page(list(name), criteria)).result)).toHaveLength(count)
  })

  it.each([
    ['an unknown column', { nothing: equals('1') }],
    ['an unknown operator', { name: [{ operator: 'OR 1=1', operand: '1' }] }],
    ['a record for an operand', { name: [{ operator: '=', operand: { id: '1' } }] }],
  ])('refuses criteria with %s', async (_, criteria) => {
    expect(await page(list('customers'), criteria)).toMatchObject({ status: 'error' })
  })

  it('takes nothing back whose code no product has', async () => {
    const row = { code: 'nothing', name: 'Ийм кодтой бараа алга', quantity: '1', price: '0' }
    const [{ id: customerid }] = await choices('customer')
    expect(await call('GOODSRETURN_001', { customerid, lines: { 0: row } })).toMatchObject({
      status: 'error',
      text: 'Ийм кодтой бараа алга',
    })
    expect(rowsOf((await page(list('returns'))).result)).toEqual([])
  })

  describe('saves an order with its rows', () => {
    const order = async (): Promise<Dict> => {
      const [[customer], [employee], products] = await Promise.all([
        choices('customer'),
        choices('employee'),
        choices('product'),
      ])
      return {
        customerid: customer.id,
        employeeid: employee.id,
        orderdate: '2026-05-01',
        lines: {
          // The first row was picked from the products and still carries the product's id.
          0: { id: products[0].id, productid: products[0].id, quantity: '2', price: '1000' },
          1: { productid: products[1].id, quantity: '3', price: '500' },
        },
      }
    }

    it('adds, changes and removes rows, and counts the total', async () => {
      const added = await call('ORDER_001', { ...(await order()), total: '3500' })
      expect(added).toMatchObject({ status: 'success', result: { total: '3500' } })
      const { id, customerid, employeeid, orderdate, lines } = added.result
      const changed = await call('ORDER_002', {
        id,
        customerid,
        employeeid,
        orderdate,
        lines: {
          0: { ...lines[0], quantity: '5' },
          1: { productid: lines[0].productid, quantity: '1', price: '100' },
          2: { ...lines[1], rowstate: 'removed' },
        },
      })
      expect(changed.result.total).toBe('5100')
      expect(rowsOf(changed.result.lines).map((row) => row.amount)).toEqual(['5000', '100'])
      expect(changed.result.lines[0].id).toBe(lines[0].id)
      const read = await call('ORDER_004', { criteria: { id: equals(id) } })
      expect(read.result).toEqual(changed.result)
    })

    it.each<[string, (sent: Dict) => void, string]>([
      ['a required field is missing', (sent) => delete sent.customerid, 'Харилцагч'],
      ['no row is left', (sent) => delete sent.lines, 'Бараа'],
      ['a row lacks a required value', (sent) => delete sent.lines[1].quantity, 'Тоо'],
      ['a value is of the wrong kind', (sent) => Object.assign(sent, { orderdate: '1 May' }), 'Огноо'],
      ['a lookup names no record', (sent) => Object.assign(sent, { customerid: '7' }), 'Харилцагч'],
      ['a field is not of this form', (sent) => Object.assign(sent, { discount: '5' }), 'discount'],
      ['the total is not that of the rows', (sent) => Object.assign(sent, { total: '1' }), 'Нийт дүн'],
      ['a rule of the form is broken', (sent) => Object.assign(sent, { duedate: '2026-04-01' }), 'Хүргэх'],
    ])('stores nothing when %s', async (_, spoil, reason) => {
      const count = async () =>
        (await call('PL_MDVIEW_004', { systemmetagroupid: list('orders'), criteria: {}, paging: { pageSize: 1 } }))
          .result.paging.totalcount
      const before = await count()
      const sent = await order()
      spoil(sent)
      expect(await call('ORDER_001', sent)).toMatchObject({ status: 'error', text: expect.stringContaining(reason) })
      expect(await count()).toBe(before)
    })
  })

  it('keeps a nested record and gives it back as one', async () => {
    const [kind] = await choices('customerkind')
    const contact = { name: 'Болор', phone: '99001122' }
    const saved = await call('CUSTOMER_001', { name: 'Болор сервис ХХК', phone: '99001122', kindid: kind.id, contact })
    expect(saved.result.contact).toEqual(contact)
    const { id, name, phone, kindid } = saved.result
    const emptied = await call('CUSTOMER_002', { id, name, phone, kindid, contact: { name: 'Болор' } })
    expect(emptied.result.contact).toEqual({ name: 'Болор' })
  })

  it('changes all records that a form for several of them lists, or none', async () => {
    const ticked = rowsOf((await page(list('tasks'))).result).slice(0, 3)
    const ids = equals(...ticked.map(({ id }) => id))
    const { result } = await call('REASSIGN_004', { criteria: { id: ids } })
    expect(rowsOf(result.tasks).map(({ title }) => title)).toEqual(ticked.map(({ title }) => title))
    const responsible = async () =>
      rowsOf((await page(list('tasks'), { id: ids })).result).map(({ employeeid }) => employeeid)
    const before = await responsible()
    const [employee] = await choices('employee')
    const stranger = { ...result.tasks, 3: { id: '7', title: 'Байхгүй ажил' } }
    expect(await call('REASSIGN_002', { employeeid: employee.id, tasks: stranger })).toMatchObject({ status: 'error' })
    expect(await responsible()).toEqual(before)
    await call('REASSIGN_002', { employeeid: employee.id, tasks: result.tasks })
    expect(await responsible()).toEqual(Array(3).fill(employee.id))
  })

  describe('workflow', () => {
    const status = (command: string, row: Dict, more: Dict = {}) =>
      call(command, { ...row, systemmetagroupid: list('orders'), showquery: '0', ignorepermission: '1', ...more })
    const named = (answer: Dict, name: string) =>
      rowsOf(answer.result).find(({ wfmstatusname }) => wfmstatusname === name)?.wfmstatusid

    it('offers the next statuses, insists on a description, and keeps the history', async () => {
      const row = rowsOf((await page(list('orders'), {}, 1, { ordernumber: { sorttype: 'desc' } })).result).find(
        ({ wfmstatusname }) => wfmstatusname === 'Шинэ',
      )!
      const next = await status('GET_ROW_WFM_STATUS', row)
      expect(rowsOf(next.result).map(({ wfmstatusname }) => wfmstatusname)).toEqual(['Батлах', 'Цуцлах'])
      const cancel = { newWfmStatusId: named(next, 'Цуцлах'), newWfmDescription: '' }
      expect(await status('SET_ROW_WFM_STATUS', row, cancel)).toMatchObject({ status: 'error' })
      const why = { ...cancel, newWfmDescription: 'Харилцагч татгалзсан' }
      expect(await status('SET_ROW_WFM_STATUS', row, why)).toMatchObject({ status: 'success' })
      expect((await status('GET_ROW_WFM_STATUS', row)).result).toEqual({})
      const history = await status('GET_ROW_WFM_STATUS_LOG', row)
      expect(rowsOf(history.wfm.log)).toMatchObject([{ wfmstatusname: 'Цуцалсан', username: 'М.Тэмүүлэн' }])
    })

    it('counts a cancelled order nowhere', async () => {
      const figures = async () => {
        const lists = ['targets', 'soldcategories', 'solddays', 'figures', 'imports', 'orderreport']
        const charts = ['monthlysales', 'customersales', 'sellersales']
        const rows = lists.map(async (name) => (await page(list(name))).result)
        const drawn = charts.map(
          async (name) => (await call('kpiIndicatorChartDataConfig', { indicatorId: company().open(name).id })).data,
        )
        return Object.fromEntries(
          (await Promise.all([...rows, ...drawn])).map((found, place) => [[...lists, ...charts][place], found]),
        )
      }
      const [[customer], [seller], products] = await Promise.all([
        choices('customer'),
        rowsOf((await page(list('targets'))).result),
        choices('product'),
      ])
      const lines = Object.fromEntries(
        products.map(({ id }, place) => [place, { productid: id, quantity: '900', price: '1000' }]),
      )
      const before = await figures()
      const order = { customerid: customer.id, employeeid: seller.id, orderdate: day(), lines }
      const { result } = await call('ORDER_001', order)
      const sold = await figures()
      for (const name of Object.keys(before)) expect([name, sold[name]]).not.toEqual([name, before[name]])
      const cancel = { newWfmStatusId: metaId('status order.cancelled'), newWfmDescription: 'Андуурав' }
      expect(await status('SET_ROW_WFM_STATUS', { id: result.id }, cancel)).toMatchObject({ status: 'success' })
      expect(await figures()).toEqual(before)
    })

    it('changes a status with the save of the form that the status opens, or neither', async () => {
      const purchases = list('purchases')
      const rows = rowsOf((await page(purchases)).result)
      const own = { systemmetagroupid: purchases }
      const offers = await Promise.all(rows.map((row) => call('GET_ROW_WFM_STATUS', { ...row, ...own })))
      const place = offers.findIndex((offer) => named(offer, 'Батлах'))
      const setrowwfmstatus = [{ ...rows[place], ...own, newwfmstatusid: named(offers[place], 'Батлах') }]
      const sent = { id: rows[place].id, setrowwfmstatus }
      const read = async () => rowsOf((await page(purchases, { id: equals(sent.id) })).result)[0].wfmstatusname
      const tooMuch = String(Number(rows[place].total) + 1)
      await call('PURCHASEAPPROVAL_002', { ...sent, approvedamount: tooMuch })
      expect(await read()).toBe('Илгээсэн')
      await call('PURCHASEAPPROVAL_002', { ...sent, approvedamount: '1000' })
      expect(await read()).toBe('Баталсан')
    })
  })

  it('gives the grid of a yearly review, and keeps what was filled in', async () => {
    const { result } = await call('mobKpiTemplateGetDV_004', { id: metaId('kpi yearreview') })
    const [{ kpitemplateindicator: indicators }] = result.kpitemplate
    const [employee] = await choices('employee')
    const value = ({ indicatorid, dimensionid, kpitemplatedtlfact: [{ templatedtlid }] }: Dict, score: string) => ({
      indicatorid,
      dimensionid,
      templatedtlid,
      score,
      roottemplateid: result.id,
    })
    const sent = { employeeid: employee.id, year: '2026', reviewdate: '2026-12-20', kpitemplateid: result.id }
    const kpidmdtl = { kpiConfig: result, 0: value(indicators[0], '80'), 1: value(indicators[1], '65') }
    const saved = await call('YEARREVIEW_001', { ...sent, kpidmdtl })
    const read = await call('YEARREVIEW_004', { criteria: { id: equals(saved.result.id) } })
    expect(rowsOf(read.result.kpidmdtl)).toMatchObject([value(indicators[0], '80'), value(indicators[1], '65')])
  })

  it('keeps an uploaded file and gives it back to a session that it knows', async () => {
    const { result } = await signIn('bold')
    const form = new FormData()
    form.append('note.txt', new Blob(['Сайн уу'], { type: 'text/plain' }), 'note.txt')
    form.append('sessionId', result.sessionid)
    const upload = await fetch(`${server.address}/erp-services/FileServlet`, { method: 'POST', body: form })
    const { files } = (await upload.json()).response
    const read = (sessionId: string) => {
      const parameters = { physicalPath: files.slice(files.lastIndexOf('storage')) }
      const query = JSON.stringify({ sessionId, command: 'getPhysicalFile', parameters })
      return fetch(`${server.address}/erp-services/RestWS/runGetFile?pJsonString=${encodeURI(query)}`)
    }
    expect(await (await read(result.sessionid)).text()).toBe('Сайн уу')
    expect((await read('made-up')).status).toBe(403)
    form.set('sessionId', 'made-up')
    const refused = await fetch(`${server.address}/erp-services/FileServlet`, { method: 'POST', body: form })
    expect((await refused.json()).response).toMatchObject({ status: 'error', code: 'session_unregistred' })
  })

  it('hands out an uploaded page so that it cannot act as one of the app', async () => {
    const { result } = await signIn('bold')
    const form = new FormData()
    form.append('page.html', new Blob(['<script>steal()</script>'], { type: 'text/html' }), 'page.html')
    form.append('sessionId', result.sessionid)
    const upload = await fetch(`${server.address}/erp-services/FileServlet`, { method: 'POST', body: form })
    const { files } = (await upload.json()).response
    const { headers } = await fetch(`${server.address}/${files.slice(files.lastIndexOf('storage'))}`)
    expect([headers.get('content-security-policy'), headers.get('x-content-type-options')]).toEqual([
      'sandbox',
      'nosniff',
    ])
  })

  it('misbehaves as told, as often as told, and shows what it was sent', async () => {
    await sample('POST', 'faults', [
      { command: 'one_level_menu', error: { text: 'Түр зогссон', code: 'busy' }, times: 1 },
      { command: 'CUSTOMER_001', cut: true, after: true, times: 1 },
    ])
    const menu = () => call('one_level_menu', { menuCode: 'ERP_MENU_MOBILE' })
    expect(await menu()).toEqual({ status: 'error', text: 'Түр зогссон', code: 'busy' })
    expect(await menu()).toMatchObject({ status: 'success' })
    const [kind] = await choices('customerkind')
    const customer = { name: 'Тасарсан холболт ХХК', phone: '99887766', kindid: kind.id }
    await expect(call('CUSTOMER_001', customer)).rejects.toThrow()
    expect(rowsOf((await page(list('customers'), { name: equals(customer.name) })).result)).toHaveLength(1)
    await signIn('bold')
    const sent: Dict[] = await (await sample('GET', 'requests')).json()
    expect(sent.findLast(({ command }) => command === 'login')?.parameters).toEqual({
      username: 'bold',
      password: '***',
    })
    await sample('POST', 'reset')
    expect(rowsOf((await page(list('customers'), { name: equals(customer.name) })).result)).toEqual([])
  })
})

it('says that its port is taken', async () => {
  await expect(startServer({ port: server.port })).rejects.toMatchObject({ code: 'EADDRINUSE' })
})

it('has the same records when it is started again on another day, also in a new year', () => {
  const folder = mkdtempSync(join(tmpdir(), 'records-'))
  jest.useFakeTimers()
  try {
    const found = [31, 32, 33, 34].map((date) => {
      jest.setSystemTime(new Date(2026, 11, date, 10))
      const store = openStore(join(folder, 'company.sqlite'), company().tables)
      store.insert('news', { title: 'New' })
      const rows = store.all("SELECT id FROM news WHERE title = 'New'")
      store.close()
      return rows.length
    })
    expect(found).toEqual([1, 2, 3, 4])
  } finally {
    jest.useRealTimers()
    rmSync(folder, { recursive: true })
  }
})
