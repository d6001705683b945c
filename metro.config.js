const { getDefaultConfig } = require('expo/metro-config')

const config = getDefaultConfig(__dirname)
// The sample server, the browser tests and the built app are no part of the client: neither watched nor bundled.
const root = __dirname.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
config.resolver.blockList = [new RegExp(`^${root}[/\\\\](sample-server|dist|e2e|\\.cache)[/\\\\]`)]
// The charts' package needs the helpers as a module: in their other form it finds none of them.
const helpers = require.resolve('tslib/tslib.es6.js')
// Every view and text brings these along, and a long form has thousands of them: ours cost nothing where they aren’t used.
// A release of the package that keeps them elsewhere ends the build here; ours have to be fitted to it.
const replaced = new Map(
  ['exports/createElement', 'modules/useElementLayout', 'modules/useResponderEvents'].map((inner) => [
    require.resolve(`react-native-web/dist/${inner}/index.js`),
    `${__dirname}/src/platform/views/${inner.split('/')[1]}.js`,
  ]),
)
config.resolver.resolveRequest = (context, name, platform) => {
  if (name === 'tslib') return { type: 'sourceFile', filePath: helpers }
  // It asks for one thing that browsers don't have, and would bring every component there is into the first bundle.
  if (platform === 'web' && /stack[/\\].*InteractionManager\.js$/.test(context.originModulePath))
    return { type: 'empty' }
  // Nothing here moves such lists, and they would come with everything else that moves.
  if (name === './components/AnimatedSectionList') return { type: 'empty' }
  const found = context.resolveRequest(context, name, platform)
  const own = replaced.get(found.filePath)
  return own ? { type: 'sourceFile', filePath: own } : found
}
module.exports = config
