import assert from 'node:assert/strict'
import { test } from 'node:test'
import { openApp, openArea, signIn } from './app.ts'

test('a survey asks one question at a time, and all answers are sent at once', async (context) => {
  const app = await openApp()
  context.after(() => app.close())
  const { page } = app
  const next = page.getByRole('button', { name: 'Дараах' })
  await signIn(page)
  await openArea(page, 'Ажил', 'Ажлын орчны судалгаа')
  await page.getByRole('checkbox', { name: 'Тийм' }).click()
  await page.getByRole('button', { name: 'Хадгалах' }).click()
  // The question that has to be answered comes by itself.
  await page.getByRole('button', { name: 'Хаах' }).click()
  await page.getByRole('radio', { name: 'Томилолт' }).click()
  await next.click()
  await page.getByRole('textbox', { name: 'Хариулт' }).fill('Хурлыг эрт эхэлье')
  await page.getByRole('button', { name: 'Хадгалах' }).click()
  await page.getByText('Хариултууд илгээгдлээ').waitFor()
  const [{ parameters }] = await app.sent('SURVEY_001')
  assert.deepEqual([parameters.home.answer, parameters.wish.answer], ['1', 'Хурлыг эрт эхэлье'])
  assert.ok(parameters.kind.answer)
})
