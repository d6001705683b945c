import type { ExpoConfig } from 'expo/config'

const byFace = 'Sign in with your face instead of your password.'

const mapsKey = process.env.EXPO_PUBLIC_MAPS_KEY

const config: ExpoConfig = {
  name: 'Tolvarin',
  slug: 'tolvarin',
  version: '1.0.0',
  scheme: 'tolvarinv2',
  orientation: 'default',
  userInterfaceStyle: 'light',
  icon: './assets/icon.png',
  platforms: ['android', 'ios', 'web'],
  android: {
    package: 'mn.tolvarin.client',
    adaptiveIcon: { foregroundImage: './assets/icon-front.png', backgroundColor: '#377CD6' },
    // Android's own map ends the app without a key.
    ...(mapsKey && { config: { googleMaps: { apiKey: mapsKey } } }),
  },
  ios: { bundleIdentifier: 'mn.tolvarin.client', supportsTablet: true },
  web: { bundler: 'metro', output: 'single', favicon: './assets/icon.png' },
  plugins: [
    ['expo-splash-screen', { image: './assets/images/tolvarinLogo2.png', backgroundColor: '#FFFFFF', imageWidth: 100 }],
    'expo-font',
    'expo-asset',
    'expo-sqlite',
    ['expo-secure-store', { faceIDPermission: byFace }],
    [
      'expo-camera',
      { cameraPermission: 'Reads codes and takes pictures for your records.', recordAudioAndroid: false },
    ],
    ['expo-audio', { microphonePermission: 'Records spoken notes for your records.', enableBackgroundPlayback: false }],
    ['expo-video', { supportsPictureInPicture: true }],
    'expo-notifications',
    [
      'expo-location',
      {
        isAndroidBackgroundLocationEnabled: true,
        locationWhenInUsePermission: 'Shows where you are on maps and in forms.',
        locationAlwaysAndWhenInUsePermission: 'Registers when you come to work and leave it.',
      },
    ],
    [
      'react-native-ble-plx',
      { neverForLocation: true, bluetoothAlwaysPermission: 'Finds label printers and prints bills on them.' },
    ],
    ['expo-local-authentication', { faceIDPermission: byFace }],
    './plugins/plainHttp.ts',
    './plugins/sendOnce.ts',
  ],
}

export default config
