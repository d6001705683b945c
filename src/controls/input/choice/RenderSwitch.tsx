import { memo, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Icon, OnItsOwn, palette, space, Txt, touch } from '@/core/ui'
import { isYes } from '@/core/values'
import {
  type ControlProps,
  commitField,
  FieldLabel,
  type FieldState,
  fieldLabel,
  fieldTestID,
  readField,
  useFieldState,
  usePlace,
  useWatched,
  variantsOf,
} from '../../field'
import { Choice } from './Choice'
import { SwitchTrack, TickBox } from './TickBox'
import { useToggle } from './useToggle'

type Layout = (parts: { item: FieldMeta; state: FieldState; on: boolean; track: ReactNode }) => ReactNode

const plain: Layout = ({ item, state, track }) => (
  <>
    <FieldLabel field={item} state={state} style={[styles.label, styles.word, item.labelStyle ?? item.textStyle]} />
    {track}
  </>
)

const variants = variantsOf<Layout>('RenderSwitch', {
  simple: ({ track }) => track,
  iconLabelSwitch: ({ item, state, track }) => (
    <>
      <View style={[styles.disc, item.iconContainer]}>
        <OnItsOwn>
          <Icon name={item.iconname} size={15} style={item.iconStyle} />
        </OnItsOwn>
      </View>
      <FieldLabel field={item} state={{ locked: state.locked }} style={[styles.label, item.labelStyle]} />
      {track}
    </>
  ),
  placeHolderTextSwitch: ({ item, state, on }) => (
    <View style={styles.column}>
      <FieldLabel field={item} style={item.labelStyle} />
      <View style={styles.ticked}>
        <TickBox on={on} locked={!state.editable} />
        <Txt allowFontScaling={false} style={[styles.label, item.placeHolderStyle]}>
          {translate(item.placeholdername)}
        </Txt>
      </View>
    </View>
  ),
})

interface Props extends ControlProps {
  on: boolean
  onPress: () => void
}

/** Draws the switch of a field, whatever it turns on and off. */
export const Switch = ({ item, expressionControl, on, onPress }: Props) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const layout = variants.of(item.rendertype) ?? plain
  const id = fieldTestID(place, item)
  const turn = useToggle(id, on, onPress)
  const colors = { on: item.trackColorTrue || Colors.DEFAULT_COLOR, off: item.trackColorFalse, thumb: item.thumbColor }
  return (
    <Choice
      role={item.rendertype === 'placeHolderTextSwitch' ? 'checkbox' : 'switch'}
      on={on}
      label={fieldLabel(item)}
      testID={id}
      locked={!state.editable}
      style={[styles.row, item.containerStyle]}
      onPress={turn}
    >
      {layout({
        item,
        state,
        on,
        track: (
          <SwitchTrack
            on={on}
            colors={colors}
            locked={!state.editable}
            style={{ ...item.style, ...(expressionControl ?? state.look) }}
          />
        ),
      })}
    </Choice>
  )
}

export const RenderSwitch = memo((props: ControlProps) => {
  const place = usePlace()
  const on = useWatched(() => isYes(readField(place, props.item)))
  return <Switch {...props} on={on} onPress={() => void commitField(place, props.item, on ? '0' : '1')} />
})

const styles = StyleSheet.create({
  row: { minHeight: touch, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.m },
  column: { flex: 1, gap: space.s },
  ticked: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  label: { flex: 1 },
  // In the narrow column of a list the switch stands below its label: beside it there is room for a letter or two.
  word: { minWidth: 56 },
  disc: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.fill,
  },
})
