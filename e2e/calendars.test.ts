import assert from 'node:assert/strict'
import { afterEach, beforeEach, test } from 'node:test'
import { pack, unpack } from '../sample-server/protocol/codec.ts'
import { type App, follow, goBack, openApp, openArea, rest, signIn, until } from './app.ts'

let app: App
beforeEach(async () => {
  app = await openApp()
  await signIn(app.page)
})
afterEach(() => app.close())

const shown = (text: string) => app.page.getByText(text, { exact: true }).locator('visible=true').last()
const button = (name: string | RegExp) =>
  app.page.getByRole('button', { name, exact: true }).locator('visible=true').last()
const field = (path: string) => app.page.getByTestId(path).locator('visible=true').last()
const press = (key: string) => app.page.keyboard.press(key)

const open = (area: string, name: string) => openArea(app.page, area, name)
const message = async (text: string) => {
  const dialog = app.page.getByRole('alertdialog').filter({ hasText: text })
  await dialog.getByRole('button').last().click()
  await dialog.waitFor({ state: 'detached' })
}
/** Answers by their numbers that the last save of an exam has sent as chosen. */
const sentAnswers = async () => {
  const saves = await app.sent('EXAM_002')
  assert.equal(saves.length, 1, 'the exam was not sent once')
  const rows = Object.values<any>(saves[0].parameters.answers)
  return rows.flatMap(({ iscorrect, description }, index) => (iscorrect === '1' || description ? [index] : []))
}

test('an exam is passed with the keys alone: nothing is forgotten, and it is sent once', async () => {
  await open('Ажил', 'Шалгалт')
  await shown('Хөдөлмөрийн аюулгүй байдал').click()
  const answer = async (role: 'radio' | 'checkbox', ...names: string[]) => {
    for (const name of names) {
      await app.page.getByRole(role, { name }).focus()
      await press('Space')
    }
  }
  const next = async () => {
    await button('Дараах').focus()
    await press('Enter')
  }
  await answer('radio', '60 см', '15–20 см')
  await app.page.getByRole('radio', { name: '15–20 см', checked: true }).waitFor()
  assert.equal(await app.page.getByRole('radio', { checked: true }).count(), 1)
  await next()
  await next()
  await answer('radio', 'Дохиолол дарна')
  await next()
  await app.page.getByRole('textbox', { name: 'Хариулт' }).fill('Гэрэл нэмэх')
  await button('Дуусгах').click()
  await message('Асуултуудад бүрэн хариулна уу')

  await button('Өмнөх').click()
  await button('Өмнөх').click()
  await answer('checkbox', 'Хамгаалалтын малгай', 'Чихэвч', 'Хатуу хошуутай гутал', 'Чихэвч')
  await next()
  await next()
  assert.equal(await app.page.getByRole('textbox', { name: 'Хариулт' }).inputValue(), 'Гэрэл нэмэх')
  await button('Дуусгах').click()
  await message('Та дуусгахдаа итгэлтэй байна уу?')
  await message('Шалгалт илгээгдлээ')
  assert.deepEqual(await sentAnswers(), [1, 4, 7, 8, 11])

  // Two of the three questions with a right answer.
  await shown('67%').waitFor()
  await shown('Хөдөлмөрийн аюулгүй байдал').click()
  assert.ok(await app.page.getByRole('radio').first().isDisabled())
})

test('when time is up an exam is sent as it is, also while its user is asked whether he is done', async () => {
  await app.page.clock.install()
  await open('Ажил', 'Шалгалт')
  await shown('Мэдээллийн аюулгүй байдал').click()
  await app.page.getByRole('radio').nth(2).click()
  await app.page.clock.fastForward('03:00')
  await field('minutes')
    .filter({ hasText: /^0[12]:\d\d$/ })
    .waitFor()
  await button('Дараах').click()
  await app.page.getByRole('radio').nth(1).click()
  await button('Дуусгах').click()
  await app.page.getByRole('alertdialog').filter({ hasText: 'итгэлтэй' }).waitFor()
  await app.page.clock.fastForward('02:00')
  await message('Шалгалт илгээгдлээ')
  assert.deepEqual(await sentAnswers(), [2, 4])
  await shown('100%').waitFor()
})

test('seats of a bus are taken and given back, and stay so', async () => {
  const seat = (name: string) => app.page.getByRole('checkbox', { name, exact: true })
  const openTrip = async () => {
    await field('row-0').click()
    await seat('3').waitFor()
  }
  await open('Ажил', 'Аялал')
  await openTrip()
  assert.ok(await app.page.getByRole('checkbox', { name: '1, Боломжгүй', exact: true }).isDisabled())
  const booked = async () => Number(/\d+$/.exec(await field('booked').innerText())![0])
  const before = await booked()
  for (const name of ['3', '4', '2']) {
    await seat(name).focus()
    await press('Space')
  }
  await seat('2')
    .and(app.page.getByRole('checkbox', { checked: false }))
    .waitFor()
  await until(async () => (await booked()) === before + 1)
  await button('Хадгалах').click()
  await message('Суудал захиалагдлаа')
  await openTrip()
  assert.deepEqual(await Promise.all(['2', '3', '4'].map((name) => seat(name).isChecked())), [false, true, true])
})

test('a time table shows other weeks, and what there is on a day', async () => {
  await open('Ажил', 'Сургалтын хуваарь')
  await app.page.getByRole('tab', { name: '7 хоног' }).click()
  const title = () => app.page.locator('[aria-live=polite]').locator('visible=true').first().innerText()
  const first = await title()
  await button('Дараах').click()
  await until(async () => (await title()) !== first)
  const event = app.page
    .getByRole('button', { name: /, \d\d:00 - \d\d:00\b/ })
    .locator('visible=true')
    .first()
  const name = (await event.getAttribute('aria-label'))!.split(',')[0]
  await event.click()
  await app.page.getByRole('dialog').getByText(name).waitFor()
  await press('Escape')

  await app.page.getByRole('tab', { name: 'Сар' }).click()
  const day = app.page.getByRole('button', { name: / 15, [2-9] бүртгэл$/ }).or(button(/ 1[4-8], [2-9] бүртгэл$/))
  await day.first().click()
  await app.page.getByRole('dialog').getByText('Багш').nth(1).waitFor()
  await press('Escape')
  const chosen = await title()
  await app.page.getByRole('tab', { name: 'Өдөр' }).click()
  assert.equal((await title()).slice(0, 4), chosen.slice(0, 4))
})

test('a calendar loads the month that is shown, and keeps the chosen day for the way back', async () => {
  await open('Хүсэлт', 'Чөлөөний хуанли')
  await app.forget()
  await button('Өмнөх').click()
  await until(async () => (await app.sent('PL_MDVIEW_004')).length)
  const marked = app.page.getByRole('button', { name: /бүртгэл$/ }).locator('visible=true')
  await marked.first().click()
  const { parameters } = (await app.sent('PL_MDVIEW_004')).at(-1)
  assert.match(parameters.criteria.filterstartdate[0].operand, /-01$/)
  const day = await app.page.getByRole('heading').locator('visible=true').last().innerText()
  await field('row-0').click()
  await shown('Хянах ажилтан:').waitFor()
  await button('Буцах').click()
  await marked.first().waitFor()
  await app.page.getByRole('heading', { name: day, exact: true }).waitFor()
  await app.page.locator('[aria-current]').locator('visible=true').first().waitFor()
})

test('a plan that is shown by months still is when its user comes back from an entry', async () => {
  await open('Ажил', 'Ажлын хуанли')
  const months = (selected: boolean) =>
    app.page.getByRole('tab', { name: 'Сар', exact: true, selected }).locator('visible=true')
  await months(false).click()
  await app.page
    .getByRole('button', { name: /бүртгэл$/ })
    .locator('visible=true')
    .first()
    .click()
  await field('row-0').click()
  await field('title').waitFor()
  await button('Буцах').click()
  await field('row-0').waitFor()
  await months(true).waitFor()
})

test('on a day with many entries the user comes back to the one that he has opened', async () => {
  const { page } = app
  const begins = new Date().toLocaleDateString('sv')
  await page.route('**/runJsonz', async (route) => {
    const answer = await route.fetch()
    const content = unpack(await answer.text()) as any
    const task = content.response?.result?.[0]
    if (!task?.begins) return route.fulfill({ response: answer })
    content.response.result = Array.from({ length: 40 }, (_, at) => ({ ...task, begins, title: `${at}.` }))
    return route.fulfill({ body: pack(content), contentType: 'text/plain' })
  })
  await open('Ажил', 'Ажлын хуанли')
  await shown('0.').waitFor()
  await page.mouse.move(195, 600)
  await page.mouse.wheel(0, 30_000)
  await follow(shown('39.'))
  await goBack(page)
  await rest(page)
  assert.ok((await shown('39.').boundingBox())!.y < 844)
})
