// Makes the native projects in a folder of their own, so that a developer's android/ and ios/ stay as they are.
// It proves that the permissions, plugins and pictures of app.config.ts fit together.
import { cpSync, existsSync, mkdirSync, readFileSync, rmSync, symlinkSync } from 'node:fs'
import { join } from 'node:path'
import { root, runTool } from './project.mjs'

/** What the app may ask an Android phone for. Google's store wants a reason for each that reaches the user's own things. */
const permissions = [
  ...['INTERNET', 'ACCESS_NETWORK_STATE', 'ACCESS_WIFI_STATE'],
  ...['ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION', 'ACCESS_BACKGROUND_LOCATION', 'RECEIVE_BOOT_COMPLETED'],
  ...['BLUETOOTH', 'BLUETOOTH_ADMIN', 'BLUETOOTH_CONNECT', 'BLUETOOTH_SCAN'],
  ...['CAMERA', 'RECORD_AUDIO', 'MODIFY_AUDIO_SETTINGS', 'READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE'],
  ...['USE_BIOMETRIC', 'USE_FINGERPRINT', 'POST_NOTIFICATIONS', 'VIBRATE', 'DETECT_SCREEN_CAPTURE'],
]

/** iOS ends an app that does one of these things without having given its reason. */
const explained = [
  ...['Camera', 'Microphone', 'PhotoLibrary', 'PhotoLibraryAdd', 'Contacts', 'FaceID', 'BluetoothAlways'],
  ...['LocationWhenInUse', 'LocationAlwaysAndWhenInUse', 'LocalNetwork'],
].map((name) => `NS${name}UsageDescription`)

/** Android makes the app's screen anew, and a half-filled form is gone, when one of these changes that the app does not name. */
const survived = [
  ...['keyboard', 'keyboardHidden', 'navigation', 'touchscreen', 'uiMode', 'colorMode'],
  ...['orientation', 'screenSize', 'smallestScreenSize', 'screenLayout', 'density'],
  ...['fontScale', 'fontWeightAdjustment', 'locale', 'layoutDirection', 'grammaticalGender'],
]

/** The permissions of the app once the packages have added theirs, as far as that is not forbidden them. */
const permissionsIn = (appManifest) => {
  const { packages } = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8'))
  const manifests = Object.keys(packages)
    .map((path) => join(root, path, 'android/src/main/AndroidManifest.xml'))
    .filter(existsSync)
  const asked = [appManifest, ...manifests].flatMap(
    (path) => readFileSync(path, 'utf8').match(/<uses-permission[^>]*>/g) ?? [],
  )
  const nameOf = (tag) => /android:name="(?:android\.permission\.)?([^"]*)"/.exec(tag)[1]
  const removed = asked.filter((tag) => tag.includes('tools:node="remove"')).map(nameOf)
  return [...new Set(asked.map(nameOf))].filter((name) => !removed.includes(name))
}

export const prebuild = async () => {
  const folder = join(root, '.cache', 'prebuild')
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  for (const name of ['package.json', 'app.config.ts', 'index.ts', 'tsconfig.json', 'assets', 'plugins']) {
    cpSync(join(root, name), join(folder, name), { recursive: true })
  }
  symlinkSync(join(root, 'node_modules'), join(folder, 'node_modules'), 'junction')
  const result = await runTool('expo', ['prebuild', '--no-install', '--platform', 'all', folder], { collect: true })
  const manifest = join(folder, 'android/app/src/main/AndroidManifest.xml')
  if (result.code || !existsSync(manifest) || !existsSync(join(folder, 'ios')))
    return { code: result.code || 1, output: result.output }
  // A package brings a question of its own with a text that says nothing: app.config.ts has to give the reason.
  const properties = readFileSync(join(folder, 'ios', 'Tolvarin', 'Info.plist'), 'utf8')
  const unexplained = properties.match(/<string>Allow \$\(PRODUCT_NAME\).*(?=<)/g) ?? []
  const unsaid = explained.filter((name) => !properties.includes(`<key>${name}</key>`))
  const unmeant = permissionsIn(manifest).filter((name) => !permissions.includes(name))
  const named = /android:configChanges="([^"]*)"/.exec(readFileSync(manifest, 'utf8'))?.[1].split('|') ?? []
  const unsurvived = survived.filter((name) => !named.includes(name))
  return {
    code: unexplained.length + unsaid.length + unmeant.length + unsurvived.length,
    output: [
      ...unexplained.map((text) => `iPhones ask without a reason: ${text}`),
      ...unsaid.map((name) => `iPhones end the app where it needs ${name}: see the reasons in app.config.ts`),
      ...unmeant.map((name) => `Android phones are asked for ${name}: see blockedPermissions in app.config.ts`),
      ...unsurvived.map((name) => `A form is gone when Android changes ${name}: see plugins/keepActivity.ts`),
    ].join('\n'),
  }
}
