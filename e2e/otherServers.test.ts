// Servers write the same things in different ways. What looks at most of them is tried with one that has all other habits.
process.env.HABITS = 'numbers lean lists more'
await import('./deliveries.test.ts')
await import('./fields.test.ts')
await import('./files.test.ts')
