// `npm run looks [-- name …]`: pictures of the showcase's templates side by side, to be looked at after a shared look has
// changed. `--width 820` takes another window, `--language en` another language, `--hard` shows rows
// without a place for their name, and with colours of their own. They come to dist/looks.
import { installChromium } from './browser.mjs'
import { buildWeb, installPackages, main, runNode } from './project.mjs'

main(async () => {
  await installPackages()
  await buildWeb()
  await installChromium()
  const { code } = await runNode(['--disable-warning=ExperimentalWarning', 'e2e/looks.mjs', ...process.argv.slice(2)])
  process.exitCode = code
})
