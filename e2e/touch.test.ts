import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import { type App, goBack, openApp, openArea, rest, signIn, until } from './app.ts'
import { type Fingers, openFingers } from './fingers.ts'

let app: App
let fingers: Fingers
before(async () => {
  app = await openApp({ byTouch: true })
  fingers = await openFingers(app.page)
  await signIn(app.page)
})
after(() => app.close())

const heading = (name: string) => app.page.getByRole('heading', { name, exact: true }).locator('visible=true')
const row = (index: number) => app.page.getByTestId(`row-${index}`).locator('visible=true').first()

test('beside a row that stands open, a tap or a scroll only puts it back', async () => {
  await openArea(app.page, 'Борлуулалт')
  await row(3).waitFor()
  const left = async () => (await row(1).boundingBox())!.x
  const closed = await left()
  const swipe = async () => {
    const [, y] = await fingers.centre(row(1))
    // On the button for its actions, where most swipes begin.
    await fingers.flick([350, y], [230, y + 10])
    await until(async () => (await left()) < closed - 100)
    await rest(app.page)
  }
  for (const goOn of [
    async () => fingers.tap(await fingers.centre(row(3))),
    async () => fingers.tap([30, (await fingers.centre(row(1)))[1]]),
    () => fingers.drag([200, 500], [205, 440]),
  ]) {
    await swipe()
    await goOn()
    await rest(app.page)
    assert.equal(await left(), closed)
    assert.equal(await heading('Захиалга').count(), 1)
  }
})

test('a carousel comes to rest on a card, however far it was moved', async () => {
  await goBack(app.page)
  await openArea(app.page, 'Өнөөдөр')
  // The other sections have rows, too.
  const second = app.page.getByRole('region', { name: 'Шинэ бараа' }).getByTestId('row-1')
  await second.waitFor()
  await rest(app.page)
  const middle = async () => (await fingers.centre(second))[0]
  await fingers.drag([300, 300], [90, 305])
  await rest(app.page)
  assert.ok(Math.abs((await middle()) - 195) < 2, `the second card stands at ${await middle()}`)
})

test('a window from below scrolls inside, and is pulled away at its head', async () => {
  await goBack(app.page)
  await openArea(app.page, 'Чөлөө хүсэх')
  await app.page.getByTestId('employeeid').locator('visible=true').tap()
  const window = app.page.getByRole('dialog')
  await window.getByRole('option').first().waitFor()
  await rest(app.page)
  const { x, y, height } = (await window.boundingBox())!
  await fingers.drag([x + 150, y + height - 200], [x + 150, y + height - 60])
  await fingers.drag([x + 150, y + 20], [x + 150, y + 60])
  await rest(app.page)
  assert.equal((await window.boundingBox())?.y, y)
  await fingers.flick([x + 150, y + 20], [x + 150, y + 110])
  await window.waitFor({ state: 'detached' })
})

test('what must not happen by chance is confirmed by a swipe along the whole rail, also a quick one', async () => {
  const { page } = app
  await page.goto(`${app.address}/#showcase/controls`)
  await page.reload()
  const thumb = page.getByTestId('button_confirm')
  const pressed = async () => (await page.getByTestId('reports').innerText()).includes('button_confirm')
  await thumb.scrollIntoViewIfNeeded()
  await rest(app.page)
  const [x, y] = await fingers.centre(thumb)
  await fingers.tap([x, y])
  await fingers.drag([x, y], [x + 90, y])
  await rest(app.page)
  assert.equal(await pressed(), false)
  await fingers.flick([x, y], [x + 220, y + 5])
  await until(pressed)
})

test('who scrolls on from a word that the keyboard still holds presses what he sees', async () => {
  const { page } = app
  await page.goto(`${app.address}/#showcase/controls`)
  await page.reload()
  await page.getByTestId('text_city').tap()
  const keyboard = await page.context().newCDPSession(page)
  await keyboard.send('Input.imeSetComposition', { text: 'Дархан', selectionStart: 6, selectionEnd: 6 })
  const send = page.getByTestId('button_send')
  await send.scrollIntoViewIfNeeded()
  await rest(page)
  const place = await fingers.centre(send)
  await fingers.tap(place)
  await until(async () => (await page.getByTestId('reports').innerText()).includes('button_send'))
  assert.deepEqual(await fingers.centre(send), place)
})

test('cards that go round follow each other without end, in both directions', async () => {
  const { page } = app
  await page.goto(`${app.address}/#showcase/templates/ListW2Carousel`)
  await page.reload()
  const cards = page.getByTestId('case-ordinary')
  await cards.waitFor()
  await rest(page)
  const { y } = (await cards.boundingBox())!
  const inMiddle = async (name: string) => {
    const places = await cards.getByText(name).evaluateAll((all) => all.map((one) => one.getBoundingClientRect().x))
    return places.some((x) => x > 50 && x < 100)
  }
  const [first, last] = ['Шинэ салбар нээгдлээ', 'Спортын өдөрлөг']
  assert.ok(await inMiddle(first))
  await fingers.drag([90, y + 100], [320, y + 103])
  await rest(page)
  assert.ok(await inMiddle(last))
  await fingers.drag([320, y + 100], [90, y + 103])
  await rest(page)
  assert.ok(await inMiddle(first))
})

test('a list is pulled down for new rows, but not while it only scrolls back', async () => {
  const { page } = app
  await page.goto(app.address)
  await signIn(page)
  await openArea(app.page, 'Борлуулалт')
  await row(3).waitFor()
  const asked = async (move: () => Promise<unknown>) => {
    await app.forget()
    await move()
    await rest(app.page)
    return (await app.sent('PL_MDVIEW_004')).length > 0
  }
  assert.equal(await asked(() => fingers.drag([200, 300], [205, 340])), false)
  assert.equal(await asked(() => fingers.drag([200, 300], [205, 500])), true)
  await fingers.drag([200, 600], [205, 350])
  assert.equal(await asked(() => fingers.drag([200, 300], [205, 500])), false)
  assert.equal(await heading('Захиалга').count(), 1)
})

test('a column of times that a finger has set going is not thrown back while it glides', async () => {
  const { page } = app
  await page.goto(app.address)
  await signIn(page)
  await openArea(page, 'Өнөөдөр')
  await page.getByRole('tab', { name: 'Шинэ ажил' }).tap()
  await page.getByTestId('starttime').locator('visible=true').tap()
  const minutes = page.getByRole('listbox', { name: 'Минут' })
  await minutes.getByRole('option', { name: '00' }).tap()
  await rest(page)
  const places = await minutes.evaluateHandle((list) => {
    const seen = [0]
    list.addEventListener('scroll', () => seen.push(list.scrollTop))
    return seen
  })
  const [x, y] = await fingers.centre(minutes)
  for (let times = 0; times < 3; times++) {
    await fingers.flick([x, y + 40], [x, y - 60])
    await rest(page)
  }
  const seen = await places.jsonValue()
  // It comes to rest at the nearest number.
  const isThrownBack = seen.some((place, at) => place < seen[at - 1] - 25)
  assert.ok(seen.length > 1 && !isThrownBack, String(seen))
})
