import { builtins, Clock, compileScript, inRun, type Key, offer, type Run } from '.'

export const later = (value: unknown, milliseconds = 1) =>
  new Promise((done) => setTimeout(() => done(value), milliseconds))

/** The least that scripts need around them: two live records, a few names and globals. */
export const surroundings = (names: Record<string, unknown> = {}) => {
  const host = {
    later,
    /** A function of the app that is careless about the names that scripts hand in. */
    member: (record: any, name: string) => record[name],
    fail: async (text: string) => {
      await later(0)
      throw new Error(text)
    },
  }
  const globals: Record<string, unknown> = { ...builtins, host, helper: (value: number) => value, ...names }
  for (const own of [...Object.values(host), globals.helper]) offer(own as () => unknown)
  const records: Record<string, any> = { globValue: { data: {} }, expression: {} }
  const run: Run = {
    clock: new Clock(),
    read: (name, use) => {
      if (name in globals) return globals[name]
      if (name in records) return records[name]
      if (use !== 'type') throw new ReferenceError(`${name} is not defined`)
    },
    write: (name, value) => {
      globals[name] = value
    },
    declare: (declared) => {
      for (const name of declared) globals[name] = undefined
    },
    share: (name, value) => {
      globals[name] = value
    },
    holder: (root, keys) => keys.slice(0, -1).reduce((record: any, key: Key) => record[key], records[root]),
    settle: () => undefined,
    forLater: () => ({ ...run, clock: new Clock(run.clock.budget) }),
  }
  return { records, globals, run: async (text: string) => inRun(run, compileScript(text)) }
}
