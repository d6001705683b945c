// Makes the native projects in a folder of their own, so that a developer's android/ and ios/ stay as they are.
// It proves that the permissions, plugins and pictures of app.config.ts fit together.
import { cpSync, existsSync, mkdirSync, readFileSync, rmSync, symlinkSync } from 'node:fs'
import { join } from 'node:path'
import { root, runTool } from './project.mjs'

export const prebuild = async () => {
  const folder = join(root, '.cache', 'prebuild')
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  for (const name of ['package.json', 'app.config.ts', 'index.ts', 'tsconfig.json', 'assets', 'plugins']) {
    cpSync(join(root, name), join(folder, name), { recursive: true })
  }
  symlinkSync(join(root, 'node_modules'), join(folder, 'node_modules'), 'junction')
  const result = await runTool('expo', ['prebuild', '--no-install', '--platform', 'all', folder], { collect: true })
  const made = ['android/app/src/main/AndroidManifest.xml', 'ios'].every((path) => existsSync(join(folder, path)))
  if (result.code || !made) return { code: result.code || 1, output: result.output }
  // A package brings a question of its own with a text that says nothing: app.config.ts has to give the reason.
  const properties = readFileSync(join(folder, 'ios', 'Tolvarin', 'Info.plist'), 'utf8')
  const unexplained = properties.match(/<string>Allow \$\(PRODUCT_NAME\).*(?=<)/g) ?? []
  return { code: unexplained.length, output: `iPhones ask without a reason:\n${unexplained.join('\n')}` }
}
