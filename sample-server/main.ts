import { parseArgs } from 'node:util'
import { startServer } from './server.ts'

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '8080' },
    host: { type: 'string' },
    web: { type: 'string' },
    data: { type: 'string', default: '.cache/sample-server.sqlite' },
    test: { type: 'boolean', default: false },
  },
})

try {
  const server = await startServer({ ...values, port: Number(values.port) })
  console.log(`The ${values.web ? 'app' : 'server'} is ready: ${server.address} (user name bold, password bold123)`)
  for (const signal of ['SIGINT', 'SIGTERM'] as const)
    process.once(signal, () => server.close().then(() => process.exit(0)))
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(`Port ${values.port} is taken. Start with another one: --port 8081`)
  process.exitCode = 1
}
