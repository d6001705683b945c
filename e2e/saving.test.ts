import assert from 'node:assert/strict'
import { afterEach, beforeEach, test } from 'node:test'
import { type App, follow, goBack, nextScreen, openApp, openArea, signIn } from './app.ts'

let app: App
beforeEach(async () => {
  app = await openApp()
  await signIn(app.page)
  await openArea(app.page, 'Борлуулалт')
  await follow(button('Нэмэх'))
  await choose('customerid', 'Анар гуанз')
})
afterEach(() => app.close())

/** What is in front: screens below stay where they are. */
const shown = (text: string) => app.page.getByText(text, { exact: true }).locator('visible=true').last()
const button = (name: string) => app.page.getByRole('button', { name, exact: true }).locator('visible=true').last()
const field = (path: string) => app.page.getByTestId(path).locator('visible=true')
const choose = async (path: string, row: string) => {
  await field(path).click()
  await shown(row).click()
}
/** Reads a message and closes it. */
const message = async (text: string | RegExp) => {
  const dialog = app.page.getByRole('alertdialog').filter({ hasText: text })
  await dialog.getByRole('button').last().click()
  await dialog.waitFor({ state: 'detached' })
}
const save = () => button('Хадгалах').click()
const addRow = () => follow(button('Мөр нэмэх'))
/** Takes the row over into its form, whose own button has the same name. */
const keepRow = () => follow(button('Хадгалах'))

test('an order with picked and typed rows is saved once, and what became of it is told as it is', async () => {
  await follow(button('Жагсаалтаас сонгох'))
  await app.page.getByTestId('row-0').locator('visible=true').last().click()
  await follow(button('Буцах'))
  await addRow()
  await choose('lines.1.productid', 'Дэвтэр 48 хуудас')
  await field('lines.1.quantity').fill('3')
  // The second press is no press on the form's own button, which is in the same place.
  await nextScreen(app.page, () => button('Хадгалах').dblclick())

  await app.faults([{ command: 'ORDER_001', cut: true, after: true, times: 1 }])
  await save()
  await message('Серверээс хариу ирээгүй')
  await save()
  await app.page.getByRole('alertdialog').filter({ hasText: 'хадгалагдсан байж магадгүй' }).waitFor()
  assert.equal((await app.sent('ORDER_001')).length, 1)

  await app.faults([{ command: 'ORDER_001', error: { text: 'Үлдэгдэл хүрэлцэхгүй' }, times: 1 }])
  await message('хадгалагдсан байж магадгүй')
  await message('Үлдэгдэл хүрэлцэхгүй')
  // That the list can not be loaded again does not hide that the order is saved.
  await app.faults([{ command: 'PL_MDVIEW_004', error: { text: 'Завгүй байна' } }])
  await save()
  await message('Захиалга хадгалагдлаа')
  await message('Завгүй байна')
  await app.faults([])
  await button('Шинэчлэх').click()
  const [, , { parameters }] = await app.sent('ORDER_001')
  assert.deepEqual(parameters.lines[1], {
    productid: parameters.lines[1].productid,
    quantity: '3',
    price: '1900',
    amount: '5700',
  })
  await app.page.getByText(`ЗХ-10002`).waitFor()
})

test('an answer that has arrived counts, also when the browser has sent the change again by itself', async () => {
  await addRow()
  await choose('lines.0.productid', 'Дэвтэр 48 хуудас')
  await field('lines.0.quantity').fill('3')
  await keepRow()
  await app.faults([{ command: 'ORDER_001', error: { text: 'Завгүй байна' }, times: 1 }])
  await save()
  await message('Завгүй байна')
  // The connection has served by now.
  await app.faults([{ command: 'ORDER_001', cut: true, after: true, delay: 200, times: 1 }])
  await save()
  await message('Захиалга хадгалагдлаа')
  assert.equal((await app.sent('ORDER_001')).length, 3)
  await app.page.getByText('ЗХ-10002').waitFor()
})

test('a session that ends while a row is typed gives the row and its form back', async () => {
  await addRow()
  await field('lines.0.quantity').fill('7')
  await field('lines.0.price').fill('100')
  await app.faults([{ command: '*', error: { code: 'session_unregistred', text: 'Холболт салсан' }, times: 1 }])
  await field('lines.0.productid').click()
  await message('Холболт салсан')
  await signIn(app.page)
  await shown('700₮').waitFor()
  await choose('lines.0.productid', 'Дэвтэр 48 хуудас')
  await keepRow()
  await shown('Анар гуанз').waitFor()
  await save()
  await message('Захиалга хадгалагдлаа')
})

test('a half-filled form whose session ended waits for its own branch, and goes on there', async () => {
  const { page } = app
  const loseSession = async (branch: string) => {
    await app.faults([{ command: '*', error: { code: 'session_unregistred', text: 'Холболт салсан' }, times: 1 }])
    await button('Жагсаалтаас сонгох').click()
    await message('Холболт салсан')
    await signIn(page, 'tuya')
    await shown(branch).click()
  }
  await loseSession('Төв оффис')
  await openArea(page, 'Борлуулалт')
  await follow(button('Нэмэх'))
  await choose('customerid', 'Анар гуанз')
  await loseSession('Дархан салбар')
  await page.getByText('өөр салбарт хүлээж байна: Төв оффис').waitFor()
  await button('Цэс').click()
  await page.getByRole('button', { name: /^Дархан салбар/ }).click()
  await page.getByTestId('branch-1').click()
  await shown('Анар гуанз').waitFor()
  await addRow()
  await field('lines.0.quantity').waitFor()
})

test('who goes back from a half-filled form is asked, and finds it as it was when he stays', async () => {
  const question = app.page.getByRole('alertdialog').filter({ hasText: 'хадгалагдаагүй байна' })
  await button('Буцах').click()
  await question.getByRole('button').first().click()
  await question.waitFor({ state: 'detached' })
  await shown('Анар гуанз').waitFor()
  await button('Буцах').click()
  await question.getByRole('button').last().click()
  await shown('ЗХ-10000').waitFor()
  // A form that was only looked at is left without a word.
  await follow(button('Нэмэх'))
  await field('customerid').waitFor()
  await follow(button('Буцах'))
  await shown('ЗХ-10000').waitFor()
  assert.equal(await question.count(), 0)
})

test('whatever press leaves a half-filled form asks, and a form that is given up is gone', async () => {
  const { page } = app
  const question = page.getByRole('alertdialog').filter({ hasText: 'хадгалагдаагүй байна' })
  const inMenu = (name: string) => async () => {
    await button('Цэс').click()
    await page.getByRole('navigation').getByRole('button', { name, exact: true }).click()
  }
  const otherTab = () => page.getByRole('tab', { name: 'Харилцагч' }).click()
  // A row that holds nothing is left without a word.
  await addRow()
  await follow(button('Буцах'))
  await addRow()
  await field('lines.0.quantity').fill('7')
  // The browser's own key leaves the box as it is, with the caret in it.
  await page.goBack()
  await question.getByRole('button').first().click()
  await button('Буцах').click()
  await question.getByRole('button').last().click()

  // Opened from the menu, a form has the menu at hand.
  await otherTab()
  await follow(question.getByRole('button').last())
  await inMenu('Шинэ захиалга')()
  await choose('customerid', 'Анар гуанз')
  for (const leave of [otherTab, inMenu('Каталог'), inMenu('Нүүр'), inMenu('Гарах'), () => page.goBack()]) {
    await leave()
    await question.getByRole('button').first().click()
    await question.waitFor({ state: 'detached' })
    await shown('Анар гуанз').waitFor()
  }
  await inMenu('Каталог')()
  await follow(question.getByRole('button').last())
  await page.getByRole('heading', { name: 'Каталог' }).waitFor()
  await goBack(page)
  await page.getByRole('heading', { name: 'Харилцагч' }).waitFor()
  await inMenu('Нүүр')()
  await page.getByRole('heading', { name: 'Меню' }).waitFor()
  assert.equal(await question.count(), 0)
})
