// What the project's commands share: installing what is missing, running a tool, building the browser app.
// Runs on any Node from version 20 on; everything else runs on the newer one that the packages bring.
import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = join(dirname(fileURLToPath(import.meta.url)), '..')
process.chdir(root)

const windows = process.platform === 'win32'
const node = join(root, 'node_modules', 'node', 'bin', windows ? 'node.exe' : 'node')
const quiet = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', EXPO_NO_DOTENV: undefined }

/** Runs a program; ends with its exit code. Output is shown, or collected when `collect` is set. */
export const run = (command, args, { env, collect = false, shell = false } = {}) =>
  new Promise((resolve) => {
    const child = spawn(command, args, {
      cwd: root,
      shell,
      env: { ...process.env, ...quiet, ...env },
      stdio: ['ignore', collect ? 'pipe' : 'inherit', collect ? 'pipe' : 'inherit'],
    })
    let output = ''
    child.stdout?.on('data', (text) => (output += text))
    child.stderr?.on('data', (text) => (output += text))
    child.on('error', (error) => resolve({ code: 127, output: String(error) }))
    child.on('close', (code) => resolve({ code: code ?? 1, output }))
  })

/** The script that a package offers under a command name. */
const tool = (name) => {
  const [scope, short] = name.startsWith('@') ? name.split('/') : [null, name]
  const folder = join(root, 'node_modules', ...(scope ? [scope, short] : [short]))
  const { bin } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'))
  return join(folder, typeof bin === 'string' ? bin : (bin[short] ?? Object.values(bin)[0]))
}
/** Runs a file, or a package's command, on the project's own Node. */
export const runNode = (args, options) => run(node, args, options)
export const runTool = (name, args, options) => runNode([tool(name), ...args], options)

const hash = (parts) => parts.reduce((sum, part) => sum.update(part), createHash('sha256')).digest('hex')
const readStamp = (file) => (existsSync(file) ? readFileSync(file, 'utf8') : '')

/** Whether the installed packages are the ones that the lock file names. */
const upToDate = () => {
  const installedList = join(root, 'node_modules', '.package-lock.json')
  if (!existsSync(node) || !existsSync(installedList)) return false
  const packages = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const installed = packages(installedList)
  return Object.entries(packages('package-lock.json')).every(
    ([path, { version, optional }]) =>
      path === '' || installed[path]?.version === version || (optional && !installed[path]),
  )
}

/** Installs the packages when some are missing or outdated. */
export const installPackages = async () => {
  if (upToDate()) return
  console.log('Installing packages (a minute or two, only when they have changed) …')
  const { code, output } = await run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    collect: true,
    shell: windows,
  })
  if (code || !existsSync(node)) {
    console.error(output)
    throw new Error('The packages could not be installed: see the lines above.')
  }
}

const filesBelow = (path) =>
  statSync(path).isDirectory()
    ? readdirSync(path)
        .sort()
        .flatMap((name) => filesBelow(join(path, name)))
    : [path]

const sources = [
  'src',
  'assets',
  'public',
  'index.ts',
  'app.config.ts',
  'babel.config.js',
  'metro.config.js',
  'package-lock.json',
]
const settings = () =>
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .map((pair) => pair.join('='))
    .sort()

/** Builds the browser app into dist/web, unless it stands there already for these sources and settings. */
export const buildWeb = async () => {
  const stamp = join(root, 'dist', 'web.stamp')
  const files = [...sources, '.env', '.env.local'].filter((path) => existsSync(path)).flatMap(filesBelow)
  const wanted = hash([...settings(), ...files.flatMap((file) => [file, readFileSync(file)])])
  if (readStamp(stamp) === wanted && existsSync('dist/web/index.html')) return
  console.log('Building the browser app …')
  const { code, output } = await runTool('expo', ['export', '--platform', 'web', '--output-dir', 'dist/web'], {
    collect: true,
  })
  if (code) {
    console.error(output)
    throw new Error('The browser app could not be built: see the lines above.')
  }
  mkdirSync('dist', { recursive: true })
  writeFileSync(stamp, wanted)
}

/** Runs a command's steps; a failure is told in words, without a trace of this file. */
export const main = (steps) =>
  steps().catch((error) => {
    console.error(`\n${error.message}`)
    process.exit(1)
  })

/** Hands the terminal over to a long-running program and ends with it. */
export const stay = (args, env) => {
  const child = spawn(node, args, { cwd: root, env: { ...process.env, ...quiet, ...env }, stdio: 'inherit' })
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => child.kill(signal))
  return new Promise((resolve) => child.on('close', (code, signal) => resolve(signal ? 0 : code)))
}
