import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import { type App, follow, openApp, openArea, rest, signIn } from './app.ts'

let app: App
before(async () => {
  app = await openApp()
  // Half a minute of patience passes at once.
  await app.page.clock.install()
  await signIn(app.page)
  await openArea(app.page, 'Борлуулалт')
})
after(() => app.close())

const button = (name: string) => app.page.getByRole('button', { name, exact: true }).locator('visible=true').last()
const tab = (name: string) => app.page.getByRole('tab', { name, exact: true }).locator('visible=true')
const customer = () => app.page.getByText('Анар гуанз').locator('visible=true').first()

/** Closes the message, and finds that nothing comes after it. */
const onlyMessage = async (text: string) => {
  const { page } = app
  await page.getByRole('alertdialog').filter({ hasText: text }).getByRole('button').click()
  await page.clock.runFor(1000)
  assert.equal(await page.getByRole('alertdialog').count(), 0)
}

const page = '<html><head><title>502</title></head><body><center><h1>502 Bad Gateway</h1></center></body></html>'
const failures: [what: string, fault: object, message: string][] = [
  // First, as long as nothing is known of the list.
  ['a list that the server refuses', { command: 'META_DATA_MOBILE_004', error: { text: 'Эрхгүй' } }, 'Эрхгүй'],
  ['a page of a proxy', { status: 502, body: page }, '502 Bad Gateway'],
  ['a connection that breaks', { cut: true }, 'Сервертэй холбогдож чадсангүй'],
  ['an empty answer', { body: '' }, 'Серверийн хариуг уншиж чадсангүй'],
  ['a server that does not answer', { delay: 5000 }, 'Серверээс хариу ирсэнгүй'],
  ['an error with markup', { command: 'PL_MDVIEW_004', error: { text: '<b>Эрх</b> хаагдсан' } }, 'Эрх хаагдсан'],
]

for (const [what, fault, message] of failures) {
  test(`${what} is told once, and the screen can be loaded again`, async () => {
    await app.faults([fault])
    await tab('Харилцагч').click()
    if ('delay' in fault) await app.page.clock.runFor(30_000)
    await onlyMessage(message)
    await app.faults([])
    await button('Дахин оролдоно уу').click()
    await customer().waitFor()
    await tab('Захиалга').click()
    await app.page.getByText('ЗХ-10000').locator('visible=true').waitFor()
  })
}

test('who leaves a screen that is still loading hears nothing of it', async () => {
  await app.faults([{ command: 'PL_MDVIEW_004', held: true, times: 1 }])
  await tab('Харилцагч').click()
  await follow(tab('Нэхэмжлэх'))
  await app.faults([])
  await rest(app.page)
  assert.equal(await app.page.getByRole('alertdialog').count(), 0)
  assert.equal(await customer().count(), 0)
})

test('a record that opens slowly stays closed when its user has gone back meanwhile', async () => {
  const { page } = app
  await follow(tab('Захиалга'))
  await app.faults([{ command: 'GET_ROW_WFM_STATUS', held: true, times: 1 }])
  await page.getByTestId('row-0').locator('visible=true').click()
  const waiting = page.getByRole('progressbar', { name: 'Түр хүлээнэ үү' })
  await waiting.waitFor()
  await page.goBack()
  await waiting.waitFor({ state: 'detached' })
  await app.faults([])
  await rest(page)
  assert.equal(await page.getByRole('heading', { level: 1 }).locator('visible=true').innerText(), 'Захиалга')
})

test('a menu’s password that cannot be checked is told in its dialog, which stays with what was typed', async () => {
  const { page, faults, sent, forget } = app
  await button('Цэс').click()
  await button('Нүүр').click()
  await button('Цалингийн мэдээлэл').click()
  const password = page.getByLabel('Нууц үг', { exact: true }).locator('visible=true')
  await password.fill('1234')
  for (const [fault, message] of [
    [{ cut: true }, 'Сервертэй холбогдож чадсангүй'],
    [{ error: { text: 'Цэс хаалттай' } }, 'Цэс хаалттай'],
  ] as const) {
    await faults([{ command: 'CHECK_MENU_PASSWORD', ...fault }])
    await button('Зөвшөөрөх').click()
    await page.getByRole('status').filter({ hasText: message }).waitFor()
  }
  await faults([])
  await forget()
  await button('Зөвшөөрөх').dblclick()
  await page.getByRole('heading', { name: 'Цалингийн мэдээлэл' }).waitFor()
  assert.equal((await sent('CHECK_MENU_PASSWORD')).length, 1)
})
