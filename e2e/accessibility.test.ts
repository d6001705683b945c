/*
 * Walks one page of the app through a chain of screens and checks each in turn with axe and a
 * measurement of its controls. The `screens` table pairs a name with the step that brings that
 * screen up, and the test at the end runs the table from top to bottom, one subtest per entry.
 * `faults` turns whatever is wrong into strings, so a screen passes when its list is empty. The
 * steps share one page and start from where the step before left it, so their order is part of the
 * code.
 */
import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { after, before, test } from 'node:test'
import { type App, follow, goBack, openApp, openArea, openBeside, rest, signIn } from './app.ts'

/**
 * Kept as source text because it has to run inside the page, not in Node.
 */
const axe = readFileSync(join(import.meta.dirname, '..', 'node_modules/axe-core/axe.min.js'), 'utf8')
/** What a finger needs. */
const least = 44

/**
 * Set only once the hook below has run, so the helpers are functions that read it when called; a
 * locator built while the module loads would find it undefined.
 */
let app: App
before(async () => {
  app = await openApp()
})
after(() => app.close())

/**
 * Of several visible matches this takes the last in document order, while `row` and `button` take
 * the first.
 */
const text = (name: string) => app.page.getByText(name, { exact: true }).locator('visible=true').last()
const row = (index: number) => app.page.getByTestId(`row-${index}`).locator('visible=true').first()

const button = (name: string) => app.page.getByRole('button', { name, exact: true }).locator('visible=true').first()
/**
 * Matches a name with a comma and a start time, such as "Algebra, 09:30 - 10:15".
 */
const lessons = () => app.page.getByRole('button', { name: /, \d\d:\d\d - / })
/**
 * Not narrowed to one match: a click or a wait fails if two visible elements carry the same test
 * id.
 */
const field = (path: string) => app.page.getByTestId(path).locator('visible=true')
/**
 * Goes back one screen at a time, and not at all when the menu is already there. `count` looks
 * once without waiting, so each turn relies on `goBack` having finished.
 */
const toMenu = async () => {
  while (!(await app.page.getByRole('heading', { name: 'Меню', exact: true }).count())) await goBack(app.page)
}
const open = async (area: string, ...below: string[]) => {
  await toMenu()
  await openArea(app.page, area, ...below)
}

/** Violations of the rules, and what is too small to be pressed. */
const faults = async (): Promise<string[]> => {
  const { page } = app
  // The query ignores visibility, so a hidden progress bar holds this up as well.
  await page.waitForFunction(() => !document.querySelector('[role=progressbar]'))
  // Each screen has been waited for.
  await rest(page, 100)
  // A full page load drops `window.axe`, while moves within the same document keep it, hence the
  // look before each run.
  if (!(await page.evaluate('!!window.axe'))) await page.evaluate(axe)
  // The function is serialised and runs in the page, where `least` does not exist; it comes in as
  // `size`.
  return page.evaluate(async (size) => {
    type Violation = { id: string; nodes: { html: string }[] }
    // By voice, a button is pressed by the words that are read on it.
    const rules = { 'label-content-name-mismatch': { enabled: true } }
    // Naming a rule here adds it to the default ones instead of replacing them.
    const { violations } = await (window as any).axe.run(document, { resultTypes: ['violations'], rules })
    // One string per element: a rule broken by three elements gives three entries.
    const broken = (violations as Violation[]).flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
    // Either side being short is enough, with half a pixel of tolerance: 43.5 passes, 43.4 is
    // reported, and so is 60 × 20. Elements without width or inside something inert are passed
    // over. Links and inputs count only if they carry one of these roles.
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
    // Plain strings, since DOM elements cannot be handed back to Node as values.
    return [...broken, ...small]
  }, least)
}

/**
 * A new entry has to start from what the one above leaves open and leave what the one below
 * expects: "question" presses a button in the choice that "choice of a status" has opened.
 */
const screens: [name: string, open: () => Promise<unknown>][] = [
  ['sign-in', () => app.page.getByTestId('login').waitFor()],
  ['choice of the company', () => follow(text('Компани сонгох'))],
  [
    'menu',
    async () => {
      // Leaves the choice of the company, so that the sign-in form is in front again.
      await goBack(app.page)
      await signIn(app.page)
      await app.page.getByRole('heading', { name: 'Меню' }).waitFor()
    },
  ],
  [
    'side menu',
    async () => {
      await app.page.getByRole('button', { name: 'Цэс' }).click()
      await text('Хувийн мэдээлэл').waitFor()
    },
  ],
  ['profile', () => follow(text('Хувийн мэдээлэл'))],
  [
    'list with tabs and a bottom bar',
    async () => {
      await open('Борлуулалт')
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
    'menu of a row',
    async () => {
      await goBack(app.page)
      await button('Үйлдэл').click()
      await button('Төлөв').waitFor()
    },
  ],
  [
    'choice of a status',
    async () => {
      await button('Төлөв').click()
      await button('Батлах').waitFor()
    },
  ],
  [
    'question',
    async () => {
      await button('Батлах').click()
      await app.page.getByRole('alertdialog').waitFor()
    },
  ],
  [
    'list with pictures',
    async () => {
      // Closes the question without pressing an answer.
      await app.page.keyboard.press('Escape')
      await follow(app.page.getByRole('tab', { name: 'Харилцагч' }))
      await row(0).waitFor()
    },
  ],
  [
    'catalogue with counters',
    async () => {
      await openBeside(app.page, 'Каталог')
      await row(0).waitFor()
    },
  ],
  [
    'map',
    async () => {
      await openBeside(app.page, 'Харилцагчийн байршил')
      await app.page.locator('.leaflet-marker-icon').first().waitFor()
    },
  ],
  [
    'form to fill in',
    async () => {
      await open('Чөлөө хүсэх')
      await field('startdate').waitFor()
    },
  ],
  [
    'calendar',
    async () => {
      await field('startdate').click()
      await app.page.getByRole('dialog').waitFor()
    },
  ],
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
      await open('Борлуулалт', 'Шинэ захиалга')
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
    'row that is typed over a form',
    async () => {
      await app.page.keyboard.press('Escape')
      await follow(button('Мөр нэмэх'))
    },
  ],
  [
    'rows that are picked over a form',
    async () => {
      // Leaves the row that was being typed, which brings back the form with the button pressed
      // next.
      await goBack(app.page)
      await follow(button('Жагсаалтаас сонгох'))
    },
  ],
  [
    'filters of a report',
    async () => {
      await open('Борлуулалт', 'Борлуулалтын тайлан')
      await button('Шүүлтүүр').click()
      await field('startdate').waitFor()
    },
  ],
  [
    'text that is written',
    async () => {
      await open('Мэдээ')
      await follow(button('Мэдээ бичих'))
      await app.page.getByRole('textbox', { name: 'Агуулга' }).getByText('Товчхондоо').waitFor()
    },
  ],
  [
    'charts',
    async () => {
      await open('Шинжилгээ')
      await follow(text('Борлуулалтын хяналт'))
      await app.page.locator('canvas').first().waitFor()
    },
  ],
  [
    'page with a carousel',
    async () => {
      await open('Өнөөдөр')
      await row(1).waitFor()
    },
  ],
  [
    'attendance',
    async () => {
      await open('Ирц')
      await app.page.locator('.leaflet-container').waitFor()
    },
  ],
  ['calendar of a week', () => open('Ажил', 'Ажлын хуанли')],
  [
    'time table',
    async () => {
      await open('Ажил', 'Сургалтын хуваарь')
      await lessons().first().waitFor()
    },
  ],
  [
    'time table with nothing in it',
    async () => {
      // The entry before has waited for a first lesson, so this loop does not end merely because
      // nothing has loaded yet. With lessons in two periods running, it presses twice.
      while (await lessons().count()) await app.page.getByRole('button', { name: 'Дараах', exact: true }).click()
    },
  ],
]

// A failed subtest does not make its awaited promise reject, so the loop goes on to the remaining
// screens. Awaiting keeps two steps from driving the shared page at once.
test('every screen can be used without seeing it, and with a finger', async (t) => {
  for (const [name, open] of screens) {
    await t.test(name, async () => {
      await open()
      assert.deepEqual(await faults(), [])
    })
  }
})
