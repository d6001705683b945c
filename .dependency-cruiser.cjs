/** Levels of folders in `place`, the lowest first: a folder imports only from itself and from folders below it. */
const oneWay = (place, levels) =>
  levels.slice(0, -1).flatMap((level, height) =>
    level.map((folder) => ({
      name: `${folder}-looks-up`,
      severity: 'error',
      from: { path: `^${place}/${folder}/` },
      to: {
        path: `^${place}/(${levels
          .slice(height + 1)
          .flat()
          .join('|')})/`,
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
    // The rooms of the house.
    ...oneWay('src', [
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
    ]),
    // Within the forms: what decides stands below what draws.
    ...oneWay('src/forms', [['lookups'], ['config', 'kpi', 'comments', 'rows'], ['files', 'save'], ['views']]),
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    tsConfig: { fileName: 'tsconfig.json' },
    tsPreCompilationDeps: true,
    enhancedResolveOptions: { extensions: ['.web.ts', '.web.tsx', '.ts', '.tsx', '.js', '.json'] },
  },
}
