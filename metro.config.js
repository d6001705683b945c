const { getDefaultConfig } = require('expo/metro-config')

const config = getDefaultConfig(__dirname)
// The sample server, the browser tests and the built app are no part of the client: neither watched nor bundled.
const root = __dirname.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
config.resolver.blockList = [new RegExp(`^${root}[/\\\\](sample-server|dist|e2e|\\.cache)[/\\\\]`)]
module.exports = config
