const Environment = require('jest-expo/src/preset/nativeEnvironment.js')

const usualZone = process.env.TZ

/**
 * The fetch of Node, by a connection of its own each time: a busy machine holds a test up for seconds, and what the app sends
 * then must not meet one that the server has just ended.
 */
const send = (address, init) => {
  const headers = new Headers(init?.headers)
  headers.set('Connection', 'close')
  return fetch(address, { ...init, headers })
}

module.exports = class extends Environment {
  constructor(config, context) {
    super(config, context)
    // Tests talk to real servers on this machine, not with the preset's stand-in.
    this.global.nodeWeb = { fetch: send, AbortController, AbortSignal }
    // A test file can say in its first comment in which time zone it runs.
    process.env.TZ = context.docblockPragmas['time-zone'] ?? usualZone
  }

  async teardown() {
    process.env.TZ = usualZone
    await super.teardown()
  }
}
