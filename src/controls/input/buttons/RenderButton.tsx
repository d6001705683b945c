import { memo, useMemo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { space } from '@/core/ui'
import { asList, isOn } from '@/core/values'
import { isOffered, pressButton } from '../../abilities/press'
import { type ControlProps, endTyping, fieldTestID, PlaceContext, useFieldState, usePlace } from '../../field'
import { buttonVariants, PlainButton } from './buttonKinds'

/** These change the record themselves; all other buttons work on forms for viewing too, and so does the basket. */
const editing = ['counterButton', 'bigCounterButton', 'imagepicker']
const isEditing = ({ rendertype, usebasket }: FieldMeta) => editing.includes(String(rendertype)) && !isOn(usebasket)

interface Props extends ControlProps {
  /** In place of what the place does with presses. */
  handlePress?: () => unknown
}

/** Buttons side by side, each a field of its own: in a list they do not stand for their row. */
const ButtonGroup = ({ item }: { item: FieldMeta }) => {
  const around = usePlace()
  const place = useMemo(() => Object.create(around, { openRow: { value: undefined } }), [around])
  return (
    <PlaceContext.Provider value={place}>
      <View style={[styles.group, item.containerStyle]}>
        {asList<FieldMeta>(item.buttons).map((button) => (
          <View key={button.paramrealpath} style={styles.member}>
            <RenderButton item={button} />
          </View>
        ))}
      </View>
    </PlaceContext.Provider>
  )
}

/** Every button field. What a press means is decided by the place; until that is done, the button cannot be pressed. */
export const RenderButton = memo(({ item, expressionControl, handlePress }: Props) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const [busy, setBusy] = useState(false)
  const press = async (argument?: unknown) => {
    endTyping()
    const own = () => (place.press ? place.press(item, argument) : pressButton(place, item, argument))
    const work = handlePress ? handlePress() : own()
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
      disabled={state.locked || (isEditing(item) && !state.editable)}
      testID={fieldTestID(place, item)}
      onPress={press}
    />
  )
})

const styles = StyleSheet.create({
  group: { flexDirection: 'row', gap: space.m, alignSelf: 'stretch' },
  member: { flex: 1 },
})
