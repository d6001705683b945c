import assert from 'node:assert/strict'
import { test } from 'node:test'
import { openApp, signIn } from './app.ts'

test('a formatted text begins with what is stored and is saved with what was written', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await signIn(page)
  await page.getByText('Мэдээ', { exact: true }).first().click()
  await page.getByRole('button', { name: 'Мэдээ бичих' }).first().click()
  await page.getByRole('textbox', { name: 'Агуулга' }).click()
  await page.getByRole('button', { name: 'Тод', exact: true }).click()
  await page.keyboard.type('Шинэ')
  await page.getByRole('textbox', { name: 'Гарчиг' }).fill('Туршилт')
  await page.getByRole('button', { name: 'Хадгалах' }).click()
  await page.getByText('Туршилт', { exact: true }).first().waitFor()
  const [{ parameters }] = await app.sent('NEWSTORY_001')
  assert.match(parameters.body, /^<h4>Товчхондоо<\/h4>.*<b>Шинэ<\/b>/)
})
