import { AndroidConfig, type ConfigPlugin, withAndroidManifest } from 'expo/config-plugins'

/** Beside those that the template names: a scanner or keyboard comes or goes; letters, display or language are set otherwise. */
const changes = ['navigation', 'touchscreen', 'fontScale', 'fontWeightAdjustment', 'density', 'colorMode']
const ofLanguage = ['locale', 'layoutDirection', 'grammaticalGender']

/** Android makes the app's screen anew when something changes that the app does not name: a half-filled form would be gone. */
const keepActivity: ConfigPlugin = (config) =>
  withAndroidManifest(config, (android) => {
    const { $ } = AndroidConfig.Manifest.getMainActivityOrThrow(android.modResults)
    const named = $['android:configChanges']?.split('|') ?? []
    $['android:configChanges'] = [...new Set([...named, ...changes, ...ofLanguage])].join('|')
    return android
  })

export default keepActivity
