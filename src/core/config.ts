import { Platform, type TextStyle } from 'react-native'
import { defaultOrigin } from '@/platform/origin'
import { fontPixel, heightPixel } from './sizes'

const origin = defaultOrigin()
const isOwnMachine = /^http:\/\/(localhost|127\.0\.0\.1|10\.0\.2\.2)\b/.test(origin)
const commands = '/erp-services/RestWS/runJsonz'

/** What the build sets, each with the default that leads to the sample server. The bundler needs the names in full. */
export const settings = {
  sessionId: process.env.EXPO_PUBLIC_SESSION_ID || '65178215-7896-4513-8e26-896df9cb36ad',
  qrPassPhrase: process.env.EXPO_PUBLIC_QR_PASS_PHRASE || 'altanphrase',
  /** Key of the maps service, for addresses and the phone's own map. */
  mapsKey: process.env.EXPO_PUBLIC_MAPS_KEY || '',
  /** Address of the app that prints labels, ending in a slash. */
  labelAppUrl: process.env.EXPO_PUBLIC_LABEL_APP_URL || '',
  /** Ids of the company's app at services whose accounts may sign in, and the identity service that takes them. */
  accountIds: {
    google: process.env.EXPO_PUBLIC_GOOGLE_CLIENT_ID || '',
    facebook: process.env.EXPO_PUBLIC_FACEBOOK_CLIENT_ID || '',
  },
  identityUrl: process.env.EXPO_PUBLIC_IDENTITY_URL || '',
  returnPage: process.env.EXPO_PUBLIC_RETURN_PAGE || '',
  appStoreUrl: process.env.EXPO_PUBLIC_APP_STORE_URL || '',
  /** Pictures of which maps are made, with {z}, {x} and {y}; with {type} too where there are several kinds of maps. */
  tileUrl: process.env.EXPO_PUBLIC_TILE_URL || `${origin}/tiles/{type}/{z}/{x}/{y}.svg`,
  /** Whom these pictures are from: most of their makers want to be named on the map. */
  tileCredit: process.env.EXPO_PUBLIC_TILE_CREDIT || '',
  weatherUrl: process.env.EXPO_PUBLIC_WEATHER_URL || origin,
  weatherKey: process.env.EXPO_PUBLIC_WEATHER_KEY || '',
  /** Picture servers of developers: with one of them, the side menu offers examples of charts and screens. */
  developmentImageUrls: (process.env.EXPO_PUBLIC_DEVELOPMENT_IMAGE_URLS ?? (isOwnMachine ? `${origin}/` : ''))
    .split(' ')
    .filter(Boolean),
}

/** Server addresses. All but the directory server's are replaced by the tenant's own. */
export const url = {
  serverUrl: process.env.EXPO_PUBLIC_SERVER_URL || `${origin}${commands}`,
  imageUrl: process.env.EXPO_PUBLIC_IMAGE_URL || `${origin}/`,
  javaUrl: process.env.EXPO_PUBLIC_FILE_URL ?? `${origin}/erp-services/RestWS/`,
  kpiServerUrl: process.env.EXPO_PUBLIC_KPI_URL ?? `${origin}/restapi`,
  /** Root of the channel over which the server reaches open apps. */
  pushUrl: process.env.EXPO_PUBLIC_PUSH_URL ?? origin.replace(/^http/, 'ws'),
  cloudServerUrl: process.env.EXPO_PUBLIC_DIRECTORY_URL || `${origin}${commands}`,
}

/** The same, as the app was built. */
export const builtInUrl = { ...url }

export const appConfig = {
  /** The app runs without sign-in: a public menu, the built-in session. */
  isUnsign: process.env.EXPO_PUBLIC_WITHOUT_SIGN_IN === '1',
  menuPageKey: 'erp_menu_mobile_page',
  /** Code of the page among the children of its menu; the first one when empty. */
  pageKey: '',
}

export const builtInColors = {
  DEFAULT_COLOR: '#377CD6',
  DEFAULT_GRADIENT_COLORS: ['#00B8E2', '#397BD6'] as readonly string[],
}

export const Colors = {
  RED: '#ED1C24',
  GREY: '#999999',
  BACKGROUND_COLOR: '#F0F0F0',
  TEXT_COLOR: '#585858',
  DEFAULT_COLOR: builtInColors.DEFAULT_COLOR,
  /** A remote picture's address; null stands for the built-in logo. */
  Logo: null as string | null,
  mobileSuccessMessageColor: '',
  mobileWarningMessageColor: '',
  DEFAULT_GRADIENT_COLORS: builtInColors.DEFAULT_GRADIENT_COLORS,
}

export const Fonts = {
  nunito: 'Nunito-Regular',
  nunitoMedium: 'Nunito-Medium',
  nunitoBold: 'Nunito-Bold',
  nunitoBlack: 'Nunito-Black',
  nunitoExtraBold: 'Nunito-ExtraBold',
  roboto: 'Roboto',
  robotoMedium: 'Roboto-Medium',
  robotoBold: 'Roboto-Bold',
  robotoBlack: 'Roboto-Black',
  montserrat: 'Montserrat-Regular',
  montserratBlack: 'Montserrat-Black',
  montserratBold: 'Montserrat-Bold',
  montserratMedium: 'Montserrat-Medium',
  montserratExtraBold: 'Montserrat-ExtraBold',
} as const

const scaled = (sizes: number[], scale: (size: number) => number) =>
  Object.fromEntries(sizes.map((size) => [size, scale(size)])) as Record<number, number>
const range = (from: number, to: number, step: number) =>
  Array.from({ length: (to - from) / step + 1 }, (_, index) => from + index * step)

export const FontSize = scaled(range(8, 24, 1), fontPixel)
export const Sizes = scaled([...range(10, 100, 5), 78, 150, 200, 250], heightPixel)

export const isZip = { value: '1' }
export const selectedLanguage = 'mn'

const weights: Record<string, [number: TextStyle['fontWeight'], suffix: string]> = {
  regular: ['400', 'Regular'],
  medium: ['500', 'Medium'],
  semiBold: ['600', 'SemiBold'],
  bold: ['700', 'Bold'],
  extraBold: ['800', 'ExtraBold'],
}

export const customFontFamily = (weight: string, family = 'Nunito'): TextStyle => {
  const [fontWeight, suffix] = weights[weight] ?? weights.regular
  return Platform.OS === 'ios' ? { fontFamily: family, fontWeight } : { fontFamily: `${family}-${suffix}` }
}
