import assert from 'node:assert/strict'
import { afterEach, beforeEach, test } from 'node:test'
import { type App, follow, openApp, openArea, rest, signIn, until } from './app.ts'

let app: App
beforeEach(async () => {
  app = await openApp({ args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'] })
  const context = app.page.context()
  await context.grantPermissions(['geolocation', 'microphone'])
  await context.setGeolocation({ latitude: 47.9155, longitude: 106.915 })
  await signIn(app.page)
})
afterEach(() => app.close())

const shown = (text: string) => app.page.getByText(text, { exact: true }).locator('visible=true').last()
const button = (name: string | RegExp) =>
  app.page.getByRole('button', { name, exact: true }).locator('visible=true').last()
const field = (path: string) => app.page.getByTestId(path).locator('visible=true').last()

const open = (area: string, name: string) => openArea(app.page, area, name)

const restart = async () => {
  await app.page.reload()
  await signIn(app.page)
}

/** The seconds that the recording in the field has played. */
const played = async (path: string) => {
  const time = await field(path)
    .getByText(/^\d\d:\d\d:\d\d$/)
    .innerText()
  const [minutes, seconds, hundredths] = time.split(':').map(Number)
  return minutes * 60 + seconds + hundredths / 100
}
const hears = async (path: string) => {
  await field(path)
    .getByRole('button', { name: /^Тоглуулах/ })
    .click()
  await until(async () => (await played(path)) > 0.3)
}

test('a note that was spoken can be heard, saved, and heard again after a restart', async () => {
  await open('Ажил', 'Уулзалт')
  await button('Нэмэх').click()
  await button('Дуу бичих').click()
  const window = app.page.getByRole('dialog', { name: 'Дуу бичих' })
  await window.getByRole('button', { name: 'Дуу бичих' }).click()
  // One second.
  await window.getByText(/^00:0[1-9]/).waitFor()
  await window.getByRole('button', { name: 'Зогсоох', exact: true }).click()
  await window.getByRole('button', { name: 'Илгээх' }).click()
  await hears('spoken')

  await field('customerid').click()
  await app.page.getByRole('option').first().click()
  await field('car').getByRole('textbox').first().pressSequentially('4521')
  await button('Хадгалах').click()
  await app.page.getByRole('alertdialog').getByRole('button').last().click()
  await restart()
  await open('Ажил', 'Уулзалт')
  await app.page
    .getByTestId('row-0')
    .locator('visible=true')
    .getByRole('button', { name: /^Тоглуулах/ })
    .waitFor()
  await hears('row-0')
})

test('a lesson is watched without skipping, and its timer ends once, also when the app was closed meanwhile', async () => {
  const openLesson = async () => {
    await open('Ажил', 'Сургалт')
    await shown('Сэрээт ачигчтай аюулгүй ажиллах').click()
    await app.page.locator('video').waitFor()
  }
  await openLesson()
  const at = () => app.page.locator('video').evaluate((video: any) => Math.round(video.currentTime))
  await app.page.waitForFunction(() => (document.querySelector('video') as any).currentTime === 6)
  await app.page.locator('video').evaluate((video: any) => {
    video.currentTime = 20
  })
  await until(async () => (await at()) === 6)

  const left = async () => Number((await field('seconds').innerText()).split(':')[1])
  const before = await left()
  await restart()
  await openLesson()
  assert.ok((await left()) < before, 'the timer began anew')
  assert.equal(await field('state').inputValue(), '')
  await app.page.waitForFunction(
    () => (document.querySelector('[data-testid=state]') as any)?.value === 'Хугацаа дууссан',
    null,
    { timeout: 25_000 },
  )
  assert.match(await field('seconds').innerText(), /00:00/)
})

test('customers stand on the map, also without a network; one opens, and a new one gets its place there', async () => {
  await app.page.context().route('**/tiles/**', (route) => route.abort())
  await open('Борлуулалт', 'Харилцагчийн байршил')
  const pins = app.page.locator('.leaflet-marker-icon')
  await pins.nth(40).waitFor({ state: 'attached' })
  await app.page.locator('.leaflet-control-scale').waitFor()
  const scale = () => app.page.locator('.leaflet-control-scale').innerText()
  const first = await scale()
  await button('Томруулах').click()
  await until(async () => (await scale()) !== first)
  const seen = await scale()
  const name = 'Сэлэнгэ зочид буудал'
  await app.page.getByRole('button', { name }).focus()
  await app.page.keyboard.press('Enter')
  await button('Дэлгэрэнгүй').click()
  await shown('ХА-0004').waitFor()
  await button('Буцах').click()
  await app.page.locator('.leaflet-control-scale').waitFor()
  assert.equal(await scale(), seen)

  // Whoever has come closer to this one sees the next that is searched, too.
  for (const _ of [1, 2, 3]) {
    await button('Томруулах').click()
    await rest(app.page)
  }
  await button('Хайх').click()
  await field('name').fill('Тэргүүн эмнэлэг')
  await app.page.keyboard.press('Enter')
  const found = app.page.getByRole('button', { name: 'Тэргүүн эмнэлэг' })
  await until(async () => {
    const { x = 0, y = 0 } = (await found.boundingBox()) ?? {}
    return x > 0 && x < 390 && y > 0 && y < 844
  })

  await button('Нэмэх').click()
  await field('coordinate').click()
  await button('Миний байршил').click()
  await app.page.getByRole('button', { name: 'Байршил' }).locator('visible=true').last().waitFor()
  await button('Сонгох').click()
  assert.match(await field('coordinate').innerText(), /^47\.9155, 106\.915/)
})

test('who is at work notes his coming on the spot, and sees it where he came from', async () => {
  await app.page.context().setGeolocation({ latitude: 47.9178, longitude: 106.9176 })
  const { promise: held, resolve: release } = Promise.withResolvers<void>()
  await app.page.route('**/*.js', async (route) => {
    await held
    await route.continue()
  })
  await button('Ирц').click()
  // The map comes later, and moves nothing away from under a finger.
  await button('Ирсэн').waitFor()
  await app.page.waitForTimeout(300)
  const place = await button('Ирсэн').boundingBox()
  release()
  await app.page.locator('.leaflet-container').waitFor()
  assert.deepEqual(await button('Ирсэн').boundingBox(), place)
  await follow(app.page.getByRole('tab', { name: 'Миний ирц' }))
  await app.page.getByTestId('row-0').locator('visible=true').waitFor()
  await follow(app.page.getByRole('tab', { name: 'Ирц бүртгэх' }))
  // By then the work area is being watched, and nobody moves.
  await rest(app.page)
  await button('Ирсэн').click()
  await shown('Ирц бүртгэгдлээ').waitFor()
  await button('Хаах').click()
  await field('camein')
    .getByText(/^\d\d:\d\d$/)
    .waitFor()
  // In the list below, the employee has not left yet.
  await app.page
    .getByText(/^\d\d:\d\d –\s*$/)
    .locator('visible=true')
    .waitFor()
})
