// A local midnight here is the day before in UTC: date faults show.
process.env.TZ = 'Asia/Ulaanbaatar'

module.exports = {
  preset: 'jest-expo',
  testEnvironment: '<rootDir>/scripts/jest-environment.js',
  roots: ['<rootDir>/src', '<rootDir>/sample-server'],
  testMatch: ['**/*.test.ts', '**/*.test.tsx'],
  setupFiles: ['<rootDir>/scripts/jest-setup.ts'],
}
