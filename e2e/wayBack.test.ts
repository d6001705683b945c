import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import { pack, unpack } from '../sample-server/protocol/codec.ts'
import { type App, follow, goBack, openApp, openArea, openBeside, rest, signIn } from './app.ts'

let app: App
before(async () => {
  app = await openApp()
  await signIn(app.page)
})
after(() => app.close())

const tab = (name: RegExp | string) => app.page.getByRole('tab', { name })
/** What can be seen, from the top down, and where. */
const inSight = () =>
  app.page.evaluate(() => {
    const screen = [...document.querySelectorAll('[role=main]')].findLast((one) => one.checkVisibility())!
    return [...screen.querySelectorAll('[data-testid], [role=button], h1')]
      .map((element) => ({ place: element.getBoundingClientRect(), text: element.textContent }))
      .filter(({ place }) => place.bottom > 1 && place.top < innerHeight - 1)
      .map(({ place: { left, top }, text }) => ({ left, top, text }))
      .sort((one, other) => Math.round(one.top - other.top) || Math.round(one.left - other.left))
  })
const scroll = async (by: number) => {
  await app.page.mouse.move(195, 500)
  await app.page.mouse.wheel(0, by)
}
/** Leaves the screen, comes back, and finds it as it was. */
const visit = async (leave: () => Promise<unknown>) => {
  await rest(app.page)
  const before = await inSight()
  await leave()
  await goBack(app.page)
  await rest(app.page)
  const now = await inSight()
  assert.deepEqual(
    now.map(({ text }) => text),
    before.map(({ text }) => text),
  )
  // Heights are measured anew, to fractions of a point.
  const moved = now.map(({ left, top }, at) => Math.hypot(left - before[at].left, top - before[at].top))
  assert.ok(Math.max(...moved) < 3, `Moved by ${moved}`)
}

test('lists and forms are found again where they were scrolled to', async () => {
  const { page } = app
  await openArea(page, 'Борлуулалт')
  await openBeside(page, 'Каталог')
  // At its end, also after a scanner has lain over it.
  await scroll(30_000)
  await visit(() => follow(tab('Харилцагч')))
  await visit(() => follow(page.getByRole('button', { name: /^QR code/ })))
  await follow(tab('Захиалга'))
  await scroll(400)
  await visit(() => follow(page.getByTestId('row-5')))
  await follow(page.getByTestId('row-5'))
  // Its rows and files come late.
  await scroll(3000)
  await visit(() => follow(tab('Бүгд')))
})

test('hundreds of rows are drawn where the user comes near to them, and none runs away from him', async () => {
  const { page } = app
  const names = ['Шар будаа', 'Маш урт нэртэй тул хоёр мөр эзэлдэг, тайлбараа нэрэндээ агуулсан бараа']
  await page.route('**/runJsonz', async (route) => {
    const answer = await route.fetch()
    const content = unpack(await answer.text()) as any
    const order = content.response?.result
    if (!order?.lines) return route.fulfill({ response: answer })
    const line = (_: unknown, at: number) => ({
      ...order.lines[0],
      id: `${at}`,
      productid: `${at + 1} ${names[Number(at % 7 === 6)]}`,
    })
    order.lines = { ...Array.from({ length: 300 }, line) }
    return route.fulfill({ body: pack(content), contentType: 'text/plain' })
  })
  await follow(tab('Захиалга'))
  await follow(page.getByTestId('row-2'))
  const rows = page.getByRole('main').locator('visible=true').last().getByRole('listitem')
  await rest(page)
  assert.ok((await rows.count()) < 100)
  // What stands below the rows stays where it is as soon as it is seen, while those above it are drawn.
  const below = page.getByText('Нийт дүн').locator('visible=true')
  const placeBelow = async () => (await below.boundingBox())!.y
  await scroll(100_000)
  await page.getByText('300 Шар будаа').waitFor()
  const seen = await placeBelow()
  await rest(page)
  assert.ok(Math.abs((await placeBelow()) - seen) < 3)
  await visit(() => follow(tab('Харилцагч')))
  // In the middle, to which nobody has come yet.
  await scroll(-12_000)
  await visit(() => follow(tab('Харилцагч')))
  assert.ok((await rows.count()) < 200)
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})

test('a line of cards is found again where it was moved to', async () => {
  const { page } = app
  await page.route('**/runJsonz', async (route) => {
    const answer = await route.fetch()
    const content = unpack(await answer.text()) as any
    const options = content.response?.result?.meta_group_grid_options_mobile
    if (options) Object.assign(options, { mobiletheme: 'DV_theme58', widgetconfig: null })
    return route.fulfill({ body: pack(content), contentType: 'text/plain' })
  })
  await page.goBack()
  await openBeside(page, 'Борлуулалтын тайлан')
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  await page.getByTestId('row-0').hover()
  await page.mouse.wheel(4000, 0)
  await rest(page)
  const card = page.getByTestId('row-35')
  const seen = (await card.boundingBox())!.x
  await follow(card)
  await goBack(page)
  await rest(page)
  assert.ok(Math.abs((await card.boundingBox())!.x - seen) < 3)
})

test('pages are found again at their tabs, with the same card in the middle', async () => {
  const { page } = app
  await page.goBack()
  await openBeside(page, 'Нүүр')
  await openArea(page, 'Өнөөдөр')
  await page.getByRole('button', { name: '5/8' }).click()
  await rest(page)
  await visit(async () => {
    await page.mouse.click(195, 360)
    await page.getByRole('heading', { name: 'Бараа', exact: true }).waitFor()
  })
  await tab(/^Хүсэлт/).click()
  await visit(() => follow(page.getByRole('region', { name: 'Миний өдөр' }).getByText('хоног').first()))
  await openBeside(page, 'Нүүр')
  await openArea(page, 'Борлуулалт', 'Борлуулалтын самбар')
  await page.getByRole('main').getByRole('tab', { name: 'Захиалга' }).click()
  await visit(() => follow(page.getByTestId('row-2')))
})

test('a menu that is pressed twice opens once, and nothing that it opens is marked', async () => {
  const { page } = app
  const heading = (name: string) => page.getByRole('heading', { name, exact: true }).waitFor()
  await openBeside(page, 'Нүүр')
  await page.getByRole('button', { name: 'Борлуулалт', exact: true }).dblclick()
  await heading('Захиалга')
  await rest(page)
  assert.equal(await page.evaluate(() => String(getSelection())), '')
  await tab('Бүгд').dblclick()
  await heading('Бүгд')
  await rest(page)
  await page.goBack()
  await heading('Захиалга')
  await page.getByRole('button', { name: 'Цэс' }).click()
  await page.getByRole('navigation').getByRole('button', { name: 'Хувийн мэдээлэл' }).dblclick()
  await heading('Хувийн мэдээлэл')
  await rest(page)
  await page.goBack()
  await heading('Захиалга')
})

test('the way back leads to the samples of charts, too', async () => {
  const { page } = app
  const heading = (name: string) => page.getByRole('heading', { name, exact: true }).waitFor()
  await openBeside(page, 'E-Charts')
  await heading('Chart Example')
  await tab('Бүгд').click()
  await heading('Бүгд')
  await page.goBack()
  await heading('Chart Example')
})
