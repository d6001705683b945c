import type { ExpoConfig } from 'expo/config'

/** Why the app asks for something: iPhones show it with their question. In Mongolian, then in English. */
const reasons = {
  NSFaceIDUsageDescription: [
    'Нууц үг бичихийн оронд царайгаараа нэвтэрнэ.',
    'Sign in with your face instead of your password.',
  ],
  NSCameraUsageDescription: [
    'Код уншиж, бүртгэлдээ хавсаргах зураг авна.',
    'Reads codes and takes pictures for your records.',
  ],
  NSPhotoLibraryUsageDescription: [
    'Таны сонгосон зургийг бүртгэлд хавсаргана.',
    'Adds the pictures that you choose to your records.',
  ],
  // The share sheet offers to save a picture or film, and iOS ends an app that does so without this.
  NSPhotoLibraryAddUsageDescription: [
    'Бүртгэлийн зураг, бичлэгийг таны зургийн санд хадгална.',
    'Saves pictures and films of your records to your photos.',
  ],
  NSMicrophoneUsageDescription: [
    'Бүртгэлдээ хавсаргах дуут тэмдэглэл хийнэ.',
    'Records spoken notes for your records.',
  ],
  NSContactsUsageDescription: [
    'Ажилтны утас, имэйлийг таны харилцагчдын жагсаалтад нэмнэ.',
    'Adds the phone and e-mail of a colleague to your contacts.',
  ],
  NSLocationWhenInUseUsageDescription: [
    'Таны байгаа газрыг газрын зураг, маягтад харуулна.',
    'Shows where you are on maps and in forms.',
  ],
  NSLocationAlwaysAndWhenInUseUsageDescription: [
    'Ажилдаа ирсэн, явсан цагийг тань өөрөө бүртгэнэ.',
    'Registers when you come to work and leave it.',
  ],
  NSBluetoothAlwaysUsageDescription: [
    'Шошгоны принтер хайж, баримт хэвлэнэ.',
    'Finds label printers and prints bills on them.',
  ],
  NSLocalNetworkUsageDescription: [
    'Дотоод сүлжээнд байгаа компанийн сервертэй холбогдоно.',
    "Reaches your company's server when it stands in the same network.",
  ],
}
const reasonsIn = (language: 0 | 1) =>
  Object.fromEntries(Object.entries(reasons).map(([name, texts]) => [name, texts[language]]))

const mapsKey = process.env.EXPO_PUBLIC_MAPS_KEY
const pushFile = process.env.GOOGLE_SERVICES_FILE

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
    ...(pushFile && { googleServicesFile: pushFile }),
    // The company's records don't go to the user's own cloud.
    allowBackup: false,
    // Packages bring them for what the app doesn't do, and Google's store refuses an app that could read all pictures.
    // DETECT_SCREEN_CAPTURE stays: without it, newer Androids end the app when expo-screen-capture starts.
    blockedPermissions: ['SYSTEM_ALERT_WINDOW', 'READ_CONTACTS', 'WRITE_CONTACTS', 'READ_MEDIA_IMAGES'].map(
      (name) => `android.permission.${name}`,
    ),
  },
  ios: {
    bundleIdentifier: 'mn.tolvarin.client',
    supportsTablet: true,
    infoPlist: { ...reasonsIn(0), CFBundleAllowMixedLocalizations: true },
  },
  locales: { mn: { ios: reasonsIn(0) }, en: { ios: reasonsIn(1) } },
  web: { bundler: 'metro', output: 'single', favicon: './assets/icon.png' },
  plugins: [
    ['expo-splash-screen', { image: './assets/images/tolvarinLogo2.png', backgroundColor: '#FFFFFF', imageWidth: 100 }],
    'expo-font',
    'expo-asset',
    'expo-sqlite',
    'expo-secure-store',
    ['expo-camera', { recordAudioAndroid: false }],
    ['expo-audio', { enableBackgroundPlayback: false }],
    ['expo-video', { supportsPictureInPicture: true }],
    // Android draws the icon of a notice in one colour: only its shape counts.
    ['expo-notifications', { icon: './assets/icon-notice.png', color: '#377CD6' }],
    [
      'expo-location',
      {
        isAndroidBackgroundLocationEnabled: true,
        isAndroidForegroundServiceEnabled: false,
        locationAlwaysPermission: false,
        locationFullAccuracyPermission: false,
        motionUsagePermission: false,
      },
    ],
    ['react-native-ble-plx', { neverForLocation: true }],
    'expo-local-authentication',
    './plugins/plainHttp.ts',
    './plugins/keepActivity.ts',
    './plugins/noCloudCopy.ts',
    './plugins/sendOnce.ts',
    './plugins/startUnseen.ts',
  ],
}

export default config
