import assert from 'node:assert/strict'
import { afterEach, beforeEach, test } from 'node:test'
import { type App, follow, openApp, openArea, rest, signIn } from './app.ts'

let app: App
beforeEach(async () => {
  app = await openApp()
  await signIn(app.page)
})
afterEach(() => app.close())

const button = (name: string) => app.page.getByRole('button', { name, exact: true }).locator('visible=true')
const shown = (text: string) => app.page.getByText(text, { exact: true }).locator('visible=true')
const field = (name: string) => app.page.getByTestId(name).locator('visible=true')
const tab = (name: string) => app.page.getByRole('tab', { name, exact: true }).locator('visible=true')
const openMenu = (folder: string, name: string) => openArea(app.page, folder, name)
const requests = (command: string) => app.sent(command)

test('a chart that the server describes wrongly leaves the others on the dashboard', async () => {
  const { page } = app
  await openMenu('Борлуулалт', 'Борлуулалтын хяналт')
  const charts = page.locator('canvas')
  await charts.first().waitFor()
  await shown('Хугацаандаа төлсөн дүн').waitFor()
  await charts.nth(3).waitFor()
  assert.equal(await charts.count(), 4)
  assert.equal((await requests('kpiIndicatorChartDataConfig')).length, 5)
  assert.equal(await page.getByRole('alertdialog').count(), 0)
})

test('a step that is done is ticked; the request stays as it was, and is changed, not made twice', async () => {
  const { page } = app
  await openMenu('Бараа, агуулах', 'Төхөөрөмжийн үзлэг')
  await follow(field('row-0'))
  await field('remark').fill('Дугуй солих')
  await tab('Засвар').click()
  // A press on the box is one on the step: only its form can tick it.
  const step = page.getByRole('checkbox').locator('visible=true').last()
  await step.waitFor()
  await rest(page)
  const box = await step.boundingBox()
  await page.mouse.click(box!.x + 10, box!.y + 10)
  await field('employeeid').click()
  await shown('Г.Анударь').click()
  await button('Хадгалах').click()
  await button('Хаах').click()
  await page.getByRole('checkbox', { checked: true }).locator('visible=true').waitFor()
  await tab('Төхөөрөмжийн үзлэг').click()
  assert.equal(await field('remark').inputValue(), 'Дугуй солих')
  await button('Хадгалах').click()
  await button('Хаах').click()
  const [save, ...others] = await requests('kpiIndicatorDataSave')
  assert.deepEqual([save.parameters.remark, others.length], ['Дугуй солих', 0])
  assert.match(String(save.parameters.id), /^\d+$/)
})

test('the answers of a yearly review are there again after a restart', async () => {
  const { page } = app
  const scores = ['plan', 'quality', 'deadline', 'teamwork', 'initiative'].map((name) => `${name}.score`)
  await openMenu('Миний баг', 'Жилийн үнэлгээ')
  await follow(field('row-0'))
  await field('plan.score').fill('87')
  await button('Хадгалах').click()
  await button('Хаах').click()
  // It says which answer is missing.
  await page.getByRole('alert').first().waitFor()
  assert.deepEqual(await requests('YEARREVIEW_002'), [])
  for (const score of scores.slice(1)) await field(score).fill('90')
  await field('plan.gradeid').click()
  await shown('Сайн').last().click()
  await field('teamwork.isstrong').click()
  await button('Хадгалах').click()
  await button('Хаах').click()

  await page.reload()
  await signIn(page)
  await openMenu('Миний баг', 'Жилийн үнэлгээ')
  await follow(field('row-0'))
  await field('plan.score').waitFor()
  assert.deepEqual(await Promise.all(scores.map((score) => field(score).inputValue())), ['87', '90', '90', '90', '90'])
  await shown('Сайн').waitFor()
  assert.equal(await field('teamwork.isstrong').getAttribute('aria-checked'), 'true')
})

test('each person of a team has a review of his own, saved with the form', async () => {
  const { page } = app
  const review = async (row: number) => {
    await field(`row-${row}`).click()
    await button('Үнэлэх').click()
    await field('plan.score').waitFor()
  }
  await openMenu('Миний баг', 'Багийн үнэлгээ')
  await follow(field('row-0'))
  await shown('Л.Билгүүн').waitFor()
  await review(0)
  await field('plan.score').fill('77')
  await button('Дараах').click()
  await field('teamwork.score').fill('78')
  // Of the grid, of the row, of the form.
  for (const place of ['teamwork.score', 'employeeid']) {
    await button('Хадгалах').last().click()
    await field(place).waitFor({ state: 'detached' })
  }
  await button('Хадгалах').click()
  await button('Хаах').click()

  await follow(field('row-0'))
  await shown('Л.Билгүүн').waitFor()
  await review(0)
  assert.equal(await field('plan.score').inputValue(), '77')
  await page.getByRole('button', { name: 'Буцах' }).locator('visible=true').click()
  await page.getByRole('button', { name: 'Буцах' }).locator('visible=true').click()
  await review(1)
  assert.equal(await field('plan.score').inputValue(), '')
})
