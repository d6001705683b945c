import assert from 'node:assert/strict'
import { test } from 'node:test'
import { pack, unpack } from '../sample-server/protocol/codec.ts'
import { follow, goBack, openApp, openArea, rest, signIn, until } from './app.ts'

test('a driver hands over what was ordered last: scripts fill the rows, ask, find him and refuse', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 47.918, longitude: 106.917 })
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
  const shown = (text: string) => page.getByText(text, { exact: true }).locator('visible=true').first()
  const rows = page.getByTestId(/^lines\.\d+\.productid$/)
  // The script's question is longer than a screen.
  const question = 'Оруулсан бараа солигдоно'
  await page.route('**/runJsonz', async (route) => {
    const response = await route.fetch()
    const answer = JSON.stringify(unpack(await response.text()))
    if (!answer.includes(question)) return route.fulfill({ response })
    const lines = Array(40).fill(question).join('\\\\n')
    return route.fulfill({ body: pack(JSON.parse(answer.replace(question, lines))), contentType: 'text/plain' })
  })

  await signIn(page)
  await openArea(page, 'Борлуулалт')
  await page.getByRole('tab', { name: 'Бүгд' }).click()
  await follow(shown('Хүргэлт'))
  await follow(button('Нэмэх'))
  await page.getByTestId('customerid').click()
  await shown('Номин Тав трейд ХХК').click()
  await page
    .getByTestId('phone')
    .getByText(/^\d{8}$/)
    .waitFor()

  await button('Сүүлийн захиалгаар дүүргэх').click()
  let names: string[] = []
  await until(async () => {
    names = await rows.allInnerTexts()
    return names.length && names.every((name) => /[а-я]/i.test(name))
  })

  // Two more products, by their codes: a scanner reads the second before the first is found. A second filling asks first,
  // and takes them away again.
  const code = page.getByRole('textbox', { name: 'Барааны код' })
  await code.click()
  for (const scanned of ['БА-003', 'БА-005']) {
    await page.keyboard.type(scanned)
    await page.keyboard.press('Enter')
  }
  await shown('Чацарганы шүүс 0.33 л').waitFor()
  await until(async () => (await rows.count()) === names.length + 2)
  await code.and(page.locator(':focus')).waitFor()
  await button('Сүүлийн захиалгаар дүүргэх').click()
  await page.getByRole('alertdialog').waitFor()
  // Also on a phone that lies on its side, both answers are in sight.
  const { width, height } = page.viewportSize()!
  await page.setViewportSize({ width: height, height: width })
  for (const answer of ['Үгүй', 'Тийм']) {
    const { y, height: own } = (await button(answer).boundingBox())!
    assert.ok(y + own <= width)
  }
  await button('Тийм').click()
  await page.setViewportSize({ width, height })
  await shown('Чацарганы шүүс 0.33 л').waitFor({ state: 'detached' })
  await until(async () => (await rows.allInnerTexts()).join() === names.join())

  await button('Хадгалах').click()
  await shown('Хэн хүлээн авсныг бичнэ үү').waitFor()
  await button('Хаах').click()
  await page.locator('[data-testid=receiver] input:focus, input[data-testid=receiver]:focus').waitFor()
  await page.keyboard.type('Оюунаа')
  await button('Би энд байна').click()
  await shown('47.918, 106.917').waitFor()
  // Tab goes on from there.
  await button('Би энд байна').and(page.locator(':focus')).waitFor()
  await button('Хадгалах').click()
  await shown('Хүргэлт бүртгэгдлээ').waitFor()
  const [{ parameters }] = await app.sent('DELIVERY_001')
  assert.equal(parameters.place, '47.918|106.917')
  assert.equal(Object.keys(parameters.lines).length, names.length)
})

test('who visits customers finds them on the map, says when she has come, and leaves with a signature', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 47.918, longitude: 106.917 })
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').last()
  const first = page.getByTestId('row-0').locator('visible=true')

  await signIn(page, 'anu')
  await openArea(page, 'Өнөөдрийн маршрут')
  await page.getByRole('tab', { name: 'Газрын зураг' }).click()
  await until(async () => (await page.locator('.leaflet-marker-icon').count()) >= 5)
  await page.getByRole('tab', { name: 'Төлөвлөгөө' }).click()
  await follow(first)
  await button('Ирлээ').click()
  // She goes on in the same form, and may also leave it: nothing of hers is unsaved.
  await button('Явлаа').waitFor()
  await goBack(page)
  await first.getByText('Тэнд байна').waitFor()

  await follow(first)
  await page.getByTestId('isfull').click()
  await button('Явлаа').click()
  await page.getByText('Харилцагчаар гарын үсэг зуруулна уу').waitFor()
  await button('Хаах').click()
  await button('Харилцагчийн гарын үсэг').click()
  await page.getByRole('textbox', { name: 'Эсвэл нэрээ бичнэ үү' }).fill('Оюунаа')
  await page.getByRole('dialog').getByRole('button', { name: 'Хадгалах' }).click()
  await button('Явлаа').click()
  await button('Хаах').click()
  await first.getByText('Дууссан').waitFor()
  await follow(first)
  await page.getByTestId('signature').locator('img').waitFor({ state: 'attached' })
})

test('a request for goods that run out begins with what the warehouse lacks', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await signIn(page, 'bayar')
  await openArea(page, 'Бараа, агуулах', 'Дуусаж буй бараа')
  const row = page.getByTestId('row-0').locator('visible=true')
  const [product] = (await row.innerText()).split('\n')
  await follow(page.getByRole('main').getByRole('button', { name: 'Бараа татах' }).locator('visible=true').first())
  await page.getByTestId('lines.0.productid').getByText(product).waitFor()

  // The filter above the rows fills them all anew: it is neither a field of one nor what they are picked from.
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').last()
  await button('Жагсаалтаас сонгох').click()
  await page.getByText('LED гэрэл 12 Вт').locator('visible=true').last().waitFor()
  await button('Болсон').click()
  await button('Мөр нэмэх').click()
  await page.getByRole('combobox', { name: 'Бараа' }).locator('visible=true').waitFor()
  assert.equal(await page.getByRole('combobox', { name: 'Ангилал' }).locator('visible=true').count(), 0)
})

test('a button counts as pressed, also when the text typed before brings a row above it', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  const { mouse } = page
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
  await signIn(page)
  await openArea(page, 'Борлуулалт')
  await page.getByRole('tab', { name: 'Бүгд' }).click()
  await follow(page.getByText('Хүргэлт', { exact: true }).locator('visible=true').first())
  await follow(button('Нэмэх'))
  await page.getByRole('textbox', { name: 'Барааны код' }).click()
  await page.keyboard.type('БА-003')
  await button('Мөр нэмэх').hover()
  await mouse.down()
  // A slow hand: what was to come has come.
  await rest(page, 600)
  await mouse.up()
  await page.getByRole('heading', { name: 'Мөр нэмэх' }).waitFor()
  await goBack(page)
  await page.getByTestId('lines.0.productid').getByText('Чацарганы шүүс 0.33 л').waitFor()
})
