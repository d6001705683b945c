// Runs the measurements named and prints their figures beside the targets. Each is a file of bench/ with a function that
// gets a page, the user signed in and the menu shown, and gives figures: medians of several tries.
import { openApp, signIn } from '../e2e/app.ts'

/** Figure: what it is, its target, and the target while the CPU is slowed four times. */
const targets = {
  start: {
    bundle: ['first script bundle, gzipped', 1, undefined, 'MB'],
    work: ['work behind the splash', 1000],
  },
  answers: { decoded: ['an answer of 0.5 MB decoded and parsed', 50] },
  menus: { opened: ['menu press to drawn screen', 200, 500] },
  lists: { longestFrame: ['10,000 rows, fast scroll: longest frame', 34, 34] },
  forms: {
    open: ['a form of 500 fields opens', 150, 600],
    key: ['keystroke to paint in it', 10, 33],
  },
  scripts: { handler: ['a handler of ten statements', undefined, 1] },
}

const rows = []
const measure = async (name, slow) => {
  // Frames come as fast as they are ready: what is measured is the app's work, not the wait for a display. Only
  // scrolling is measured as a display shows it.
  const app = await openApp({ args: name === 'lists' ? [] : ['--disable-frame-rate-limit', '--disable-gpu-vsync'] })
  try {
    await signIn(app.page)
    await app.page.getByTestId('row-0').waitFor()
    if (slow) {
      const session = await app.page.context().newCDPSession(app.page)
      await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    }
    const figures = await (await import(`./${name}.mjs`)).measure(app.page, app)
    for (const [figure, [what, target, slowTarget, unit = 'ms']] of Object.entries(targets[name])) {
      const wanted = slow ? slowTarget : target
      const value = figures[figure]
      rows.push([
        slow ? `${what}, CPU slowed 4 times` : what,
        `${value >= 10 ? Math.round(value) : Number(value.toPrecision(2))} ${unit}`,
        wanted === undefined ? '' : `${wanted} ${unit}`,
        wanted === undefined || value <= wanted ? '' : 'too slow',
      ])
    }
  } finally {
    await app.close()
  }
}

const wanted = process.argv.slice(2)
const unknown = wanted.filter((name) => !targets[name])
if (unknown.length) {
  console.error(`Nothing measures ${unknown.join(', ')}. There are ${Object.keys(targets).join(', ')}.`)
  process.exit(1)
}
for (const name of wanted.length ? wanted : Object.keys(targets)) {
  await measure(name, false)
  const isSlowedToo = Object.values(targets[name]).some(([, , slowTarget]) => slowTarget !== undefined)
  if (isSlowedToo) await measure(name, true)
}

const lines = [['', 'measured', 'target', ''], ...rows]
const widths = lines[0].map((_, column) => Math.max(...lines.map((line) => line[column].length)))
for (const line of lines)
  console.log(
    line
      .map((cell, column) => cell.padEnd(widths[column]))
      .join('  ')
      .trimEnd(),
  )
