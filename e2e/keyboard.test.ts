import assert from 'node:assert/strict'
import { afterEach, beforeEach, test } from 'node:test'
import { type App, openApp, signIn } from './app.ts'

let app: App
beforeEach(async () => {
  app = await openApp()
  await signIn(app.page)
  await button('Борлуулалт').click()
  await app.page.getByText('ЗХ-10000').waitFor()
})
afterEach(() => app.close())

const button = (name: string) => app.page.getByRole('button', { name, exact: true }).locator('visible=true').first()

/** Types the moment the field has the focus. */
const enter = async (field: string, text: string) => {
  const box = app.page.getByRole('textbox', { name: field }).first()
  await box.click()
  await app.page.keyboard.type(text)
  assert.equal(await box.inputValue(), text)
}

test('nothing that is typed at once into an amount gets lost', async () => {
  await app.page.getByRole('tab', { name: 'Нэхэмжлэх' }).click()
  await button('Төлбөр бүртгэх').click()
  await enter('Төлж буй дүн', '5000000')
})

test('a count in a row can be typed', async () => {
  await button('Цэс').click()
  await button('Каталог').click()
  await app.page.getByTestId('row-0').getByRole('button', { name: 'Сагс' }).click()
  await enter('Тоо', '25')
})

test('the way back leads to the row that had the focus', async () => {
  const row = app.page.getByTestId('row-2').locator('visible=true')
  await row.focus()
  await app.page.keyboard.press('Enter')
  await app.page.getByText('Төлбөрийн хэлбэр:').waitFor()
  await app.page.keyboard.press('Escape')
  await app.page.locator('[data-testid="row-2"]:focus').waitFor()
})

test('Tab goes from row to row as they are seen, also after scrolling', async () => {
  const { page } = app
  await page.mouse.move(200, 500)
  for (const way of [4000, -1500]) {
    await page.mouse.wheel(0, way)
    await page.waitForTimeout(500)
  }
  await page.getByRole('searchbox').focus()
  const rows: number[] = []
  while (rows.length < 15) {
    await page.keyboard.press('Tab')
    const row = await page.evaluate(() => document.activeElement?.getAttribute('data-testid')?.match(/^row-(\d+)/)?.[1])
    if (row) rows.push(Number(row))
    await page.waitForTimeout(30)
  }
  assert.deepEqual(
    rows,
    rows.map((_, place) => rows[0] + place),
  )
})
