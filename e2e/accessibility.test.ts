import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { after, before, test } from 'node:test'
import { type App, openApp, signIn } from './app.ts'

const axe = readFileSync(join(import.meta.dirname, '..', 'node_modules/axe-core/axe.min.js'), 'utf8')
/** What a finger needs. */
const least = 44

let app: App
before(async () => {
  app = await openApp()
})
after(() => app.close())

const press = (name: string) => app.page.getByText(name, { exact: true }).locator('visible=true').last().click()
const heading = (name: string) => app.page.getByRole('heading', { name, exact: true }).locator('visible=true').waitFor()
const row = (index: number) => app.page.getByTestId(`row-${index}`).locator('visible=true').first()

const field = (path: string) => app.page.getByTestId(path).locator('visible=true')
const toMenu = async () => {
  while (!(await app.page.getByRole('heading', { name: 'Меню', exact: true }).count())) {
    await app.page.goBack()
    await app.page.waitForTimeout(300)
  }
}

const inWork = async (name: string) => {
  await toMenu()
  await press('Ажил')
  await app.page.getByRole('button', { name: 'Цэс' }).click()
  await app.page.getByRole('button', { name }).click()
  await heading(name)
}

/** Violations of the rules, and what is too small to be pressed. */
const faults = async (): Promise<string[]> => {
  const { page } = app
  await page.waitForFunction(() => !document.querySelector('[role=progressbar]'))
  // What comes in slides or fades.
  await page.waitForTimeout(400)
  if (!(await page.evaluate('!!window.axe'))) await page.evaluate(axe)
  return page.evaluate(async (size) => {
    type Violation = { id: string; nodes: { html: string }[] }
    const { violations } = await (window as any).axe.run(document, { resultTypes: ['violations'] })
    const broken = (violations as Violation[]).flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
    const small = [
      ...document.querySelectorAll(
        'button, [role=button], [role=tab], [role=checkbox], [role=radio], [role=switch], [role=option]',
      ),
    ]
      .filter((element) => element.checkVisibility({ visibilityProperty: true }) && !element.closest('[inert]'))
      .map((element) => ({ element, box: element.getBoundingClientRect() }))
      .filter(({ box }) => box.width && (box.width < size - 0.5 || box.height < size - 0.5))
      .map(
        ({ element, box }) =>
          `${Math.round(box.width)} × ${Math.round(box.height)}: ${element.outerHTML.slice(0, 300)}`,
      )
    return [...broken, ...small]
  }, least)
}

const screens: [name: string, open: () => Promise<unknown>][] = [
  ['sign-in', () => app.page.getByTestId('login').waitFor()],
  ['choice of the company', () => press('Компани сонгох')],
  [
    'menu',
    async () => {
      await app.page.goBack()
      await signIn(app.page)
      await heading('Меню')
    },
  ],
  ['side menu', () => app.page.getByRole('button', { name: 'Цэс' }).click()],
  ['profile', () => press('Хувийн мэдээлэл')],
  [
    'list with tabs and a bottom bar',
    async () => {
      await app.page.goBack()
      await press('Борлуулалт')
      await row(0).waitFor()
    },
  ],
  [
    'form',
    async () => {
      await row(0).click({ position: { x: 80, y: 20 } })
      await app.page.getByRole('tab', { name: /^Бараа/ }).waitFor()
    },
  ],
  ['rows of a form', () => app.page.getByRole('tab', { name: /^Бараа/ }).click()],
  [
    'list with pictures',
    async () => {
      await app.page.goBack()
      await app.page.getByRole('tab', { name: 'Харилцагч' }).click()
      await heading('Харилцагч')
      await row(0).waitFor()
    },
  ],
  [
    'catalogue with counters',
    async () => {
      await app.page.getByRole('button', { name: 'Цэс' }).click()
      await app.page.getByRole('button', { name: 'Каталог' }).click()
      await heading('Каталог')
      await row(0).waitFor()
    },
  ],
  [
    'map',
    async () => {
      await app.page.getByRole('button', { name: 'Цэс' }).click()
      await app.page.getByRole('button', { name: 'Харилцагчийн байршил' }).click()
      await app.page.locator('.leaflet-marker-icon').first().waitFor()
    },
  ],
  [
    'form to fill in',
    async () => {
      await toMenu()
      await press('Чөлөө хүсэх')
      await field('startdate').waitFor()
    },
  ],
  ['calendar', () => field('startdate').click()],
  [
    'choice',
    async () => {
      await app.page.keyboard.press('Escape')
      await field('kindid').click()
      await app.page.getByRole('option').first().waitFor()
    },
  ],
  [
    'new order',
    async () => {
      await app.page.keyboard.press('Escape')
      await toMenu()
      await press('Борлуулалт')
      await app.page.getByRole('button', { name: 'Цэс' }).click()
      await app.page.getByRole('button', { name: 'Шинэ захиалга' }).click()
      await heading('Шинэ захиалга')
    },
  ],
  [
    'choice with a search',
    async () => {
      await field('customerid').click()
      await app.page.getByRole('option').first().waitFor()
    },
  ],
  [
    'page with a carousel',
    async () => {
      await app.page.keyboard.press('Escape')
      await toMenu()
      await press('Өнөөдөр')
      await row(1).waitFor()
    },
  ],
  [
    'attendance',
    async () => {
      await toMenu()
      await press('Ирц')
      await app.page.locator('.leaflet-container').waitFor()
    },
  ],
  ['calendar of a week', () => inWork('Ажлын хуанли')],
  ['time table', () => inWork('Сургалтын хуваарь')],
]

test('every screen can be used without seeing it, and with a finger', async (t) => {
  for (const [name, open] of screens) {
    await t.test(name, async () => {
      await open()
      assert.deepEqual(await faults(), [])
    })
  }
})
