// `npm run looks [-- name …]`: pictures of the showcase's templates side by side, to be looked at after a shared look has
// changed. `--width 820` takes another window, `--language en` another language, `--hard` shows records
// without a place for their name, as companies fill them in, and with colours of their own. They come to dist/looks. Templates
// with texts that cannot be read, or buttons without a name, are told by name, and fail the command.
import { installChromium } from './browser.mjs'
import { buildWeb, installPackages, main, runNode } from './project.mjs'

main(async () => {
  await installPackages()
  await buildWeb()
  await installChromium()
  const { code } = await runNode(['--disable-warning=ExperimentalWarning', 'e2e/looks.mjs', ...process.argv.slice(2)])
  process.exitCode = code
})
