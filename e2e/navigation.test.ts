import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import { type App, follow, openApp, openBeside, rest, signIn } from './app.ts'

let app: App
before(async () => {
  app = await openApp()
  await signIn(app.page)
})
after(() => app.close())

const heading = (name: string) => app.page.getByRole('heading', { name, exact: true }).waitFor()
const tile = (name: string) => app.page.getByRole('button', { name, exact: true })
const exitQuestion = () => app.page.getByRole('alertdialog').getByText('Та гарахдаа итгэлтэй байна уу?')

test('tile, bottom bar and side menu lead into lists, and the browser leads back out of them', async () => {
  const { page } = app
  // A screen that has not loaded is passed by on the way back.
  await follow(tile('Борлуулалт'))
  await heading('Захиалга')
  await follow(page.getByRole('tab', { name: 'Харилцагч' }))
  await heading('Харилцагч')
  await openBeside(page, 'Каталог')
  await heading('Каталог')
  // Browsers pass by what a page adds to its history on the way back, and would leave the app with the next step.
  await page.evaluate(() => {
    history.pushState = () => {
      throw new Error('Added to the history on the way back')
    }
  })
  await page.goBack()
  await heading('Харилцагч')
  await page.getByRole('tab', { name: 'Харилцагч', selected: true }).waitFor()
  await page.goBack()
  await heading('Захиалга')
  await page.goBack()
  await heading('Меню')
  await page.getByRole('tab').first().waitFor({ state: 'detached' })
  await page.goBack()
  await exitQuestion().waitFor()
  await page.goBack()
  await exitQuestion().waitFor({ state: 'detached' })
  await heading('Меню')
  await page.evaluate(() => Reflect.deleteProperty(history, 'pushState'))
})

test('a slow list that the user has left does not come back', async () => {
  const { page, faults } = app
  await faults([{ command: 'PL_MDVIEW_004', held: true }])
  await tile('Мэдээ').click()
  await page.getByRole('progressbar').waitFor()
  await page.goBack()
  await heading('Меню')
  await tile('Хүсэлт').click()
  await faults([])
  await heading('Чөлөөний хүсэлт')
  await rest(page)
  await heading('Чөлөөний хүсэлт')
  await page.goBack()
  await heading('Меню')
})

test('a lost session leaves neither screens nor menus to whoever signs in next', async () => {
  const { page, faults } = app
  await follow(tile('Борлуулалт'))
  await heading('Захиалга')
  const lost = { error: { text: 'Холболт салсан', code: 'session_unregistred' } }
  await faults([{ command: '*', held: true, times: 1, ...lost }])
  await page.getByRole('button', { name: 'Шинэчлэх' }).click()
  await page.getByRole('button', { name: 'Цэс' }).click()
  await page.getByRole('navigation').getByText('Каталог').waitFor()
  await faults([])
  await page.getByRole('alertdialog').getByText('Холболт салсан').waitFor()
  await page.keyboard.press('Escape')
  // Not even the side menu, which was open.
  await page.getByRole('navigation').waitFor({ state: 'hidden' })
  await faults([])
  await signIn(page, 'tuya')
  await page.getByText('Эрдэнэт салбар').click()
  await heading('Меню')
  assert.equal(await page.getByRole('tab').count(), 0)
  assert.equal(await page.getByRole('button', { name: 'Ажилтнууд' }).count(), 0)
  // The key leads back to here and no further: a question would be closed by the next step.
  await page.keyboard.press('Escape')
  await page.goBack()
  await exitQuestion().waitFor()
})
