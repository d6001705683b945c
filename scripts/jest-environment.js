const Environment = require('jest-expo/src/preset/nativeEnvironment.js')

// Tests talk to real servers on this machine: with the fetch of Node, not with the preset's stand-in.
module.exports = class extends Environment {
  constructor(config, context) {
    super(config, context)
    this.global.nodeWeb = { fetch, AbortController, AbortSignal }
  }
}
