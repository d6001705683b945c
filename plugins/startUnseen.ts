import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { type ConfigPlugin, withAppDelegate, withDangerousMod } from 'expo/config-plugins'
import { insertBefore, launched } from './insertBefore.ts'

/** A window is there at once when the user has opened the app. */
const start = `    // Without a window nobody else starts the app's code, which has to learn what happens at a place.
    DispatchQueue.main.asyncAfter(deadline: .now() + 0.5) { [weak self] in
      guard let self, self.window == nil else { return }
      self.runsUnseen = true
      factory.startReactNative(withModuleName: "main", in: nil, initialProperties: nil, launchOptions: nil)
    }
`
const member = `  /// The app's code runs, but without a window.
  var runsUnseen = false

`

const sceneEnd = '  // Extension point for config plugins.\n'
/** What has started without a window knows neither the screen nor the link that opens the app: it starts anew. */
const restart = `  override func scene(
    _ scene: UIScene,
    willConnectTo session: UISceneSession,
    options connectionOptions: UIScene.ConnectionOptions
  ) {
    if let app = UIApplication.shared.delegate as? AppDelegate, app.runsUnseen {
      app.runsUnseen = false
      app.reactNativeFactory?.setValue(nil, forKeyPath: "rootViewFactory.reactHost")
    }
    super.scene(scene, willConnectTo: session, options: connectionOptions)
  }

`

/**
 * iOS ends an app that rests, and starts it without a window when its user comes to a work area or leaves it. The app's code
 * would then wait for a window, and learn of it only when the user opens the app.
 */
const startUnseen: ConfigPlugin = (config) =>
  withDangerousMod(
    withAppDelegate(config, (app) => {
      const begun = insertBefore(app.modResults.contents, launched, start)
      app.modResults.contents = insertBefore(begun, '  public override func application(\n', member)
      return app
    }),
    [
      'ios',
      (project) => {
        const { platformProjectRoot, projectName } = project.modRequest
        const path = join(platformProjectRoot, projectName!, 'SceneDelegate.swift')
        const restarting = insertBefore(readFileSync(path, 'utf8'), sceneEnd, restart)
        writeFileSync(path, insertBefore(restarting, '@objc(SceneDelegate)\n', 'import UIKit\n\n'))
        return project
      },
    ],
  )

export default startUnseen
