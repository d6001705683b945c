import assert from 'node:assert/strict'
import { afterEach, beforeEach, test } from 'node:test'
import { type App, openApp, openArea, openBeside, rest, signIn, until } from './app.ts'

let app: App
beforeEach(async () => {
  app = await openApp()
  await signIn(app.page)
  await openArea(app.page, 'Талбарын загвар')
})
afterEach(() => app.close())

const shown = (text: string) => app.page.getByText(text, { exact: true }).locator('visible=true').last()
const button = (name: string) => app.page.getByRole('button', { name, exact: true }).locator('visible=true').last()
const option = (name: string) => app.page.getByRole('option', { name, exact: true })
const field = (path: string) => app.page.getByTestId(path).locator('visible=true')

/** Saves the open record and returns what the server got. */
const save = async (command: string) => {
  await app.forget()
  await button('Хадгалах').click()
  await app.page.getByRole('alertdialog').filter({ hasText: 'амжилттай' }).getByRole('button').last().click()
  const [{ parameters }] = await app.sent(command)
  return parameters
}

type Entry = (path: string) => Promise<unknown>
const type =
  (text: string): Entry =>
  (path) =>
    field(path).fill(text)
const pick =
  (...names: string[]): Entry =>
  async (path) => {
    const adding = field(path).getByRole('button', { name: 'Сонгох' })
    await ((await adding.count()) ? adding : field(path)).click()
    for (const name of names) await option(name).click()
    if (names.length > 1) await button('Хаах').click()
  }
const press =
  (...names: string[]): Entry =>
  async (path) => {
    for (const name of names) await field(path).getByText(name, { exact: true }).click()
  }
const pressHotel = press('Зочид буудал')
const chooseDay: Entry = async (path) => {
  await field(path).click()
  await app.page
    .getByRole('dialog')
    .getByTestId(/^day-.*-15$/)
    .click()
}
/** The week and the month stand open on the page. */
const pressDay: Entry = (path) =>
  field(path)
    .getByTestId(/^day-.*-15$/)
    .click()
const pressMonday: Entry = (path) => field(path).getByRole('tab').first().click()
const chooseMoment: Entry = async (path) => {
  await chooseDay(path)
  await app.page.getByRole('listbox', { name: 'Минут' }).getByText('50', { exact: true }).click()
  await button('Сонгох').click()
}
/** What has to be filled in cannot be saved when it is off. */
const turnOff: Entry = async (path) => (path.endsWith('2') ? undefined : field(path).click())

const text = 'Нар & "сар" <5'
const forms: { list: string; record: string; command: string; entries: Record<string, Entry>; saved?: object }[] = [
  {
    list: 'Бичих',
    record: 'Бөглөсөн',
    command: 'WRITINGFIELDS_002',
    entries: {
      plain: type(text),
      input: type(text),
      righticon: type(text),
      lefticon: type(text),
      rightinput: type(text),
      search: type(text),
      bandsearch: type(text),
      long: type('нэг\nхоёр'),
      whole: type('1300'),
      amount: type('1234.5'),
      code: type('8650000000024'),
      day: chooseDay,
      moment: chooseMoment,
      cardday: chooseDay,
      week: pressMonday,
      month: pressDay,
      switch: turnOff,
      iconswitch: turnOff,
      terms: turnOff,
      check: turnOff,
    },
    saved: { plain: text, search2: text, long: 'нэг\nхоёр', amount2: '1234.5', switch: '0', switch2: '1' },
  },
  {
    list: 'Сонгох',
    record: 'Хоосон',
    command: 'CHOOSINGFIELDS_002',
    entries: {
      combo: pick('Зочид буудал'),
      popup: pick('М.Тэмүүлэн'),
      both: pick('М.Тэмүүлэн'),
      tabs: pressHotel,
      buttons: pressHotel,
      icons: pressHotel,
      radio: pressHotel,
      several: pick('Сургууль', 'Дэлгүүр'),
      boxes: press('Сургууль', 'Дэлгүүр'),
      level: pick('А.Хулан'),
      twolevels: press('Зочид буудал', 'М.Тэмүүлэн'),
      circles: pick('Б.Солонго', 'А.Хулан'),
    },
  },
]

for (const { list, record, command, entries, saved = {} } of forms) {
  test(`what was entered by hand is saved the same when it comes from the server: ${list}`, async () => {
    await openBeside(app.page, list)
    await shown(record).click()
    for (const [name, enter] of Object.entries(entries)) for (const path of [name, `${name}2`]) await enter(path)
    const entered = await save(command)
    assert.partialDeepStrictEqual(entered, saved)
    await shown(record).click()
    await field(Object.keys(entries)[0]).waitFor()
    assert.deepEqual(await save(command), entered)
  })
}

test('the sign of where the keyboard is lies on no letter of a button that begins or ends with a text', async () => {
  const room = async (text: string) => {
    const word = app.page.getByRole('button').getByText(text, { exact: true }).locator('visible=true').first()
    await app.page.keyboard.press('Tab')
    return word.evaluate((element) => {
      const button = element.closest<HTMLElement>('[role=button]')!
      button.focus()
      const written = document.createRange()
      written.selectNodeContents(element)
      const [letters, edges] = [written, button].map((part) => part.getBoundingClientRect())
      const sign = getComputedStyle(button, '::after')
      const [left, right, line] = [sign.left, sign.right, sign.borderLeftWidth].map(Number.parseFloat)
      return Math.min(letters.left - edges.left - left, edges.right - letters.right - right) - line
    })
  }
  await openBeside(app.page, 'Бичих')
  await shown('Бөглөсөн').click()
  for (const text of ['box-2.png', 'Засах']) assert.ok((await room(text)) > 0, text)
})

test('the label of a switch stays a word in the narrow column of a list', async () => {
  await openBeside(app.page, 'Бичих')
  await shown('Бөглөсөн').click()
  const height = async () => (await field('switch').getByText('Унтраалга', { exact: true }).boundingBox())!.height
  const line = await height()
  await field('switch').evaluate((column) => Object.assign(column.style, { width: '80px', flexGrow: '0' }))
  assert.equal(await height(), line)
})

test('a name that is written from right to left begins where all others do', async () => {
  await openBeside(app.page, 'Бичих')
  const edges = await shown('Бөглөсөн').evaluate((name) =>
    [name.textContent, 'محمد'].map((text) => {
      name.textContent = text
      const letters = document.createRange()
      letters.selectNodeContents(name)
      return letters.getBoundingClientRect().left
    }),
  )
  assert.equal(Math.round(edges[1]), Math.round(edges[0]))
})

test('a signature stays whole when the phone is turned while somebody signs, and when the cross is pressed', async () => {
  const { page } = app
  await openBeside(page, 'Бичих')
  await shown('Бөглөсөн').click()
  await button('Гарын үсэг').click()
  const paper = page.getByRole('dialog').getByRole('img').last()
  const draw = async (from: number, to: number) => {
    const { x, y, width } = (await paper.boundingBox())!
    await page.mouse.move(x + width * from, y + 20)
    await page.mouse.down()
    await page.mouse.move(x + width * to, y + 80, { steps: 5 })
    await page.mouse.up()
  }
  await page.setViewportSize({ width: 844, height: 390 })
  await draw(0.7, 0.9)
  await page.setViewportSize({ width: 390, height: 844 })
  await draw(0.1, 0.2)
  // Who has signed may have gone: a slip at the cross takes nothing away unasked.
  await page.getByRole('dialog').getByRole('button', { name: 'Хаах' }).click()
  await button('Үлдэх').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Хадгалах' }).click()
  const picture = page.getByTestId('signature').locator('img').last()
  const wide = () => picture.evaluate((image) => (image as HTMLImageElement).naturalWidth > 200)
  await until(wide)
})

test('on a small phone nobody has to scroll over the time, and so turn it, to choose it', async () => {
  const { page } = app
  await openBeside(page, 'Бичих')
  await page.setViewportSize({ width: 360, height: 640 })
  await shown('Бөглөсөн').click()
  await field('moment').click()
  await rest(page)
  const { y, height } = (await button('Сонгох').boundingBox())!
  assert.ok(y + height <= 640)
})
