import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import { type App, goBack, openApp, openArea, signIn } from './app.ts'

let app: App
before(async () => {
  app = await openApp()
  await signIn(app.page)
  await app.page.getByRole('button', { name: 'Борлуулалт', exact: true }).waitFor()
})
after(() => app.close())

const openMenu = () => app.page.getByRole('button', { name: 'Цэс', exact: true }).first().click()

test('the gallery shows every sample in its order and asks the server for nothing', async () => {
  const { page } = app
  await openMenu()
  await page.getByText('Widgets', { exact: true }).click()
  await page.getByRole('button', { name: 'Дэмжих' }).waitFor()
  await app.forget()
  await openMenu()
  const labels = (await page.getByTestId(/^side-\d+$/).allInnerTexts()).map((label) => label.split('\n').at(-1)!)
  assert.equal(labels.length, 80)
  assert.deepEqual([labels[0], labels[56], labels[79].slice(0, 12)], ['Асуудлын дэлгэрэнгүй', 'Групп', 'Landing page'])
  for (const [index, label] of labels.entries()) {
    if (index) await openMenu()
    await page.getByTestId(`side-${index}`).click()
    await page.getByTestId(`side-${index}`).waitFor({ state: 'hidden' })
    assert.equal(await page.getByText('Энэ хуудсыг харуулж чадсангүй').count(), 0, label)
  }
  assert.deepEqual(await app.sent(), [])
})

test('back from the gallery is the menu; every kind of chart in the examples can be drawn', async () => {
  const { page } = app
  await goBack(page)
  await page.getByRole('heading', { name: 'Меню' }).waitFor()
  await openMenu()
  assert.equal(await page.getByTestId(/^side-/).count(), 0, 'samples are left in the menu')
  await page.getByText('E-Charts', { exact: true }).click()
  const kinds = ['Line', 'Pie', 'Bar', 'Scatter', 'Radar', 'Graph', 'Tree', 'Sunburst', 'Parallel', 'Funnel', 'Gauge']
  for (const kind of kinds) {
    await page.getByText(kind, { exact: true }).click()
    await page.locator('canvas, svg[width]').first().waitFor()
    await page.getByRole('button', { name: 'Буцах' }).first().click()
  }
})

test('what is written in the chat stands below the other messages, and goes nowhere', async () => {
  const { page } = app
  await page.goto(app.address)
  await signIn(page)
  await openArea(page, 'Шинжилгээ')
  await page.getByText('Чатын загвар').click()
  const box = page.getByRole('textbox', { name: 'Тайлбар бичих...' })
  await page.getByRole('button', { name: 'Дуу бичих' }).waitFor()
  await app.forget()
  await box.fill('Хүлээж байя')
  await page.getByRole('button', { name: 'Илгээх' }).click()
  await page.getByRole('button', { name: 'Дуу бичих' }).waitFor()
  const main = await page.getByRole('main').innerText()
  assert.ok(main.indexOf('Хүлээж байя') > main.indexOf('Жолооч 9 цагт'))
  assert.deepEqual([await box.inputValue(), await app.sent()], ['', []])
})

test('prices are read whole in a table and on a shelf, also on a narrow phone', async () => {
  const { page } = app
  await page.setViewportSize({ width: 360, height: 800 })
  for (const template of ['DVtheme139', 'DVtheme30']) {
    await page.goto(`${app.address}/#showcase/templates/${template}`)
    await page.reload()
    const price = page.getByTestId('case-ordinary').getByText('150,000.00', { exact: true })
    const [shown, needed] = await price.evaluate((text) => [text.clientWidth, text.scrollWidth])
    assert.ok(needed <= shown, `${template}: ${shown} of ${needed}`)
  }
})

test('the band behind the first fields stays when its own picture is still to be given', async () => {
  const { page } = app
  await page.goto('about:blank')
  await page.goto(`${app.address}/#showcase/templates/MyAttendance/hard`)
  const form = page.getByTestId('case-missing')
  await form.getByRole('alert').first().waitFor()
  const band = await form.locator('[style*="linear-gradient"]').first().boundingBox()
  const last = await form.getByText('00:00').first().boundingBox()
  assert.ok(band!.y + band!.height > last!.y + last!.height, 'white letters on a white page')
})

test('a number plate is typed over the one that is there, also where they are alike, or pasted', async () => {
  const { page } = app
  await page.goto(`${app.address}/#showcase/templates/CarNumberRegister`)
  await page.reload()
  const boxes = page.getByTestId('case-ordinary').getByPlaceholder('0', { exact: true })
  const plate = () => boxes.evaluateAll((all) => all.map((box) => (box as HTMLInputElement).value).join(''))
  await boxes.first().click()
  await page.keyboard.type('1224')
  assert.equal(await plate(), '1224')
  await boxes.nth(1).click()
  await page.keyboard.insertText('4521УБА')
  assert.equal(await plate(), '4521')
})
