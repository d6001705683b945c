// `npm run bench [name …]`: how fast the built app is, beside what it should be.
import { installChromium } from './browser.mjs'
import { buildWeb, installPackages, main, runNode } from './project.mjs'

main(async () => {
  await installPackages()
  await buildWeb()
  await installChromium()
  process.exitCode = (
    await runNode(['--disable-warning=ExperimentalWarning', 'bench/run.mjs', ...process.argv.slice(2)])
  ).code
})
