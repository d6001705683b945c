import { AndroidConfig, type ConfigPlugin, withAndroidManifest, withInfoPlist } from 'expo/config-plugins'

/** Many companies run their server in their own house, without a certificate. Phones refuse such addresses by themselves. */
const plainHttp: ConfigPlugin = (config) =>
  withInfoPlist(
    withAndroidManifest(config, (android) => {
      const { $ } = AndroidConfig.Manifest.getMainApplicationOrThrow(android.modResults)
      $['android:usesCleartextTraffic'] = 'true'
      return android
    }),
    (ios) => {
      ios.modResults.NSAppTransportSecurity = { NSAllowsArbitraryLoads: true }
      return ios
    },
  )

export default plainHttp
