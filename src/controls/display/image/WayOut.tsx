import { DrawerActions } from '@react-navigation/native'
import { StyleSheet, type ViewStyle } from 'react-native'
import { navigator } from '@/core/hosts'
import { translate } from '@/core/language'
import { navigationRef } from '@/core/navigationRef'
import { AppStore } from '@/core/store'
import { Icon, Press, touch } from '@/core/ui'

/** On a page without a title bar: the way back, or else to the side menu. It shows on whatever lies below it. */
export const WayOut = ({ goesBack, style }: { goesBack?: boolean; style?: ViewStyle }) => {
  const back = (goesBack || !!navigator.screenBelow(2)) && !AppStore.getState().menuReducer.menuChanged
  return (
    <Press
      label={translate(back ? 'back' : 'menu')}
      style={[styles.disc, style]}
      onPress={() => (back ? navigator.back({ byUser: true }) : navigationRef.dispatch(DrawerActions.toggleDrawer()))}
    >
      <Icon name={back ? 'arrow-left' : 'bars'} size={16} color="#fff" />
    </Press>
  )
}

const styles = StyleSheet.create({
  disc: {
    width: touch,
    height: touch,
    borderRadius: touch / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.45)',
  },
})
