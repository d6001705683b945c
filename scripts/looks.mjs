// Takes pictures of the showcase's templates and puts them side by side, to be looked at after a change of a shared
// look: `npm run build`, then `node scripts/looks.mjs [--width 390] [--to dist/looks] [name …]`.
import { mkdir, writeFile } from 'node:fs/promises'
import { join, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { startServer } from '../sample-server/server.ts'
import { findChromium } from './chromium.mjs'

const { values, positionals: wanted } = parseArgs({
  allowPositionals: true,
  options: {
    width: { type: 'string', default: '390' },
    height: { type: 'string', default: '844' },
    language: { type: 'string', default: 'mn-MN' },
    to: { type: 'string', default: 'dist/looks' },
  },
})
const width = Number(values.width)
const height = Number(values.height)
const to = resolve(values.to)
/** The most that is shown of an ordinary record, of one with long values, of an empty one. */
const cases = { ordinary: 820, long: 700, empty: 320 }
const sheetWidth = 1560

await mkdir(to, { recursive: true })
const server = await startServer({ port: 0, web: resolve('dist/web') })
const browser = await chromium.launch({ executablePath: await findChromium() })

/** A page high enough for all cases, which tells the app that it is a phone. */
const openShowcase = async () => {
  const context = await browser.newContext({
    viewport: { width, height: 6000 },
    locale: values.language,
    timezoneId: 'Asia/Ulaanbaatar',
  })
  await context.addInitScript((height) => {
    Object.defineProperty(window.visualViewport, 'height', { get: () => height })
  }, height)
  const page = await context.newPage()
  await page.goto(`${server.address}/#showcase/templates`)
  await page.getByTestId('case-ordinary').waitFor()
  return page
}

const choose = (name) =>
  [...document.querySelectorAll('[role=radiogroup]')][0]
    .querySelectorAll('[role=radio]')
    .forEach((choice) => choice.textContent === name && choice.click())

const take = async (page, name) => {
  await page.evaluate(choose, name)
  await page.waitForTimeout(700)
  const pictures = []
  for (const [each, most] of Object.entries(cases)) {
    const box = await page.getByTestId(`case-${each}`).boundingBox()
    if (!box) continue
    const clip = { ...box, height: Math.min(box.height, most) }
    pictures.push((await page.screenshot({ clip })).toString('base64'))
  }
  return { name, pictures }
}

const first = await openShowcase()
const names = (await first.getByRole('radiogroup').first().getByRole('radio').allTextContents()).filter(
  (name) => !wanted.length || wanted.includes(name),
)
const taken = []
const left = [...names.entries()]
await Promise.all(
  [first, await openShowcase(), await openShowcase()].map(async (page) => {
    for (let next = left.shift(); next; next = left.shift()) taken[next[0]] = await take(page, next[1])
  }),
)

const scale = Math.min(0.78, 1200 / width)
const columns = Math.max(1, Math.floor(sheetWidth / (width * scale + 8)))
const page = await browser.newPage({ viewport: { width: sheetWidth, height: 800 } })
for (let start = 0; start < taken.length; start += columns) {
  const column = ({ name, pictures }) => `<div><b>${name}</b>${pictures
    .map((data) => `<img width="${width * scale}" src="data:image/png;base64,${data}">`)
    .join('')}</div>`
  await page.setContent(`<style>
    body { margin: 0; display: flex; gap: 8px; background: #445; align-items: start }
    b { color: #fff; font: 14px sans-serif } img { display: block; margin-bottom: 4px }
  </style>${taken.slice(start, start + columns).map(column).join('')}`)
  const path = join(to, `${width}-${String(start / columns + 1).padStart(2, '0')}.png`)
  await writeFile(path, await page.screenshot({ fullPage: true }))
  console.log(path, ...taken.slice(start, start + columns).map(({ name }) => name))
}
await browser.close()
await server.close()
