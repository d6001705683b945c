import assert from 'node:assert/strict'
import { test } from 'node:test'
import { follow, openApp, openArea, signIn, until } from './app.ts'

test('a driver hands over what was ordered last: scripts fill the rows, ask, find him and refuse', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 47.918, longitude: 106.917 })
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
  const shown = (text: string) => page.getByText(text, { exact: true }).locator('visible=true').first()
  const rows = page.getByTestId(/^lines\.\d+\.productid$/)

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
  await until(async () => /[а-я]/i.test(await rows.last().innerText()))
  const names = await rows.allInnerTexts()
  assert.ok(names.every((name) => /[а-я]/i.test(name)))

  // Another product, by its code; a second filling asks first, and takes it away again.
  await page.getByRole('textbox', { name: 'Барааны код' }).fill('БА-003')
  await page.keyboard.press('Tab')
  await shown('Чацарганы шүүс 0.33 л').waitFor()
  await button('Сүүлийн захиалгаар дүүргэх').click()
  await button('Тийм').click()
  await shown('Чацарганы шүүс 0.33 л').waitFor({ state: 'detached' })
  assert.deepEqual(await rows.allInnerTexts(), names)

  await button('Хадгалах').click()
  await shown('Байршлаа тэмдэглэнэ үү').waitFor()
  await button('Хаах').click()
  await page.locator('[data-testid=receiver] input:focus, input[data-testid=receiver]:focus').waitFor()
  await button('Би энд байна').click()
  await shown('47.918, 106.917').waitFor()
  await button('Хадгалах').click()
  await shown('Хүргэлт бүртгэгдлээ').waitFor()
  const [{ parameters }] = await app.sent('DELIVERY_001')
  assert.equal(parameters.place, '47.918|106.917')
  assert.equal(Object.keys(parameters.lines).length, names.length)
})
