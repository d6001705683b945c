// Half an hour of use: does the app keep what it should have let go of, does it ever leave its user stuck, does one press
// ever change something twice, is anything gone that was typed, and is each screen as it was when the user comes back to it?
import { unpack } from '../sample-server/protocol/codec.ts'
import { openColleagues } from './colleagues.mjs'
import { openUser } from './user.mjs'
import { openMemory } from './ways.mjs'

/** What the server does wrong now and then, for the next request or two. */
const faults = [
  { delay: 1500 },
  { delay: 4000 },
  { delay: 4000 },
  { error: { text: 'Завгүй байна' } },
  { status: 502, body: '<html><body><h1>502 Bad Gateway</h1></body></html>' },
  { body: '{"response": [1, 2' },
  { body: '' },
  { cut: true },
  { cut: true, after: true },
  // Longer than the app waits. Twice in a row would be a minute of waiting, which is right.
  { after: true, delay: 40_000, times: 1 },
]

/** Commands that change records. A run in which one kind of them never came proves little. */
const changes = { added: /_001$/, changed: /_002$/, deleted: /_005$/, 'moved on': /^SET_ROW_WFM_STATUS$/ }
const isChange = ({ command }) => Object.values(changes).some((pattern) => pattern.test(command))

/** What is taken there comes into the form below. */
const picks = /^pressed .* on "Жагсаалтаас сонгох"$/

/** The middle one of the slopes between any two points: a single odd minute does not move it. One alone has none. */
const slope = (points) => {
  const slopes = points.flatMap(([x, y], place) => points.slice(place + 1).map(([x2, y2]) => (y2 - y) / (x2 - x)))
  return slopes.sort((one, other) => one - other)[slopes.length >> 1] ?? 0
}

export const measure = async (page, app, options) => {
  const [minutes, seed] = [Number(options.minutes), Number(options.seed)]
  const user = await openUser(page, seed, (what) => report('lost', what))
  const memory = openMemory(page, async () => {
    await app.faults([])
    return user.open('Шинэчлэх')
  })
  const colleagues = Object.entries(await openColleagues(app.address))
  // At the office, where the user can say that they have come.
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 47.9178, longitude: 106.9176 })
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable')
  await devtools.send('HeapProfiler.enable')

  const start = Date.now()
  const minute = () => (Date.now() - start) / 60_000
  const trail = []
  let actions = 0
  /** Since the last look at what was sent. */
  let presses = 0
  const commands = {}
  const done = Object.fromEntries(Object.keys(changes).map((name) => [name, 0]))
  const found = { errors: 0, deadEnds: 0, doubled: 0, lost: 0, resent: 0, changed: 0 }
  /** Tells what was found at once, with the way that led there. */
  const report = (kind, what) => {
    found[kind]++
    console.log(`${minute().toFixed(1)}  ${what}, after:\n      ${trail.slice(-8).join('\n      ')}`)
  }
  page.on('pageerror', ({ stack }) => report('errors', `page error ${stack.split('\n').slice(0, 6).join('\n')}`))
  page.on('console', (message) => {
    // Answers that fail are written there by the browser itself.
    const isOwn = message.type() === 'error' && !message.text().startsWith('Failed to load resource')
    if (isOwn) report('errors', `the app complains "${message.text().slice(0, 300)}"`)
  })

  /** What the app has asked its browser to send. */
  let asked = []
  page.on('request', (request) => {
    if (request.url().endsWith('/runJsonz')) asked.push(unpack(request.postData()).request)
  })
  /**
   * Tells how many changes have reached the server since the last look. Who did not wait for an answer may have asked for
   * the same again.
   */
  const checkSent = async () => {
    // Colleagues have no device.
    const sent = (await app.sent()).filter((request) => request.userinfo && isChange(request))
    await app.forget()
    for (const [name, pattern] of Object.entries(changes))
      done[name] += sent.filter(({ command }) => pattern.test(command)).length
    for (const { command } of sent) commands[command] = (commands[command] ?? 0) + 1
    const texts = sent.map(({ command, parameters }) => JSON.stringify([command, parameters]))
    const twice = texts.findIndex((text, place) => texts.indexOf(text) < place)
    if (twice >= 0 && presses === 1) {
      const { command } = sent[twice]
      const isOwn = asked.filter((request) => request.command === command).length > 1
      report(
        isOwn ? 'doubled' : 'resent',
        `${isOwn ? 'sent' : 'sent by the browser'} twice: ${texts[twice].slice(0, 300)}`,
      )
    }
    asked = []
    return sent.length
  }

  const stuck = async (trouble) => {
    report('deadEnds', trouble)
    memory.forget()
    await page.reload()
  }

  /** The figures of the main menu, after everything that can be let go of is gone. */
  const sample = async () => {
    await app.faults([])
    memory.forget()
    // The last screen is kept until the next one: it is the same one each time.
    for (const open of [() => {}, () => user.open('Мэдээ')]) {
      await open()
      for (let trouble = await user.goHome(); trouble; trouble = await user.goHome()) await stuck(trouble)
    }
    await page.waitForTimeout(1500)
    // The browser keeps what was written to its console.
    await devtools.send('Runtime.discardConsoleEntries')
    for (let run = 0; run < 3; run++) await devtools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devtools.send('Performance.getMetrics')
    const metric = (name) => metrics.find((one) => one.name === name).value
    return { heap: metric('JSHeapUsedSize') / 1000, nodes: metric('Nodes'), listeners: metric('JSEventListeners') }
  }

  const samples = []
  console.log(`Seed ${seed}. After each minute, at the main menu:`)
  while (minute() < minutes) {
    if (user.by(0.03)) {
      await app.faults([{ times: user.one([1, 1, 2]), ...user.one(faults) }])
      memory.forget()
    }
    if (user.by(user.hasTyped() ? 0.05 : 0.01)) {
      await app.endSessions()
      trail.push('(the server forgot who is signed in)')
    }
    if (user.by(0.02)) {
      const [deed, run] = user.one(colleagues)
      // The user meets the server's faults, too.
      await run().catch(() => {})
      trail.push(`(a colleague ${deed})`)
      memory.forget()
    }
    trail.push(await user.act())
    if (trail.at(-1).startsWith('signed in') || picks.test(trail.at(-1))) memory.forget()
    actions++
    presses++
    await page.waitForTimeout(100)
    if (user.by(0.1)) continue
    const seen = await user.calm()
    if (seen.trouble) await stuck(seen.trouble)
    if (user.isOutside(seen)) memory.forget()
    else if (await user.hasLost()) report('lost', 'what was typed is gone')
    const differences = await memory.compare(user.hasGoneBack, await checkSent(), presses === 1)
    if (differences.length) report('changed', `not as it was left: ${differences.join('; ').slice(0, 1000)}`)
    presses = 0
    if (minute() < samples.length + 1) continue
    const now = await sample()
    samples.push({ actions, ...now })
    const [heap, nodes, listeners] = [(now.heap / 1000).toFixed(1), now.nodes, now.listeners]
    console.log(`${samples.length} min: ${heap} MB, ${nodes} nodes, ${listeners} listeners, ${actions} actions`)
  }

  const deeds = Object.entries(done).map(([name, times]) => `${times} ${name}`)
  const named = Object.entries(commands).map(([command, times]) => `${command} ${times}`)
  console.log(`${user.resumed()} times the user signed in again in the middle of something.`)
  console.log(`${actions} actions; records: ${deeds.join(', ')} (${named.join(', ')}).\n`)
  // What is loaded once and kept for good comes in the first third.
  const settled = samples.slice(Math.floor(samples.length / 3))
  const growth = (figure) => slope(settled.map((one) => [one.actions, one[figure]]))
  // They are told and counted.
  app.troubles.length = 0
  const undone = Object.values(done).filter((times) => !times).length
  return { heap: growth('heap'), nodes: growth('nodes'), listeners: growth('listeners'), ...found, undone }
}
