import { parseArgs } from 'node:util'
import { startServer } from './server.ts'

/** What a mistake on the command line is told as; anything else is a fault of ours. */
const mistakeIn = ({ code = '', message, port = 8080 }: NodeJS.ErrnoException & { port?: number }) => {
  const another = `npm start -- --port ${port + 1}`
  if (code === 'EADDRINUSE') return `Port ${port} is taken. Choose another one: ${another}`
  if (code === 'ERR_SOCKET_BAD_PORT') return `A port is a number up to 65535: ${another}`
  if (code === 'ENOENT' && message.includes('openssl')) return 'The certificate is made by openssl. Please install it.'
  return code.startsWith('ERR_PARSE_ARGS') ? message : undefined
}

try {
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: '8080' },
      host: { type: 'string' },
      web: { type: 'string' },
      data: { type: 'string', default: '.cache/sample-server.sqlite' },
      https: { type: 'boolean', default: false },
      test: { type: 'boolean', default: false },
    },
  })
  const server = await startServer({ ...values, port: Number(values.port) })
  // Nobody opens a server without the app: `npm run dev` has the app at another address.
  const ready = values.web ? `The app is ready: ${server.address}` : `The server is ready on port ${values.port}`
  console.log(`${ready} (user name bold, password bold123)`)
  // Where only this computer is to reach it, no other needs its address.
  if (values.web && !values.host && server.nearby.length)
    console.log(`Phones in the same network: ${server.nearby.join(' or ')}`)
  for (const signal of ['SIGINT', 'SIGTERM'] as const)
    process.once(signal, () => server.close().then(() => process.exit(0)))
} catch (error) {
  const mistake = mistakeIn(error as Error)
  if (!mistake) throw error
  console.error(mistake)
  process.exitCode = 1
}
