import { LinearGradient, type LinearGradientProps } from 'expo-linear-gradient'
import { Colors } from '../config'

/** The company's colours, from left to right where nothing else is said. */
export const Gradient = ({ colors, ...rest }: Partial<LinearGradientProps>) => (
  <LinearGradient
    colors={colors ?? (Colors.DEFAULT_GRADIENT_COLORS as [string, string])}
    start={{ x: 0, y: 0.5 }}
    end={{ x: 1, y: 0.5 }}
    {...rest}
  />
)
