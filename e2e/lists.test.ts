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

const button = (name: string) => app.page.getByRole('button', { name, exact: true }).locator('visible=true')
const shown = (text: string) => app.page.getByText(text, { exact: true }).locator('visible=true')
const open = (area: string, ...below: string[]) => openArea(app.page, area, ...below)
/** Pages that were asked for, each with what it was narrowed to. */
const asked = async () =>
  (await app.sent('PL_MDVIEW_004'))
    .filter(({ parameters }) => parameters.pagingWithoutAggregate === '1')
    .map(({ parameters }) => [parameters.paging.offset, JSON.stringify(parameters.criteria)])
const isInSight = async (text: string) => {
  const [place] = await shown(text).evaluateAll((found) => found.map((element) => element.getBoundingClientRect().y))
  return place > 200 && place < 650
}
const scrollTo = async (text: string) => {
  await app.page.getByTestId('row-0').locator('visible=true').hover()
  while (!(await isInSight(text))) {
    await app.page.mouse.wheel(0, 300)
    // A slow page would be scrolled past it.
    await app.page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))))
  }
}

test('all pages of a filtered list are filtered, and it is found again as it was left', async () => {
  const { page, forget } = app
  await open('Борлуулалт')
  await shown('ЗХ-10000').waitFor()
  await forget()
  await page.getByTestId('ordernumber').fill('ЗХ-09')
  await page.keyboard.press('Enter')
  await shown('ЗХ-10000').waitFor({ state: 'detached' })
  await scrollTo('ЗХ-09920')
  const narrowed = '{"ordernumber":{"0":{"operator":"LIKE","operand":"%ЗХ-09%"}}}'
  assert.deepEqual((await asked()).slice(0, 2), [
    [1, narrowed],
    [2, narrowed],
  ])
  await follow(shown('ЗХ-09920'))
  await follow(button('Буцах'))
  await shown('ЗХ-09920').waitFor()
  // A list that comes back is scrolled once its rows have their places.
  await until(() => isInSight('ЗХ-09920'))
  const search = page.getByTestId('ordernumber').locator('visible=true')
  assert.equal(await search.inputValue(), 'ЗХ-09')
  await button('Арилгах').click()
  await page.keyboard.type('8')
  assert.equal(await search.inputValue(), '8')
})

test('a drag over a text marks it to be copied, and opens nothing; a click opens the record', async () => {
  const { page } = app
  await open('Борлуулалт')
  const box = (await shown('ЗХ-09999').boundingBox())!
  const middle = box.y + box.height / 2
  await page.mouse.move(box.x, middle)
  await page.mouse.down()
  await page.mouse.move(box.x + 50, middle, { steps: 5 })
  await page.mouse.up()
  assert.match(await page.evaluate(() => String(getSelection())), /^ЗХ-/)
  await rest(page)
  assert.equal(await shown('ЗХ-09999').count(), 1)
  await follow(shown('ЗХ-09999'))
})

test('on a phone that lies on its side the rows have the screen: what stands above them scrolls away, and can be typed into', async () => {
  const { page } = app
  await open('Борлуулалт')
  await shown('ЗХ-10000').waitFor()
  await page.setViewportSize({ width: 780, height: 360 })
  const search = page.getByTestId('ordernumber').locator('visible=true')
  await search.fill('ЗХ-09')
  await page.keyboard.press('Enter')
  await shown('ЗХ-10000').waitFor({ state: 'detached' })
  assert.equal(await search.evaluate((box) => box === document.activeElement), true)
  await shown('ЗХ-09999').hover()
  await until(async () => {
    // New rows begin at the top, also where somebody was quicker than they.
    await page.mouse.wheel(0, 300)
    return (await search.boundingBox())!.y < 0
  })
})

test('on its side, too, a list without filters begins at some distance from the header', async () => {
  const { page } = app
  await page.setViewportSize({ width: 844, height: 390 })
  await open('Хүсэлт', 'Миний чөлөө')
  const { y } = (await page.getByTestId('row-0').locator('visible=true').boundingBox())!
  const { y: top, height } = (await button('Шинэчлэх').boundingBox())!
  assert.ok(y >= top + height + 8)
})

test('the last of several questions counts, also when an earlier one is answered later', async () => {
  const { page, faults } = app
  await open('Борлуулалт')
  await shown('ЗХ-10000').waitFor()
  // Rows and sums.
  await faults([{ command: 'PL_MDVIEW_004', held: true, times: 2 }])
  await app.forget()
  await page.getByTestId('ordernumber').fill('ЗХ-00001')
  await page.keyboard.press('Enter')
  await until(async () => (await app.sent('PL_MDVIEW_004')).length === 2)
  await page.getByTestId('ordernumber').fill('ЗХ-00002')
  await page.keyboard.press('Enter')
  await shown('ЗХ-00002').waitFor()
  await faults([])
  await rest(page)
  assert.equal(await shown('ЗХ-00002').count(), 1)
})

test('children open below their row by keyboard, and show their new name after it was changed there', async () => {
  const { page } = app
  await open('Бараа, агуулах', 'Ангиллын мод')
  await page.getByRole('button', { name: 'Ахуйн бараа' }).locator('visible=true').press('Enter')
  await shown('Угаалгын бодис').waitFor()
  await page.getByRole('list').getByRole('button', { name: 'Үйлдэл' }).first().press('Enter')
  await button('Засах').press('Enter')
  await page.getByTestId('name').locator('visible=true').fill('Цэвэрлэгээ')
  await button('Хадгалах').click()
  await page.getByRole('alertdialog').getByRole('button').last().click()
  await shown('Цэвэрлэгээ').waitFor()
})

test('among many that are unfolded below a row, the user comes back to where he was', async () => {
  const { page } = app
  let row: object | undefined
  await page.route('**/runJsonz', async (route) => {
    const { parameters } = (unpack(route.request().postData()!) as any).request
    const [above] = Object.values<any>(parameters?.criteria?.parentid ?? {})
    if (!above) return route.continue()
    const answer = await route.fetch()
    const content = unpack(await answer.text()) as any
    row ??= content.response.result[0]
    const name = above.operator === '=' ? 'Тавиур' : 'Өрөө'
    const one = (_: unknown, at: number) => ({ ...row, id: `${name}${at}`, name: `${name} ${at}` })
    content.response.result = { ...Array.from({ length: 49 }, one) }
    return route.fulfill({ body: pack(content), contentType: 'text/plain' })
  })
  await open('Бараа, агуулах', 'Ангиллын мод')
  await shown('Өрөө 7').click()
  const shelf = shown('Тавиур 20')
  await shelf.scrollIntoViewIfNeeded()
  await rest(page)
  const { y } = (await shelf.boundingBox())!
  await follow(page.getByRole('tab', { name: 'Хөдөлгөөн' }))
  await goBack(page)
  await rest(page)
  assert.ok(Math.abs((await shelf.boundingBox())!.y - y) < 3)
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})

test('a swipe uncovers the actions of a row, another one covers them; the user stays where he is', async () => {
  const { page } = app
  const touch = await page.context().newCDPSession(page)
  await touch.send('Emulation.setTouchEmulationEnabled', { enabled: true })
  await open('Борлуулалт')
  const swipe = async (name: string, by: number) => {
    const { x, y } = (await shown(name).boundingBox())!
    const at = (moved: number) => [{ x: Math.max(x, 0) + (by < 0 ? 250 : 10) + moved, y }]
    await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) })
    for (let step = 1; step <= 10; step++) {
      await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at((by * step) / 10) })
      await page.waitForTimeout(16)
    }
    await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  await swipe('ЗХ-10000', -220)
  await button('Төлөв').waitFor()
  await swipe('ЗХ-09999', -220)
  await rest(page)
  assert.equal(await button('Төлөв').count(), 1)
  await swipe('Эрдэнэт Үйлс ХХК', 220)
  await button('Төлөв').waitFor({ state: 'detached' })
  await shown('ЗХ-09999').waitFor()
  // With the phone on its side the first row lies where the list's own button is.
  await page.setViewportSize({ width: 667, height: 375 })
  await rest(page)
  const [add, more] = await Promise.all([button('Нэмэх'), button('Үйлдэл').first()].map((one) => one.boundingBox()))
  assert.ok(add!.x + add!.width <= more!.x)
  // On a tablet rows stand side by side: the one that is swiped does not lie over the one before it.
  await page.setViewportSize({ width: 1024, height: 768 })
  await rest(page)
  await swipe('ЗХ-09999', -220)
  await rest(page)
  const name = shown('Эрдмийн далай цогцолбор сургууль')
  assert.ok(
    await name.evaluate((text) => {
      const { x, y, width, height } = text.getBoundingClientRect()
      return document.elementFromPoint(x + width / 2, y + height / 2) === text
    }),
  )
})

test('where rows stand side by side, a tick is nearer to its own row than to the one before it', async () => {
  const { page } = app
  await page.setViewportSize({ width: 1024, height: 768 })
  await open('Борлуулалт')
  await follow(button('Нэмэх'))
  await follow(button('Жагсаалтаас сонгох'))
  const boxes = page.locator('[role="checkbox"][aria-hidden] > div').locator('visible=true')
  const rows = ['row-0', 'row-1'].map((row) => page.getByTestId(row).locator('visible=true'))
  const [before, own, tick] = await Promise.all([...rows, boxes.nth(1)].map((one) => one.boundingBox()))
  assert.ok(own!.x - (tick!.x + tick!.width) < tick!.x - (before!.x + before!.width))
})

test('where rows stand side by side, so do the boxes that filter them', async () => {
  const { page } = app
  await page.setViewportSize({ width: 1024, height: 768 })
  await open('Ажилтнууд')
  const boxes = ['fullname', 'departmentid'].map((path) => page.getByTestId(path).locator('visible=true').boundingBox())
  const [name, department] = await Promise.all(boxes)
  assert.ok(name!.x + name!.width < department!.x && department!.y < name!.y + name!.height)
})

test('a list that a filter has emptied shows the row that is added to it', async () => {
  await open('Бараа, агуулах', 'Нийлүүлэгч')
  await app.page.getByTestId('name').fill('Шинэ нийлүүлэгч')
  await app.page.keyboard.press('Enter')
  // Who does not see it hears it.
  await app.page.locator('[aria-live="polite"]').getByText('Мэдээлэл олдсонгүй').waitFor()
  // The list notes where its user is a moment after it has changed.
  await app.page.waitForTimeout(300)
  await button('Нэмэх').click()
  await app.page.getByTestId('name').locator('visible=true').fill('Шинэ нийлүүлэгч')
  await button('Хадгалах').click()
  await shown('Шинэ нийлүүлэгч').waitFor()
})

test('a row of an order that leads to its customer opens and saves him, and not the one whose id is the order’s', async () => {
  const { page } = app
  await open('Борлуулалт', 'Лавлах захиалга')
  const row = page.getByTestId('row-0').locator('visible=true')
  const [name] = (await row.innerText()).split('\n')
  await follow(row)
  assert.equal(await page.getByTestId('name').locator('visible=true').inputValue(), name)
  await page.getByTestId('phone').locator('visible=true').fill('99001122')
  await button('Хадгалах').click()
  await row.getByText('99001122').waitFor()
  const [{ parameters }] = await app.sent('CUSTOMER_002')
  assert.deepEqual([parameters.name, parameters.phone], [name, '99001122'])
})

test('records that are entered one after the other all belong to the row from which the first was opened', async () => {
  const { page } = app
  await open('Борлуулалт')
  await follow(page.getByRole('tab', { name: 'Харилцагч' }))
  const row = page.getByTestId('row-1').locator('visible=true')
  await row.locator('..').getByRole('button', { name: 'Үйлдэл' }).click()
  await follow(button('Шинэ ажил'))
  for (const title of ['Утасдах', 'Очих']) {
    await page.getByTestId('title').locator('visible=true').fill(title)
    await button('Хадгалах').click()
    await button('Хаах').click()
    await page.getByRole('alertdialog').waitFor({ state: 'detached' })
  }
  const [first, second] = (await app.sent('TASK_001')).map(({ parameters }) => parameters)
  assert.deepEqual([second.title, second.customerid], ['Очих', first.customerid])
  assert.ok(first.customerid)
})

test('the list behind another tab begins at its top, however far its user was in the one before', async () => {
  await open('Борлуулалт', 'Борлуулалтын өрөө')
  await scrollTo('ЗХ-09940')
  await follow(app.page.getByRole('tab', { name: 'Харилцагч', exact: true }).locator('visible=true').last())
  await until(() => app.page.getByTestId('row-0').locator('visible=true').count())
})
