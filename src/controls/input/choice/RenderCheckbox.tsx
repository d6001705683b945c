import { type ComponentType, memo } from 'react'
import { StyleSheet } from 'react-native'
import { useLanguage } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { palette, space, touch } from '@/core/ui'
import { isEmpty, isNo, isOn } from '@/core/values'
import {
  type ControlProps,
  commitField,
  FieldLabel,
  type FieldPlace,
  fieldLabel,
  fieldTestID,
  ownField,
  readField,
  useFieldState,
  usePlace,
  useWatched,
  variantsOf,
} from '../../field'
import { ChoiceList } from '../lookup/ChoiceList'
import { Choice } from './Choice'
import { TickBox } from './TickBox'
import { useToggle } from './useToggle'

/** What a ticked box stores: a member of the field where it names one, else 1. */
const tickedValue = (item: Dict) => (isEmpty(item.valuefield) ? 1 : (item[String(item.valuefield).toLowerCase()] ?? 1))

const isTicked = (place: FieldPlace, item: FieldMeta) => {
  const value = readField(place, item)
  return !isEmpty(value) && (!isNo(value) || value === tickedValue(item))
}

const OneBox = ({ item, expressionControl }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const on = useWatched((place) => isTicked(place, item))
  const id = fieldTestID(place, item)
  const turn = useToggle(id, on, () => void commitField(place, item, on ? '' : tickedValue(item)))
  // The plain boxes show their label, the others only where they are told to.
  const labelled = ['square', 'loginCheckBox'].includes(String(item.rendertype))
    ? isOn(item.labelshow)
    : String(item.labelshow) !== '0'
  return (
    <Choice
      role="checkbox"
      on={on}
      label={fieldLabel(item) || fieldLabel(ownField(item, place))}
      testID={id}
      locked={!state.editable}
      style={[styles.row, item.containerStyle]}
      onPress={turn}
    >
      <TickBox on={on} locked={!state.editable} style={[item.iconContainerStyle, expressionControl ?? state.look]} />
      {labelled ? <FieldLabel field={item} state={state} style={[styles.label, item.textStyle]} /> : null}
    </Choice>
  )
}

const variants = variantsOf<ComponentType<ControlProps>>('RenderCheckbox', {
  square: OneBox,
  round: OneBox,
  groupCheckbox: (props) => <ChoiceList role="checkbox" {...props} />,
})

export const RenderCheckbox = memo((props: ControlProps) => {
  const Variant = variants.of(props.item.rendertype) ?? OneBox
  return <Variant {...props} />
})

const styles = StyleSheet.create({
  row: { minHeight: touch, flexDirection: 'row', alignItems: 'center', gap: space.m },
  label: { flexShrink: 1, color: palette.ink },
})
