import { Fonts } from '../config'

const nunito = {
  regular: require('@expo-google-fonts/nunito/400Regular/Nunito_400Regular.ttf'),
  medium: require('@expo-google-fonts/nunito/500Medium/Nunito_500Medium.ttf'),
  bold: require('@expo-google-fonts/nunito/700Bold/Nunito_700Bold.ttf'),
  extraBold: require('@expo-google-fonts/nunito/800ExtraBold/Nunito_800ExtraBold.ttf'),
}

/** What the first screen needs. */
export const firstFonts: Record<string, number> = {
  [Fonts.nunito]: nunito.regular,
  [Fonts.nunitoMedium]: nunito.medium,
  [Fonts.nunitoBold]: nunito.bold,
  [Fonts.nunitoExtraBold]: nunito.extraBold,
  icons: require('@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/FontAwesome5_Solid.ttf'),
}

/** What templates and scripts may name. */
export const laterFonts: Record<string, number> = {
  [Fonts.nunitoBlack]: require('@expo-google-fonts/nunito/900Black/Nunito_900Black.ttf'),
  'Nunito-SemiBold': require('@expo-google-fonts/nunito/600SemiBold/Nunito_600SemiBold.ttf'),
  [Fonts.roboto]: require('@expo-google-fonts/roboto/400Regular/Roboto_400Regular.ttf'),
  [Fonts.robotoMedium]: require('@expo-google-fonts/roboto/500Medium/Roboto_500Medium.ttf'),
  [Fonts.robotoBold]: require('@expo-google-fonts/roboto/700Bold/Roboto_700Bold.ttf'),
  [Fonts.robotoBlack]: require('@expo-google-fonts/roboto/900Black/Roboto_900Black.ttf'),
  [Fonts.montserrat]: require('@expo-google-fonts/montserrat/400Regular/Montserrat_400Regular.ttf'),
  [Fonts.montserratMedium]: require('@expo-google-fonts/montserrat/500Medium/Montserrat_500Medium.ttf'),
  [Fonts.montserratBold]: require('@expo-google-fonts/montserrat/700Bold/Montserrat_700Bold.ttf'),
  [Fonts.montserratExtraBold]: require('@expo-google-fonts/montserrat/800ExtraBold/Montserrat_800ExtraBold.ttf'),
  [Fonts.montserratBlack]: require('@expo-google-fonts/montserrat/900Black/Montserrat_900Black.ttf'),
  moreIcons: require('@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/FontAwesome.ttf'),
}
