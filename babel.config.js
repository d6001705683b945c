/** Parts of the app that a bundle loads later: tests require them. */
const importsAsRequires = ({ template }) => {
  const load = template.expression('Promise.resolve().then(() => require(SOURCE))')
  return {
    visitor: {
      Import: ({ parentPath }) => void parentPath.replaceWith(load({ SOURCE: parentPath.node.arguments[0] })),
    },
  }
}

module.exports = (api) => ({
  presets: ['babel-preset-expo'],
  plugins: api.env('test') ? [importsAsRequires] : [],
})
