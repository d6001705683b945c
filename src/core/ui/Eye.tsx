import { StyleSheet } from 'react-native'
import { translate } from '../language'
import { Icon } from './Icon'
import { touch } from './look'
import { Press } from './Press'

/** The button in a password box that shows what was typed, and hides it again. */
export const Eye = ({ open, onPress }: { open: boolean; onPress: () => void }) => (
  <Press label={translate(open ? 'hidePassword' : 'showPassword')} style={styles.eye} onPress={onPress}>
    <Icon name={open ? 'eye-slash' : 'eye'} size={18} />
  </Press>
)

const styles = StyleSheet.create({
  eye: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
})
