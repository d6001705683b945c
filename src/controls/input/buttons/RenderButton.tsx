import { memo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { space } from '@/core/ui'
import { asList } from '@/core/values'
import { type ControlProps, endTyping, fieldTestID, useFieldState, usePlace } from '../../field'
import { buttonVariants, PlainButton } from './buttonKinds'
import { isOffered } from './pressHandlers'

/** These change the record themselves; all other buttons work on forms for viewing too. */
const editing = ['counterButton', 'bigCounterButton', 'imagepicker']

interface Props extends ControlProps {
  /** In place of what the place does with presses. */
  handlePress?: () => unknown
}

/** Buttons side by side, each a field of its own. */
const ButtonGroup = ({ item }: { item: FieldMeta }) => (
  <View style={[styles.group, item.containerStyle]}>
    {asList<FieldMeta>(item.buttons).map((button) => (
      <View key={button.paramrealpath} style={styles.member}>
        <RenderButton item={button} />
      </View>
    ))}
  </View>
)

/** Every button field. What a press means is decided by the place; until that is done, the button cannot be pressed. */
export const RenderButton = memo(({ item, expressionControl, handlePress }: Props) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const [busy, setBusy] = useState(false)
  const press = async (argument?: unknown) => {
    endTyping()
    const work = handlePress ? handlePress() : place.press(item, argument)
    if (!(work instanceof Promise)) return
    setBusy(true)
    await work.finally(() => setBusy(false))
  }
  if (!isOffered(item)) return null
  if (item.rendertype === 'buttongroup') return <ButtonGroup item={item} />
  const Kind = buttonVariants.of(item.rendertype) ?? PlainButton
  return (
    <Kind
      item={item}
      expressionControl={expressionControl ?? state.look}
      busy={busy}
      disabled={state.locked || (editing.includes(String(item.rendertype)) && !state.editable)}
      testID={fieldTestID(place, item)}
      onPress={press}
    />
  )
})

const styles = StyleSheet.create({
  group: { flexDirection: 'row', gap: space.m, alignSelf: 'stretch' },
  member: { flex: 1 },
})
