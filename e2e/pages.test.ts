import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import { metaId } from '../sample-server/metadata/ids.ts'
import { type App, follow, goBack, openApp, openArea, openBeside, rest, signIn } from './app.ts'

let app: App
before(async () => {
  app = await openApp()
})
after(() => app.close())

test('a form on a page says there what it lacks, is saved there, and is a new one again', async (context) => {
  const other = await openApp()
  context.after(() => other.close())
  const { page } = other
  await signIn(page)
  await openArea(page, 'Өнөөдөр')
  const form = page.getByRole('region', { name: 'Чөлөө хүсэх' })
  const dialog = page.getByRole('dialog')
  const pick = async (field: string, text: string) => {
    await form.getByTestId(field).click()
    await dialog.getByText(text, { exact: true }).click()
    await dialog.waitFor({ state: 'detached' })
  }
  await form.getByTestId('reason').fill('Хурим')
  // Nobody loses it by a slip of the finger.
  await page.goBack()
  await page.getByRole('alertdialog').getByText('хадгалагдаагүй').waitFor()
  await page.keyboard.press('Escape')
  await form.getByRole('button', { name: 'Илгээх' }).click()
  await page.getByRole('alertdialog').getByText('Төрөл талбарын утга хоосон байна').waitFor()
  await page.keyboard.press('Escape')
  await pick('kindid', 'Томилолт')
  for (const field of ['startdate', 'enddate']) {
    await form.getByTestId(field).click()
    await dialog.getByRole('button', { name: /15/ }).first().click()
    await dialog.waitFor({ state: 'detached' })
  }
  await pick('approverid', 'Д.Сараа')
  await form.getByRole('button', { name: 'Илгээх' }).click()
  await page.getByRole('alertdialog').getByText('Хүсэлт илгээгдлээ').waitFor()
  await page.keyboard.press('Escape')
  await page.waitForFunction(() => (document.querySelector('[data-testid="reason"]') as any)?.value === '')
  assert.equal((await other.sent('LEAVE_001')).length, 1)
})

test('a window that is open on a page is still there when a tablet is turned', async (context) => {
  const other = await openApp({ width: 1024, height: 768 })
  context.after(() => other.close())
  const { page } = other
  await signIn(page)
  await openArea(page, 'Өнөөдөр')
  const kind = page.getByRole('region', { name: 'Чөлөө хүсэх' }).getByTestId('kindid')
  await kind.click()
  await page.getByRole('dialog').getByText('Томилолт', { exact: true }).waitFor()
  await page.setViewportSize({ width: 768, height: 1024 })
  await rest(page)
  await page.getByRole('dialog').getByText('Томилолт', { exact: true }).click()
  await kind.getByText('Томилолт', { exact: true }).waitFor()
})

test('what is typed on a page stays there: after a refresh while it loads, and before another tab', async (context) => {
  const other = await openApp()
  context.after(() => other.close())
  const { page, faults, sent, forget } = other
  await signIn(page)
  await forget()
  const form = { command: 'META_BUSINESS_PROCESS_LINK_BP_GET_004', about: metaId('form leave.insert') }
  await faults([{ ...form, delay: 2000 }])
  await openArea(page, 'Өнөөдөр')
  const refresh = page.getByRole('button', { name: 'Шинэчлэх', exact: true })
  await refresh.click()
  await page.getByRole('tab', { name: 'Шинэ ажил' }).waitFor()
  await refresh.click()
  await page.getByTestId('reason').fill('Хурим')
  // By then another answer would have come, if it had been asked for again.
  await page.waitForTimeout(2500)
  await faults([])
  assert.equal(await page.getByTestId('reason').inputValue(), 'Хурим')
  assert.equal((await sent('layoutHdr_004')).length, 1)

  const day = page.getByRole('region', { name: 'Миний өдөр' })
  await day.getByRole('tab', { name: 'Шинэ ажил' }).click()
  await day.getByTestId('title').fill('Хашаа будах')
  await day.getByRole('tab', { name: /^Ажил/ }).click()
  const question = page.getByRole('alertdialog')
  await question.getByText('хадгалагдаагүй').waitFor()
  await page.keyboard.press('Escape')
  assert.equal(await day.getByTestId('title').inputValue(), 'Хашаа будах')
  await day.getByRole('tab', { name: /^Ажил/ }).click()
  await question.getByRole('button').last().click()
  await day.getByTestId('row-0').waitFor()
  // The other form on the page has nothing to do with it.
  assert.equal(await page.getByTestId('reason').inputValue(), 'Хурим')
})

const heading = (name: string) => app.page.getByRole('heading', { name, exact: true }).waitFor()
const section = (name: string) => app.page.getByRole('region', { name, exact: true })
const tab = (name: string, selected?: boolean) => app.page.getByRole('tab', { name, exact: true, selected })
const about = (list: string) => ({ about: metaId(`list ${list}`) })

test('the start page appears section by section: one is slow, one refuses, one answers nonsense', async () => {
  const { page, faults } = app
  await faults([
    { command: 'PL_MDVIEW_004', ...about('news'), held: true },
    { command: 'META_DATA_MOBILE_004', ...about('mytasks'), error: { text: 'Хүлээж авсангүй' } },
    { command: 'PL_MDVIEW_004', ...about('figures'), body: '<html>nonsense' },
  ])
  await signIn(page, 'saraa')
  await page.getByText('Өдрийн мэнд').waitFor()
  await section('Борлуулалт өдрөөр').getByRole('img').waitFor()
  assert.equal(await section('Мэдээ').getByTestId('row-0').count(), 0)
  await section('Миний ажил').getByText('Хүлээж авсангүй').waitFor()
  // Each says so in its own place, and nowhere else.
  const again = page.getByRole('button', { name: 'Дахин оролдоно уу' })
  await again.nth(1).waitFor()
  assert.equal(await page.getByRole('alertdialog').count(), 0)

  await faults([])
  await section('Мэдээ').getByTestId('row-0').waitFor()
  assert.equal(await again.count(), 2)
  await section('Миний ажил').getByRole('button', { name: 'Дахин оролдоно уу' }).click()
  await section('Миний ажил').getByTestId('row-0').waitFor()
  await again.click()
  await page.getByText('7 хоногийн захиалга').waitFor()
  assert.equal(await again.count(), 0)
})

test('who comes back to a page finds it where he left it, without asking for it again', async () => {
  const { page, forget, sent } = app
  await follow(section('Мэдээ').getByRole('button', { name: 'Бүгд' }))
  await page.getByTestId('row-2').waitFor()
  await forget()
  await goBack(page)
  await page.getByText('Өдрийн мэнд').waitFor()
  await section('Мэдээ').getByTestId('row-0').waitFor()
  assert.deepEqual(await sent(), [])
})

test('the tabs of a workspace survive a form that was opened and saved from one of them', async () => {
  const { page, faults } = app
  await openBeside(page, 'Борлуулалтын өрөө')
  await tab('Захиалга', true).waitFor()
  await page.getByTestId('row-0').waitFor()
  // Of two tabs pressed one after the other the last one counts, whichever answers first.
  await faults([{ command: 'PL_MDVIEW_004', ...about('buyers'), held: true }])
  await tab('Харилцагч').click()
  await tab('Ажил').press('Enter')
  await heading('Миний ажил')
  await faults([])
  await rest(page)
  await heading('Миний ажил')

  await follow(page.getByTestId('row-0'))
  await page.getByTestId('title').fill('Хашаа будах')
  await page.getByRole('button', { name: 'Хадгалах' }).click()
  await page.getByRole('alertdialog').getByRole('button').click()
  await page.getByText('Хашаа будах').waitFor()
  await tab('Ажил', true).waitFor()
  assert.equal(await tab('Ажил').count(), 1)
  await tab('Гүйцэтгэл').click()
  await heading('Борлуулалтын гүйцэтгэл')
  await goBack(page)
  await page.getByText('Өдрийн мэнд').waitFor()
})

test('a customer from a list opens his own folder: a page, and behind its other tabs more of him', async () => {
  const { page } = app
  await openBeside(page, 'Борлуулалтын өрөө')
  await follow(tab('Харилцагч'))
  const customer = page.getByTestId('row-1')
  const name = (await customer.innerText()).split('\n')[0]
  await follow(customer)
  for (const part of ['Захиалга', 'Нэхэмжлэх']) {
    await section(part).getByTestId('row-0').getByText(name, { exact: true }).waitFor()
  }
  // A new order from there is for this customer.
  await follow(section('Захиалга').getByRole('button', { name: 'Нэмэх' }))
  await page.getByTestId('customerid').getByText(name, { exact: true }).waitFor()
  await goBack(page)
  // However far down he was in the last tab, the next one begins at its top.
  await page.mouse.move(195, 600)
  await page.mouse.wheel(0, 3000)
  await rest(page)
  await follow(tab('Мэдээлэл'))
  await rest(page)
  const top = await page.getByTestId('name').evaluate((field) => field.getBoundingClientRect().top)
  assert.ok(top > 100, `The first field is at ${top}`)
  await follow(tab('Нэхэмжлэх'))
  await page.getByTestId('row-0').getByText(name, { exact: true }).waitFor()
  await page.goBack()
  await tab('Харилцагч', true).waitFor()
  await page.goBack()
  await page.getByText('Өдрийн мэнд').waitFor()
})

test('a request is approved from a page, which then shows what is left to do', async (context) => {
  const other = await openApp()
  context.after(() => other.close())
  const { page } = other
  await signIn(page)
  await openArea(page, 'Өнөөдөр')
  const tab = page.getByRole('tab', { name: /^Хүсэлт/ })
  const waiting = async () => Number((await tab.innerText()).match(/\d+/)?.[0])
  await tab.click()
  const before = await waiting()
  await follow(page.getByRole('region', { name: 'Миний өдөр' }).getByText('хоног').first())
  await page.getByRole('button', { name: 'Зөвшөөрөх' }).click()
  const question = page.getByRole('alertdialog')
  await question.getByRole('button', { name: 'Зөвшөөрөх' }).click()
  await question.getByText('Төлөв амжилттай солигдлоо').waitFor()
  await page.keyboard.press('Escape')
  await tab.getByText(String(before - 1), { exact: true }).waitFor()
})
