import assert from 'node:assert/strict'
import { test } from 'node:test'
import { follow, openApp, openArea, signIn } from './app.ts'

test('a formatted text begins with what is stored and is saved with what was written', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await signIn(page)
  await openArea(page, 'Мэдээ')
  await follow(page.getByRole('button', { name: 'Мэдээ бичих' }).first())
  await page.getByRole('textbox', { name: 'Агуулга' }).click()
  await page.getByRole('button', { name: 'Тод', exact: true }).click()
  await page.keyboard.type('Шинэ')
  await page.getByRole('textbox', { name: 'Гарчиг' }).fill('Туршилт')
  await page.getByRole('button', { name: 'Хадгалах' }).click()
  await page.getByText('Туршилт', { exact: true }).first().waitFor()
  const [{ parameters }] = await app.sent('NEWSTORY_001')
  assert.match(parameters.body, /^<h4>Товчхондоо<\/h4>.*<b>Шинэ<\/b>/)
})

test('the receipt of a payment is shown once it is saved, and sent to the printer', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await page.addInitScript(() => {
    window.print = () => top!.document.body.setAttribute('data-printed', '')
  })
  await page.reload()
  await signIn(page)
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
  await openArea(page, 'Борлуулалт')
  await follow(page.getByRole('tab', { name: 'Нэхэмжлэх' }))
  await follow(button('Төлбөр бүртгэх'))
  await page.getByRole('textbox', { name: 'Төлж буй дүн' }).fill('5000')
  await button('Хадгалаад хэвлэх').click()
  const bill = page.getByRole('dialog', { name: 'Баримт хэвлэх' })
  await bill.getByRole('button', { name: 'Хэвлэх', exact: true }).click()
  await page.locator('body[data-printed]').waitFor()
  assert.equal((await app.sent('getReportTemplate')).length, 1)
})
