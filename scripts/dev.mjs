// `npm run dev`: the app with hot reload, beside the sample server.
import { createServer } from 'node:net'
import { join } from 'node:path'
import { installPackages, main, root, stay } from './project.mjs'

const addressesAt = (server) => ({
  EXPO_PUBLIC_SERVER_URL: `${server}/erp-services/RestWS/runJsonz`,
  EXPO_PUBLIC_DIRECTORY_URL: `${server}/erp-services/RestWS/runJsonz`,
  EXPO_PUBLIC_IMAGE_URL: `${server}/`,
  EXPO_PUBLIC_FILE_URL: `${server}/erp-services/RestWS/`,
  EXPO_PUBLIC_KPI_URL: `${server}/restapi`,
  EXPO_PUBLIC_PUSH_URL: server.replace('http', 'ws'),
  EXPO_PUBLIC_TILE_URL: `${server}/tiles/{type}/{z}/{x}/{y}.svg`,
  EXPO_PUBLIC_WEATHER_URL: server,
  EXPO_PUBLIC_DEVELOPMENT_IMAGE_URLS: `${server}/`,
})

/** A port that nobody has, such as `npm start` in another window. The one after 8080 is Metro's. */
const freePort = (port) =>
  new Promise((resolve) => {
    const server = createServer()
    server.once('error', () => resolve(freePort(port + 10)))
    server.listen(port, () => server.close(() => resolve(port)))
  })

main(async () => {
  await installPackages()
  const expo = join(root, 'node_modules', 'expo', 'bin', 'cli')
  const port = await freePort(8080)
  const addresses = addressesAt(`http://localhost:${port}`)
  const ended = [
    stay(['--watch-path=sample-server', 'sample-server/main.ts', '--port', String(port)]),
    stay([expo, 'start', '--web', ...process.argv.slice(2)], { ...addresses, ...process.env }),
  ]
  process.exitCode = await Promise.race(ended)
  process.kill(process.pid, 'SIGTERM')
})
