// Runs the measurements named and prints their figures beside the targets; fails when one is missed. Each is a file of
// bench/ with a function that gets a page, the user signed in and the menu shown, and gives figures.
import { parseArgs } from 'node:util'
import { openApp, signIn } from '../e2e/app.ts'

/**
 * Figure: what it is, its target, and the target while the CPU is slowed four times. The targets are a quarter more than
 * the app takes on a machine that has nothing else to do: lower them when it gets quicker.
 */
const targets = {
  start: {
    bundle: ['first script bundle, gzipped', 0.78, undefined, 'MB'],
    work: ['work behind the splash', 440],
  },
  answers: { decoded: ['an answer of 0.5 MB decoded and parsed', 10] },
  menus: { opened: ['menu press to drawn screen', 90, 450] },
  lists: {
    longestFrame: ['10,000 rows, fast scroll: longest frame', 20, 34],
    otherLooks: ['the same in the slowest of other looks', 20],
  },
  forms: {
    open: ['a form of 500 fields opens', 55, 230],
    complete: ['its last field is there', 170, 800],
    key: ['keystroke to paint in it', 9, 35],
  },
  rows: {
    opened: ['work of a form with 1,280 rows that opens', 550],
    removed: ['the same when one of them is deleted', 170],
  },
  screens: {
    layout: ['a page of sections shows its first', 33],
    long: ['work of a page with 60 sections', 800],
    dashboard: ['a dashboard shows its first chart', 80],
    map: ['a map shows 500 markers', 130],
    photo: ['a photo of 12 megapixels is on its way', 480],
  },
  scripts: { handler: ['a handler of ten statements', 0.07, 0.2] },
  // Somebody who does 5,000 things a day then ends it with 5 MB more than at the beginning, a quarter of what the app takes.
  soak: {
    heap: ['memory that an action leaves behind', 1, undefined, 'kB'],
    nodes: ['elements that it leaves behind', 0.5, undefined, ''],
    listeners: ['listeners that it leaves behind', 0.25, undefined, ''],
    errors: ['errors of the app', 0, undefined, ''],
    deadEnds: ['dead ends and endless spinners', 0, undefined, ''],
    doubled: ['changes that the app sent twice for one press', 0, undefined, ''],
    lost: ['half-filled forms lost', 0, undefined, ''],
    changed: ['screens that were not as they had been left', 0, undefined, ''],
    undone: ['kinds of change that were never made', 0, undefined, ''],
    resent: ['changes that the browser sent again by itself', undefined, undefined, ''],
  },
}
/** Takes half an hour, and runs only when it is named. */
const onDemand = 'soak'

// Frames come as fast as they are ready: what is measured is the app's work, not the wait for a display.
const unbound = ['--disable-frame-rate-limit', '--disable-gpu-vsync']
const browserOf = {
  // Only scrolling is measured as a display shows it.
  lists: [],
  // The browser goes on compiling for long, and its code would hide what the app keeps.
  soak: ['--js-flags=--no-opt --no-sparkplug --no-maglev'],
}

const rows = []
const measure = async (name, slow) => {
  const app = await openApp({ args: browserOf[name] ?? unbound })
  try {
    await signIn(app.page)
    await app.page.getByTestId('row-0').waitFor()
    if (slow) {
      const session = await app.page.context().newCDPSession(app.page)
      await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    }
    const figures = await (await import(`./${name}.mjs`)).measure(app.page, app, options)
    for (const [figure, [what, target, slowTarget, unit = 'ms']] of Object.entries(targets[name])) {
      const wanted = slow ? slowTarget : target
      const value = figures[figure]
      rows.push([
        slow ? `${what}, CPU slowed 4 times` : what,
        `${value >= 10 ? Math.round(value) : Number(value.toPrecision(2))} ${unit}`,
        wanted === undefined ? '' : `${wanted} ${unit}`,
        wanted === undefined || value <= wanted ? '' : 'missed',
      ])
    }
  } finally {
    await app.close()
  }
}

const { values: options, positionals: wanted } = parseArgs({
  allowPositionals: true,
  options: {
    minutes: { type: 'string', default: '30' },
    seed: { type: 'string', default: '1' },
    look: { type: 'string' },
  },
})
const unknown = wanted.filter((name) => !targets[name])
if (unknown.length) {
  console.error(`Nothing measures ${unknown.join(', ')}. There are ${Object.keys(targets).join(', ')}.`)
  process.exit(1)
}
for (const name of wanted.length ? wanted : Object.keys(targets).filter((name) => name !== onDemand)) {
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
if (rows.some(([, , , missed]) => missed)) process.exitCode = 1
