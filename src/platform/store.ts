import { applicationId } from 'expo-application'
import { Platform } from 'react-native'
import { openLink } from './links'

/** Opens the app's page in the store. False when there is no store to open. */
export const openStore = (appStoreUrl: string): Promise<boolean> =>
  openLink(Platform.OS === 'ios' ? appStoreUrl : `market://details?id=${applicationId}`)
