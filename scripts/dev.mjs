// `npm run dev`: the app with hot reload, beside the sample server.
import { join } from 'node:path'
import { installPackages, main, root, stay } from './project.mjs'

const server = 'http://localhost:8080'
const addresses = {
  EXPO_PUBLIC_SERVER_URL: `${server}/erp-services/RestWS/runJsonz`,
  EXPO_PUBLIC_DIRECTORY_URL: `${server}/erp-services/RestWS/runJsonz`,
  EXPO_PUBLIC_IMAGE_URL: `${server}/`,
  EXPO_PUBLIC_FILE_URL: `${server}/erp-services/RestWS/`,
  EXPO_PUBLIC_KPI_URL: `${server}/restapi`,
}

main(async () => {
  await installPackages()
  const expo = join(root, 'node_modules', 'expo', 'bin', 'cli')
  const ended = [
    stay(['--watch-path=sample-server', 'sample-server/main.ts', '--port', '8080']),
    stay([expo, 'start', '--web', ...process.argv.slice(2)], { ...addresses, ...process.env }),
  ]
  process.exitCode = await Promise.race(ended)
  process.kill(process.pid, 'SIGTERM')
})
