import assert from 'node:assert/strict'
import { test } from 'node:test'
import { follow, openApp, openArea, signIn } from './app.ts'

test('rows are typed and tapped as quickly as people can, however slow the server is', async (context) => {
  const app = await openApp({ byTouch: true })
  context.after(app.close)
  const { page } = app
  const { keyboard } = page
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').last()
  const press = (name: string) => button(name).tap()
  await signIn(page)
  await openArea(page, 'Борлуулалт', 'Буцаалт')
  await follow(button('Нэмэх'))
  await page.getByTestId('customerid').tap()
  await page.getByRole('option', { name: /^Анар гуанз/ }).tap()
  await press('Мөр нэмэх')
  await app.faults([
    { command: 'PL_MDVIEW_004', delay: 900 },
    { command: 'FileServlet', delay: 2500 },
  ])
  const type = async (code: string, quantity: string) => {
    await keyboard.type(code, { delay: 15 })
    await keyboard.press('Tab')
    await keyboard.type(quantity, { delay: 15 })
  }
  const photograph = async (name: string) => {
    const chooser = page.waitForEvent('filechooser')
    await page.getByText('Нэмэх', { exact: true }).locator('visible=true').last().tap()
    await (await chooser).setFiles([{ name, mimeType: 'application/pdf', buffer: Buffer.from(`%PDF-1.4 ${name}`) }])
  }
  await page.locator('[data-testid="lines.0.code"]:focus').waitFor()
  // From here on nobody waits for anything: the next key belongs to the next row.
  await keyboard.type('ба-009', { delay: 15 })
  await keyboard.press('Tab')
  // The wrong code: it goes as a whole, although the form has just written it in capitals.
  await keyboard.press('Shift+Tab')
  await type('ба-001', '5')
  await keyboard.press('Enter')
  await type('БА-002', '6')
  await photograph('broken.pdf')
  await press('Дараагийн мөр')
  await type('БА-003', '7')
  await keyboard.press('Enter')
  await keyboard.type('БА-004')
  await keyboard.press('Tab')
  // One is what the form supposes, a moment after the user has come there: what is typed takes its place.
  await page.waitForFunction(() => (document.activeElement as HTMLInputElement).value === '1')
  await keyboard.type('8')
  await press('Хадгалах')
  // The editor has gone at once: this one is the form's.
  await page.getByRole('heading', { name: 'Шинэ буцаалт' }).waitFor()
  await press('Хадгалах')
  // The save waits for what is on its way; what comes after it need not be slow.
  await app.faults([])
  await page.getByText('Буцаалт бүртгэгдлээ').waitFor()
  const [{ parameters }] = await app.sent('GOODSRETURN_001')
  const rows = Object.values<any>(parameters.lines)
  assert.deepEqual(
    rows.map(({ code, quantity, photo }) => [code, quantity, !!photo]),
    [
      ['БА-001', '5', false],
      ['БА-002', '6', true],
      ['БА-003', '7', false],
      ['БА-004', '8', false],
    ],
  )
  assert.equal(new Set(rows.map(({ name }) => name)).size, 4)
  assert.equal(
    Number(parameters.total),
    rows.reduce((sum, { quantity, price }) => sum + quantity * price, 0),
  )
})
