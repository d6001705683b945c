// A local midnight here is the day before in UTC: date faults show.
process.env.TZ = 'Asia/Ulaanbaatar'

const [packages, ...others] = require('jest-expo/jest-preset').transformIgnorePatterns

const as = (phone, ...tests) => ({
  preset: `jest-expo/${phone}`,
  testEnvironment: '<rootDir>/scripts/jest-environment.js',
  roots: ['<rootDir>/src', '<rootDir>/sample-server'],
  testMatch: tests.map((place) => `<rootDir>/${place}.test.{ts,tsx}`),
  // The packages' builds for phones are modules, which Jest does not load.
  moduleNameMapper: { '^react-redux$': require.resolve('react-redux') },
  // These come as modules only.
  transformIgnorePatterns: [
    packages.replace('(?!(', '(?!(qr/|@noble|@shopify|stringify-entities|character-entities|'),
    ...others,
  ],
  testPathIgnorePatterns: ['/node_modules/', '<rootDir>/src/phones/'],
  setupFiles: ['<rootDir>/scripts/jest-setup.ts'],
})

const iphone = as('ios', '**/*')

/** The whole app on a phone that is as strict as a real one. */
const strict = (displayName, phone) => ({
  ...as(phone, 'src/phones/**/*'),
  displayName,
  testPathIgnorePatterns: ['/node_modules/'],
  setupFiles: ['<rootDir>/scripts/jest-setup.ts', '<rootDir>/src/phones/setup.ts'],
})

module.exports = {
  // What reads only one project gets this.
  ...iphone,
  // No test measures time; some open a whole company, on machines that are busy.
  testTimeout: 180_000,
  projects: [
    iphone,
    // Only here does the app ask which phone it runs on.
    as('android', 'src/{platform,core,session,themes,controls}/**/*', 'src/expressions/library/device'),
    strict('iPhone', 'ios'),
    strict('AndroidPhone', 'android'),
  ],
}
