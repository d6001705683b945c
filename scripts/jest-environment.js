const Environment = require('jest-expo/src/preset/nativeEnvironment.js')

const usualZone = process.env.TZ

module.exports = class extends Environment {
  constructor(config, context) {
    super(config, context)
    // Tests talk to real servers on this machine: with the fetch of Node, not with the preset's stand-in.
    this.global.nodeWeb = { fetch, AbortController, AbortSignal }
    // A test file can say in its first comment in which time zone it runs.
    process.env.TZ = context.docblockPragmas['time-zone'] ?? usualZone
  }

  async teardown() {
    process.env.TZ = usualZone
    await super.teardown()
  }
}
