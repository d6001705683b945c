import assert from 'node:assert/strict'
import { test } from 'node:test'
import type { Page } from 'playwright-core'
import { follow, openApp, openArea, signIn, until } from './app.ts'

const png = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)
const picture = (name: string) => ({ name, mimeType: 'image/png', buffer: png })

/** Chooses files the way a person does: by the kind, then in the system's window. */
const attach = async (page: Page, ...files: { name: string; mimeType: string; buffer: Buffer }[]) => {
  await page.getByRole('button', { name: 'Файл хавсаргах' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('dialog').getByText('Файл хавсаргах').click()
  await (await chooser).setFiles(files)
}

const openRequest = async (page: Page) => {
  await signIn(page)
  await openArea(page, 'Хүсэлт')
  await follow(page.getByTestId('row-0'))
}

test('files go to a request one by one: stopped, lost and sent again', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await openRequest(page)
  await app.faults([{ command: 'FILE_CREATE_001', held: true }])
  await attach(page, picture('one.png'), picture('two.png'), picture('three.png'))
  const sending = page.getByRole('progressbar', { name: /^Илгээж байна/ })
  await until(async () => (await sending.count()) === 3)
  await page.getByRole('button', { name: 'Илгээхээ болих: two.png' }).click()
  await app.faults([])
  await until(async () => !(await sending.count()))
  await app.faults([{ command: 'FILE_CREATE_001', cut: true }])
  await attach(page, { name: 'order.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await page.getByText('Илгээгдсэнгүй').waitFor()
  await app.faults([])
  await page.getByRole('button', { name: 'Дахин оролдоно уу: order.pdf' }).click()
  await page.getByText('Илгээгдсэнгүй').waitFor({ state: 'detached' })
  // They are stored under other names, and have the same size wherever they are listed.
  const files = page.getByRole('button', { name: /^(one|three|order|old|plan|model)\.(png|pdf|doc|dwg|ifc)\s*1kb$/ })
  await files.nth(2).waitFor()
  await page.getByRole('button', { name: 'Буцах' }).click()
  await follow(page.getByTestId('row-0'))
  await files.nth(2).waitFor()
  assert.equal(await files.count(), 3)
  // Nobody could open them as what they are not.
  const others = ['old.doc', 'plan.dwg', 'model.ifc'].map((name) => ({ ...picture(name), mimeType: '' }))
  await attach(page, ...others)
  await files.nth(5).waitFor()
  const kinds = (await app.sent('FILE_CREATE_001')).map(({ parameters }) => parameters.fileextension)
  assert.deepEqual(kinds.slice(-3), ['doc', 'dwg', 'ifc'])
  await files.first().click()
  await page.getByRole('dialog', { name: 'Зураг' }).waitFor()
})

test('a comment that could not be sent is still there; answers stand below it; own ones can go', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await openRequest(page)
  const box = page.getByLabel('Сэтгэгдэл үлдээх')
  const send = page.getByRole('button', { name: 'Илгээх', exact: true })
  await app.faults([{ command: 'clEcmCommentDv_001', error: { text: 'Завгүй байна' }, times: 1 }])
  await box.fill('Эмчийн магадлагаа хавсаргана уу')
  await box.press('Enter')
  await page.getByRole('button', { name: 'Хаах' }).click()
  assert.equal(await box.inputValue(), 'Эмчийн магадлагаа хавсаргана уу')
  await send.click()
  // Among several, it says what it answers.
  const answered = await page.getByRole('button', { name: 'Хариулах' }).getAttribute('aria-describedby')
  assert.match((await page.locator(`[id="${answered}"]`).textContent())!, /Эмчийн магадлагаа хавсаргана уу$/)
  await page.getByRole('button', { name: 'Хариулах' }).click()
  await box.fill('Хавсаргасан')
  await send.click()
  await page.getByText('Хавсаргасан', { exact: true }).waitFor()
  assert.equal(await page.getByRole('button', { name: 'Хариулах' }).count(), 1)
  await page.getByRole('button', { name: 'Устгах' }).first().click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Устгах' }).click()
  await page.getByText('Хавсаргасан', { exact: true }).waitFor({ state: 'detached' })
})

test('rows are filled in by the category above them; pictures are rows of their own', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
  const choose = async (field: string, name: string) => {
    await page.getByTestId(field).click()
    await page.getByRole('dialog').getByText(name, { exact: true }).click()
  }
  await signIn(page)
  await openArea(page, 'Бараа, агуулах', 'Бараа татах')
  await follow(button('Нэмэх'))
  await choose('warehouseid', 'Дархан агуулах')
  await choose('lines.categoryid', 'Багаж хэрэгсэл')
  await page.getByText('Цэнэглэдэг халив 18 В', { exact: true }).waitFor()
  // The server has forgotten the session meanwhile, and hears of it first by the picture.
  await app.endSessions()
  await attach(page, picture('shelf.png'))
  await page.getByRole('alertdialog').getByRole('button').click()
  await signIn(page)
  await page.getByRole('button', { name: /^shelf\.png/ }).waitFor()
  await button('Хадгалах').click()
  await page.getByText('Хүсэлт илгээгдлээ').waitFor()
  const [{ parameters }] = await app.sent('RESTOCK_001')
  assert.ok(Object.values<any>(parameters.lines).every(({ productid, quantity }) => productid && quantity))
  assert.match(parameters.photos_multifile[0].physicalpath, /^storage\//)
})

test('each document of a list opens by its kind, and its reading is reported', async (context) => {
  const app = await openApp()
  context.after(app.close)
  const { page } = app
  await signIn(page)
  await openArea(page, 'Ажил', 'Журам, маягт')
  const open = async (name: string, comes: 'popup' | 'download') => {
    const [opened] = await Promise.all([page.waitForEvent(comes as 'popup'), page.getByText(name).click()])
    return opened
  }
  const rules = await open('Агуулахын журам', 'popup')
  await rules.waitForURL(/^blob:/)
  await rules.close()
  await open('Чөлөөний хүсэлтийн маягт', 'download')
  const website = await open('Аюулгүй ажиллагааны гарын авлага', 'popup')
  await website.close()
  const read = async () => (await app.sent('docDocumentMobileList03_001')).map(({ parameters }) => parameters)
  await until(async () => (await read()).length > 1)
  const ids = (await read()).map(({ tablename, recordid }) => `${tablename} ${Number(recordid) % 10}`)
  assert.deepEqual(ids.slice(0, 2), ['ECM_CONTENT 1', 'ECM_CONTENT 2'])
})
