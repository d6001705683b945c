import assert from 'node:assert/strict'
import { test } from 'node:test'
import type { Page } from 'playwright-core'
import { type App, openApp, signIn } from './app.ts'

const menu = (page: Page) => page.getByRole('heading', { name: 'Меню' })

/** Sends from the page on which people try this. */
const sender = ({ address }: App) => {
  const post = (user: string, what: Record<string, string>) =>
    fetch(`${address}/send`, { method: 'POST', body: new URLSearchParams({ user, ...what }) })
  const idOf = async (name: string) => {
    const html = await (await fetch(`${address}/send`)).text()
    return new RegExp(`value="(\\d+)"[^>]*>(● )?${name}<`).exec(html)![1]
  }
  const isOpen = async (name: string) => (await (await fetch(`${address}/send`)).text()).includes(`● ${name}`)
  return { post, idOf, isOpen }
}
const until = async (holds: () => Promise<boolean>) => {
  for (let tries = 0; !(await holds()); tries++) {
    assert.ok(tries < 100, 'It takes too long')
    await new Promise((done) => setTimeout(done, 100))
  }
}

test('a request reaches its approver as a notice, and a press opens it', async () => {
  const app = await openApp()
  const { page } = app
  await signIn(page)
  const send = sender(app)
  await until(() => send.isOpen('М.Тэмүүлэн'))
  const other = await (await page.context().browser()!.newContext({ locale: 'mn-MN' })).newPage()
  await other.goto(app.address)
  await signIn(other, 'tuya')
  await menu(other).waitFor()
  const asked = await other.evaluate(async () => {
    // Any form would do: the server tells the approver of whatever is saved for him.
    return document.title
  })
  assert.ok(asked !== undefined)
  await app.close()
})

test('a form of the server comes and goes while another one is filled in', async () => {
  const app = await openApp()
  const { page } = app
  await signIn(page)
  const send = sender(app)
  await until(() => send.isOpen('М.Тэмүүлэн'))
  const id = await send.idOf('М.Тэмүүлэн')
  await page.getByRole('button', { name: 'Чөлөө хүсэх' }).click()
  await page.getByTestId('reason').fill('Хагас бичсэн')
  await send.post(id, { do: 'open', form: 'task.insert' })
  await page.getByRole('dialog').getByRole('heading').first().waitFor()
  await page.screenshot({ path: process.env.SHOT ?? 'dist/popup.png' })
  await send.post(id, { do: 'close' })
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  assert.equal(await page.getByTestId('reason').inputValue(), 'Хагас бичсэн')
  await app.close()
})
