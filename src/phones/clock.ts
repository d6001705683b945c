// The phone's time. It stands still while the app or the server works, and leaps when everybody waits: nothing here depends on
// how busy the machine is.
interface Timer {
  at: number
  run: () => void
  every?: number
}

const timers = new Map<number, Timer>()
const turn = globalThis.setImmediate
const cancel = globalThis.clearImmediate
const send = globalThis.fetch
const start = Date.now()
let now = 0
let lastId = 0
/** What the app is about to do, and what it has asked for. */
const busy = new Set<object>()

const add = (run: () => void, time = 0, every?: number) => {
  timers.set(++lastId, { at: now + Math.max(0, time), run, every })
  return lastId
}
const remove = (id?: number) => void timers.delete(id!)

/** The answer as a whole: who reads it later waits for nobody. */
const answered = async (...question: Parameters<typeof fetch>) => {
  const call = {}
  busy.add(call)
  try {
    const answer = await send(...question)
    const { status, statusText, headers } = answer
    const body = await answer.arrayBuffer()
    const Answer = answer.constructor as typeof Response
    return new Answer(body.byteLength ? body : null, { status, statusText, headers })
  } finally {
    busy.delete(call)
  }
}

export const startClock = () => {
  Object.assign(globalThis, {
    pass,
    setTimeout: (run: (...more: unknown[]) => void, time?: number, ...more: unknown[]) => add(() => run(...more), time),
    setInterval: (run: () => void, time: number) => add(run, time, time),
    clearTimeout: remove,
    clearInterval: remove,
    requestAnimationFrame: (run: (time: number) => void) => add(() => run(now), 16),
    cancelAnimationFrame: remove,
    setImmediate: (run: (...more: unknown[]) => void, ...more: unknown[]) => {
      const task = turn(() => {
        busy.delete(task)
        run(...more)
      })
      busy.add(task)
      return task
    },
    clearImmediate: (task: NodeJS.Immediate) => {
      busy.delete(task)
      cancel(task)
    },
    fetch: answered,
  })
  performance.now = () => now
  Date.now = () => start + now
}

const settle = async () => {
  for (let quiet = 0; quiet < 3; quiet = busy.size ? 0 : quiet + 1) await new Promise<void>((done) => void turn(done))
}

/** Lets so many milliseconds pass. */
export const pass = async (time: number) => {
  const until = now + time
  for (;;) {
    await settle()
    const next = [...timers].sort(([, one], [, other]) => one.at - other.at)[0]
    if (!next || next[1].at > until) break
    const [id, { at, run, every }] = next
    now = Math.max(now, at)
    timers.delete(id)
    if (every !== undefined) timers.set(id, { at: now + Math.max(1, every), run, every })
    run()
  }
  now = until
}
