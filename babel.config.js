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
  // Tests run what phones do: older engines get other code, in which a record's getters do not outlive its making.
  presets: [['babel-preset-expo', api.env('test') ? { unstable_transformProfile: 'hermes-stable' } : {}]],
  plugins: api.env('test') ? [importsAsRequires] : [],
})
