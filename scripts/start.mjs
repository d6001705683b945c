// `npm start`: the browser app and the sample server, ready to sign in.
import { buildWeb, installPackages, main, stay } from './project.mjs'

main(async () => {
  await installPackages()
  await buildWeb()
  process.exitCode = await stay(['sample-server/main.ts', '--web', 'dist/web', ...process.argv.slice(2)])
})
