import { ScrollView, StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import type { Dict } from '@/core/types'
import { Press, palette, radius, shadow, space, useRoom } from '@/core/ui'
import { asList } from '@/core/values'
import { isPressable, SelectDataViewItemBtn } from '../buttons'
import type { DataViewConfig } from '../types'
import { ActionFace } from './RowActions'
import { rowMethods } from './rowActionList'

/** What can be done with several ticked rows at once. */
export const actionsForTicked = (config: DataViewConfig): Dict[] =>
  rowMethods(config) ?? asList<Dict>(config.ProcessDtlBtns).filter(isPressable)

/** The Tab key comes to it before the rows. */
export const ListActionStrip = ({ config, actions }: { config: DataViewConfig; actions: Dict[] }) => {
  const { width } = useRoom()
  return (
    <View pointerEvents="box-none" style={styles.strip}>
      <ScrollView
        horizontal
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        style={[styles.actions, { maxWidth: width * 0.8 }]}
      >
        {actions.map((action, index) => (
          <Press key={index} style={styles.action} onPress={() => SelectDataViewItemBtn(action, undefined, config)}>
            <ActionFace
              label={translate(action.processname || action.labelname || action.name)}
              icon={action.iconname || undefined}
              color={Colors.DEFAULT_COLOR}
              look={styles.disc}
              lines={2}
            />
          </Press>
        ))}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  strip: { position: 'absolute', zIndex: 1, left: 0, right: 0, bottom: space.xl, alignItems: 'center' },
  actions: { flexGrow: 0, borderRadius: radius.l, backgroundColor: palette.card, ...shadow.raised },
  // As wide as its name: a word is not broken.
  action: { minWidth: 84, maxWidth: 200, alignItems: 'center', gap: space.xs, padding: space.s },
  disc: { width: 56, height: 56, borderRadius: radius.round },
})
