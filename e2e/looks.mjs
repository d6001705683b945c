// Run by `npm run looks`.
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { join, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { startServer } from '../sample-server/server.ts'
import { findChromium } from '../scripts/chromium.mjs'

const { values, positionals: wanted } = parseArgs({
  allowPositionals: true,
  options: {
    width: { type: 'string', default: '390' },
    height: { type: 'string', default: '844' },
    language: { type: 'string', default: 'mn' },
    hard: { type: 'boolean', default: false },
    to: { type: 'string', default: 'dist/looks' },
  },
})
const width = Number(values.width)
const height = Number(values.height)
const to = resolve(values.to)
/**
 * The most that is shown of an ordinary record, of one without its first field, of a long one, of an empty one; or of one
 * whose name has no place in the template, of one as companies fill it in, of the same in a row group of a form, of rows
 * with colours of their own, given in either way, and of a form with one kind of field in all slots, or with none filled in.
 */
const cases = values.hard
  ? {
      ...{ unplaced: 500, full: 500, 'in a form': 400, colours: 300, look: 300 },
      ...{ texts: 300, choices: 300, radios: 300, ticks: 300, files: 300, missing: 400 },
    }
  : { ordinary: 1000, headless: 500, long: 700, empty: 240 }
const sheet = { width: 1560, height: 800 }
const axe = await readFile(resolve('node_modules/axe-core/axe.min.js'), 'utf8')

await mkdir(to, { recursive: true })
const server = await startServer({ port: 0, web: resolve('dist/web') })
const browser = await chromium.launch({ executablePath: await findChromium() })

/** A page high enough for all cases, which tells the app that it is a phone. */
const openShowcase = async () => {
  const context = await browser.newContext({
    viewport: { width, height: values.hard ? 14_000 : 6000 },
    timezoneId: 'Asia/Ulaanbaatar',
  })
  await context.addInitScript(
    ({ height, language }) => {
      Object.defineProperty(window.visualViewport, 'height', { get: () => height })
      localStorage.setItem('selectedLanguage', language)
    },
    { height, language: values.language },
  )
  // A busy machine takes its time for pictures of that height.
  context.setDefaultTimeout(180_000)
  const page = await context.newPage()
  await page.addInitScript(axe)
  await page.goto(`${server.address}/#showcase/templates/${values.hard ? '/hard' : ''}`)
  await page.getByTestId('case-ordinary').waitFor()
  return page
}

const choose = (name) =>
  [...document.querySelectorAll('[role=radiogroup] [role=radio]')]
    .find(({ textContent }) => textContent === name)
    .click()

/** What of a case cannot be read, or has no name for those who hear it. */
const faultsIn = async (name) => {
  // What is read on the deep end of a gradient counts as read: nothing measures one by itself.
  for (const part of document.querySelectorAll(`[data-testid="${name}"] *`)) {
    const { backgroundImage } = getComputedStyle(part)
    const end = backgroundImage.startsWith('linear-gradient(') && backgroundImage.match(/rgb\([^)]+\)/g)?.at(-1)
    if (end) part.style.background = `rgb(${end.match(/\d+/g).map((channel) => Math.round(0.85 * channel))})`
  }
  const { violations } = await window.axe.run(`[data-testid="${name}"]`, { resultTypes: ['violations'] })
  return violations.flatMap(({ id, nodes }) =>
    nodes.map(({ any, html, target }) => {
      const text = document.querySelector(target[0])?.textContent.slice(0, 40)
      const { contrastRatio: ratio } = any[0]?.data ?? {}
      return `${id}${ratio ? ` ${ratio}` : ''} ${text ? `"${text}"` : html.slice(0, 200)}`
    }),
  )
}

const take = async (page, name) => {
  await page.evaluate(choose, name)
  await page.waitForTimeout(700)
  const pictures = []
  const faults = []
  for (const [each, most] of Object.entries(cases)) {
    const found = page.getByTestId(`case-${each}`)
    if (!(await found.count())) continue
    const box = await found.boundingBox()
    const clip = { ...box, height: Math.min(box.height, most) }
    pictures.push({ height: clip.height, data: (await page.screenshot({ clip })).toString('base64') })
    for (const fault of await page.evaluate(faultsIn, `case-${each}`)) faults.push(`${each}: ${fault}`)
  }
  return { name, pictures, faults }
}

const first = await openShowcase()
const names = (await first.getByRole('radiogroup').first().getByRole('radio').allTextContents()).filter(
  (name) => !wanted.length || wanted.includes(name),
)
const taken = []
const left = [...names.entries()]
console.log(`Taking pictures of ${left.length} templates …`)
let count = 0
await Promise.all(
  [first, await openShowcase(), await openShowcase()].map(async (page) => {
    for (let next = left.shift(); next; next = left.shift()) {
      taken[next[0]] = await take(page, next[1])
      if (++count % 25 === 0) console.log(`${count} are taken`)
    }
  }),
)

const faulty = taken.filter(({ faults }) => faults.length)
for (const { name, faults } of faulty) console.log(`${name}: ${[...new Set(faults)].join('; ')}`)
if (faulty.length) process.exitCode = 1

// One below the other, as long as there is room.
const scale = Math.min(0.77, 1100 / width)
const columns = []
let free = 0
for (const { name, pictures } of taken) {
  for (const [index, { data, height }] of pictures.entries()) {
    const title = index ? '' : `<b>${name}</b>`
    const needed = Math.min(height * scale, sheet.height - 20) + (title ? 18 : 4)
    if (needed > free) {
      columns.push({ names: [], tiles: [] })
      free = sheet.height
    }
    free -= needed
    const column = columns.at(-1)
    if (title) column.names.push(name)
    column.tiles.push(`${title}<img width="${width * scale}" src="data:image/png;base64,${data}">`)
  }
}
const aside = Math.floor(sheet.width / (width * scale + 8))
const page = await browser.newPage({ viewport: sheet })
for (let start = 0; start < columns.length; start += aside) {
  const shown = columns.slice(start, start + aside)
  await page.setContent(`<style>
    body { margin: 0; display: flex; gap: 8px; background: #445; align-items: start }
    b { color: #fff; font: 13px sans-serif } img { display: block; margin-bottom: 4px }
  </style>${shown.map(({ tiles }) => `<div>${tiles.join('')}</div>`).join('')}`)
  const path = join(to, `${width}-${String(start / aside + 1).padStart(2, '0')}.png`)
  await writeFile(path, await page.screenshot())
  console.log(path, ...shown.flatMap(({ names }) => names))
}
await browser.close()
await server.close()
