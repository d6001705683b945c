import { View } from 'react-native'
import { Icon } from '@/core/ui/Icon'
import { Txt } from '@/core/ui/Txt'

export const AppRoot = () => (
  <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center' }}>
    <Icon name="fa-home" />
    <Txt kind="title">Тавтай морил</Txt>
  </View>
)
