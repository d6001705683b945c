// A local midnight here is the day before in UTC: date faults show.
process.env.TZ = 'Asia/Ulaanbaatar'

const [packages, ...others] = require('jest-expo/jest-preset').transformIgnorePatterns

module.exports = {
  preset: 'jest-expo',
  testEnvironment: '<rootDir>/scripts/jest-environment.js',
  // No test measures time; some open a whole company, on machines that are busy.
  testTimeout: 30_000,
  roots: ['<rootDir>/src', '<rootDir>/sample-server'],
  testMatch: ['**/*.test.ts', '**/*.test.tsx'],
  // The packages' builds for phones are modules, which Jest does not load.
  moduleNameMapper: { '^react-redux$': require.resolve('react-redux') },
  // These come as modules only.
  transformIgnorePatterns: [
    packages.replace('(?!(', '(?!(qr/|@noble|@shopify|stringify-entities|character-entities|'),
    ...others,
  ],
  setupFiles: ['<rootDir>/scripts/jest-setup.ts'],
}
