// The rooms of src/ in their order: a room imports only from itself and from rooms below it.
const rooms = [
  ['platform'],
  ['core'],
  ['session'],
  ['themes'],
  ['expressions'],
  ['controls'],
  ['dataview', 'forms'],
  ['indicators', 'pages'],
  ['shell'],
  ['showcase'],
]
const upwards = rooms.flatMap((level, height) =>
  level.map((room) => ({
    name: `${room}-looks-up`,
    severity: 'error',
    from: { path: `^src/${room}/` },
    to: {
      path: `^src/(${
        rooms
          .slice(height + 1)
          .flat()
          .join('|') || 'nothing'
      })/`,
    },
  })),
)

module.exports = {
  forbidden: [
    {
      name: 'no-cycle',
      severity: 'error',
      from: {},
      to: { circular: true, viaOnly: { dependencyTypesNot: ['type-only'] } },
    },
    ...upwards,
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    tsConfig: { fileName: 'tsconfig.json' },
    tsPreCompilationDeps: true,
    enhancedResolveOptions: { extensions: ['.web.ts', '.web.tsx', '.ts', '.tsx', '.js', '.json'] },
  },
}
