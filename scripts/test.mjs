// `npm test`: everything that must hold before a change goes in. `npm test -- types style` runs only these steps.
import { readdirSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { installChromium } from './browser.mjs'
import { prebuild } from './prebuild.mjs'
import { buildWeb, installPackages, main, runNode, runTool } from './project.mjs'

const collect = true
const phone = (platform) => () =>
  runTool('expo', ['export', '--platform', platform, '--output-dir', `dist/${platform}`], { collect })

const steps = {
  types: () => runTool('typescript', ['--noEmit', '-p', '.'], { collect }),
  style: () => runTool('@biomejs/biome', ['check', '--error-on-warnings', '.'], { collect }),
  cycles: () => runTool('dependency-cruiser', ['src', 'index.ts', '--config', '.dependency-cruiser.cjs'], { collect }),
  units: () => runTool('jest', ['--ci', '--silent', '--selectProjects', 'iOS', 'Android'], { collect }),
  phones: () => runTool('jest', ['--ci', '--silent', '--selectProjects', 'iPhone', 'AndroidPhone'], { collect }),
  browser: async () => {
    await buildWeb()
    await installChromium()
    const files = readdirSync('e2e').filter((name) => name.endsWith('.test.ts'))
    // A browser that hangs fails its test; the others go on.
    const options = ['--test', '--test-reporter=spec', '--test-timeout=180000', '--test-force-exit']
    // Each one keeps two cores busy. More at a time are hardly quicker, and try the patience of all.
    options.push(`--test-concurrency=${Math.ceil(availableParallelism() / 2)}`)
    return runNode([...options, ...files.map((name) => `e2e/${name}`)], { collect })
  },
  android: phone('android'),
  ios: phone('ios'),
  native: prebuild,
}

/** How many tests a runner's closing lines name as passed or failed. */
const counted = (output, word, mark) =>
  Number(new RegExp(`^Tests:.*?(\\d+) ${word}`, 'm').exec(output)?.[1] ?? 0) +
  Number(new RegExp(`^ℹ ${mark} (\\d+)`, 'm').exec(output)?.[1] ?? 0)

main(async () => {
  await installPackages()
  const wanted = process.argv.slice(2)
  const unknown = wanted.filter((name) => !steps[name])
  if (unknown.length)
    throw new Error(`No such step: ${unknown.join(', ')}. There are ${Object.keys(steps).join(', ')}.`)
  const failed = []
  let tests = { passed: 0, failed: 0 }
  for (const name of wanted.length ? wanted : Object.keys(steps)) {
    const start = Date.now()
    const { code, output } = await steps[name]().catch((error) => ({ code: 1, output: error.message }))
    console.log(`${code ? '✗' : '✓'} ${name} (${((Date.now() - start) / 1000).toFixed(1)} s)`)
    if (code) {
      failed.push(name)
      console.log(output)
    }
    tests = {
      passed: tests.passed + counted(output, 'passed', 'pass'),
      failed: tests.failed + counted(output, 'failed', 'fail'),
    }
  }
  console.log(`\n${tests.passed} passed, ${tests.failed} failed`)
  if (failed.length) throw new Error(`Not in order: ${failed.join(', ')}`)
})
