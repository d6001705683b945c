import { Platform } from 'react-native'

/** Where the sample server answers when no address is set: an Android emulator reaches the computer as 10.0.2.2. */
export const defaultOrigin = () => (Platform.OS === 'android' ? 'http://10.0.2.2:8080' : 'http://localhost:8080')

/** Only pages of a browser can lack what this asks for. */
export const isPrivatePage = () => true
