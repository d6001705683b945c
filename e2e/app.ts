import assert from 'node:assert/strict'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { type Browser, chromium, type Locator, type Page } from 'playwright-core'
import { startServer } from '../sample-server/server.ts'
import { findChromium } from '../scripts/chromium.mjs'

// `SLOWED=4 npm test -- browser`: a phone four times slower than this machine, with a slow connection. A test that fails
// there passes elsewhere by chance.
const slowed = Number(process.env.SLOWED)
const slowDown = async (page: Page) => {
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowed })
  const unlimited = { offline: false, downloadThroughput: -1, uploadThroughput: -1 }
  await session.send('Network.emulateNetworkConditions', { ...unlimited, latency: slowed * 100 })
}

/** Of the browser and of the sample server: with two of them, their days would differ for some hours of each day. */
const timeZone = 'Asia/Ulaanbaatar'
process.env.TZ = timeZone

/** The built app in a browser of its own, beside a sample server whose records live as long as the test. */
export const openApp = async ({ width = 390, height = 844, args = [] as string[], byTouch = false } = {}) => {
  const web = join(import.meta.dirname, '..', 'dist', 'web')
  // `HABITS="numbers lean" npm test -- browser`: a server that writes its answers in other ways.
  const server = await startServer({ port: 0, web, test: true, habits: process.env.HABITS })
  const browser: Browser = await chromium.launch({ executablePath: await findChromium(), args })
  const context = await browser.newContext({
    viewport: { width, height },
    locale: 'mn-MN',
    timezoneId: timeZone,
    hasTouch: byTouch,
    isMobile: byTouch,
  })
  const page = await context.newPage()
  if (slowed) await slowDown(page)
  // A busy machine takes its time; nothing waits longer than it has to.
  page.setDefaultTimeout(30_000)
  const troubles: string[] = []
  page.on('pageerror', (error) => troubles.push(error.message))
  await page.goto(server.address)

  // By a connection of its own each time: none that has ended while a busy machine held the test up.
  const ask = (path: string, init?: RequestInit) =>
    fetch(`${server.address}${path}`, { ...init, headers: { Connection: 'close' } })
  const post = (path: string, body?: unknown) => ask(path, { method: 'POST', body: JSON.stringify(body ?? null) })
  const clear = (path: string) => ask(path, { method: 'DELETE' })
  return {
    page,
    address: server.address,
    /** Errors that no code of the app caught. */
    troubles,
    /** Makes the server misbehave for the commands named; an empty list ends it. */
    faults: (list: object[]) => post('/sample/faults', list),
    /** What the client sent since the last call to `forget`, the newest last. */
    sent: async (command?: string): Promise<any[]> => {
      const requests = (await (await ask('/sample/requests')).json()) as any[]
      return command ? requests.filter((request) => request.command === command) : requests
    },
    forget: () => clear('/sample/requests'),
    /** The server no longer knows who is signed in. */
    endSessions: () => clear('/sample/sessions'),
    /** Fails when there were troubles. What is left open would keep the test from ending. */
    close: async () => {
      // With a pretended camera a browser does not always end when it is asked to: it ends with the test's process.
      await Promise.race([browser.close(), setTimeout(10_000, undefined, { ref: false })])
      await server.close()
      assert.deepEqual(troubles, [])
    },
  }
}
export type App = Awaited<ReturnType<typeof openApp>>

export const signIn = async (page: Page, user = 'bold', password = `${user}123`) => {
  await page.getByRole('textbox', { name: 'Нэвтрэх нэр' }).fill(user)
  await page.getByLabel('Нууц үг', { exact: true }).fill(password)
  await page.getByRole('button', { name: 'Нэвтрэх', exact: true }).click()
}

/** Ends when something has come true, however busy the machine is. */
export const until = async (holds: () => Promise<unknown>) => {
  for (let tries = 0; !(await holds()); tries++) {
    assert.ok(tries < 300, `Never comes true: ${holds}`)
    await setTimeout(100)
  }
}

/** Ends when nothing slides or fades any more, and nothing new has come for a moment. */
export const rest = (page: Page, moment = 300) => {
  const look = () =>
    page.evaluate(() =>
      [...document.querySelectorAll('*')]
        .map((element) => {
          const { x, y, width, height } = element.getBoundingClientRect()
          return [x, y, width, height, getComputedStyle(element).opacity].join()
        })
        .join(' '),
    )
  return until(async () => {
    const before = await look()
    await setTimeout(moment)
    return before === (await look())
  })
}

// Names and row numbers repeat from screen to screen: what is sought right after a press may still be found on the screen
// before. These wait until one with another heading has come, and has loaded.
export const nextScreen = async (page: Page, leave: () => Promise<unknown>) => {
  const open = page.locator('main').locator('visible=true')
  const left = await open.elementHandle()
  const title = await open.locator('h1').first().textContent()
  await leave()
  await page.waitForFunction(
    ([left, title]) =>
      !left!.checkVisibility({ visibilityProperty: true }) || left!.querySelector('h1')?.textContent !== title,
    [left, title] as const,
  )
  await open.filter({ hasNot: page.getByRole('progressbar', { name: 'Түр хүлээнэ үү' }) }).waitFor()
}

/** Presses what leads to another screen. */
export const follow = async (link: Locator) => {
  await link.waitFor()
  await nextScreen(link.page(), () => link.click())
}

/** Back to the screen before, as the browser does it. */
export const goBack = (page: Page) => nextScreen(page, () => page.goBack())

/** From the menu into one of its areas, and on through the menus at its side. */
export const openArea = async (page: Page, area: string, ...below: string[]) => {
  await follow(page.getByRole('button', { name: area, exact: true }))
  for (const name of below) await openBeside(page, name)
}
/** Opens another screen of the area. */
export const openBeside = async (page: Page, name: string) => {
  await page.getByRole('button', { name: 'Цэс', exact: true }).click()
  await follow(page.getByRole('navigation').getByRole('button', { name, exact: true }))
}
