// Sees to it that there is a Chromium for the browser tests: the machine's own, else one from the system's packages,
// else the browser tool's download.
import { findChromium } from './chromium.mjs'
import { run, runTool } from './project.mjs'

const ways = [
  async () => {
    if (process.platform !== 'linux' || process.getuid?.() !== 0) return
    console.log("Installing Chromium from the system's packages …")
    await run('apt-get', ['update', '-qq'], { collect: true })
    await run('apt-get', ['install', '-y', '-qq', 'chromium'], {
      collect: true,
      env: { DEBIAN_FRONTEND: 'noninteractive' },
    })
  },
  async () => {
    console.log('Downloading Chromium …')
    await runTool('playwright-core', ['install', 'chromium'], { collect: true })
  },
]

export const installChromium = async () => {
  for (const install of ways) {
    if (await findChromium()) return
    await install()
  }
  if (!(await findChromium())) {
    throw new Error('The browser tests need Chromium. Install it, or set CHROMIUM to the path of its program.')
  }
}
