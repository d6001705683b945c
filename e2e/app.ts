import assert from 'node:assert/strict'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { type Browser, chromium, type Page } from 'playwright-core'
import { startServer } from '../sample-server/server.ts'
import { findChromium } from '../scripts/chromium.mjs'

// `SLOWED=4 npm test -- browser`: a test that needs a quick machine passes by chance.
const slowed = Number(process.env.SLOWED)

/** The built app in a browser of its own, beside a sample server whose records live as long as the test. */
export const openApp = async ({ width = 390, height = 844, args = [] as string[], byTouch = false } = {}) => {
  const server = await startServer({ port: 0, web: join(import.meta.dirname, '..', 'dist', 'web'), test: true })
  const browser: Browser = await chromium.launch({ executablePath: await findChromium(), args })
  const context = await browser.newContext({
    viewport: { width, height },
    locale: 'mn-MN',
    timezoneId: 'Asia/Ulaanbaatar',
    hasTouch: byTouch,
    isMobile: byTouch,
  })
  const page = await context.newPage()
  if (slowed) await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: slowed })
  // A busy machine takes its time; nothing waits longer than it has to.
  page.setDefaultTimeout(30_000)
  const troubles: string[] = []
  page.on('pageerror', (error) => troubles.push(error.message))
  await page.goto(server.address)

  const post = (path: string, body?: unknown) =>
    fetch(`${server.address}${path}`, { method: 'POST', body: JSON.stringify(body ?? null) })
  const clear = (path: string) => fetch(`${server.address}${path}`, { method: 'DELETE' })
  return {
    page,
    address: server.address,
    /** Errors that no code of the app caught. */
    troubles,
    /** Makes the server misbehave for the commands named; an empty list ends it. */
    faults: (list: object[]) => post('/sample/faults', list),
    /** What the client sent since the last call to `forget`, the newest last. */
    sent: async (command?: string): Promise<any[]> => {
      const requests = (await (await fetch(`${server.address}/sample/requests`)).json()) as any[]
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
