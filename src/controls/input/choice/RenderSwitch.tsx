import { memo, type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { getLocalStorage } from '@/core/storage'
import type { FieldMeta } from '@/core/types'
import { Icon, palette, space, Txt, touch } from '@/core/ui'
import { isEmpty, isOn } from '@/core/values'
import { forgetFingerPrint } from '@/session'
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

type Layout = (parts: { item: FieldMeta; state: FieldState; on: boolean; track: ReactNode }) => ReactNode

const plain: Layout = ({ item, state, track }) => (
  <>
    <FieldLabel field={item} state={state} style={[styles.label, item.labelStyle ?? item.textStyle]} />
    {track}
  </>
)

const variants = variantsOf<Layout>('RenderSwitch', {
  simple: ({ track }) => track,
  iconLabelSwitch: ({ item, state, track }) => (
    <>
      <View style={[styles.disc, item.iconContainer]}>
        <Icon name={item.iconname} size={15} style={item.iconStyle} />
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

/** The switch of fingerprint sign-in: it only takes back what was agreed on; agreeing happens at the sign-in. */
const useFingerPrint = () => {
  const [on, setOn] = useState(() => !isEmpty(getLocalStorage('loginFingerPrint')))
  return {
    on,
    toggle: () => {
      forgetFingerPrint().catch(() => {})
      setOn(false)
    },
  }
}

export const RenderSwitch = memo(({ item, expressionControl }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const isSet = useWatched((place) => isOn(readField(place, item)))
  const fingerPrint = useFingerPrint()
  const own = item.type === 'fingerPrint'
  const on = own ? fingerPrint.on : isSet
  const layout = variants.of(item.rendertype) ?? plain
  const colors = { on: item.trackColorTrue || Colors.DEFAULT_COLOR, off: item.trackColorFalse, thumb: item.thumbColor }
  return (
    <Choice
      role={item.rendertype === 'placeHolderTextSwitch' ? 'checkbox' : 'switch'}
      on={on}
      label={fieldLabel(item)}
      testID={fieldTestID(place, item)}
      locked={!state.editable}
      style={[styles.row, item.containerStyle]}
      onPress={() => (own ? fingerPrint.toggle() : void commitField(place, item, on ? '0' : '1'))}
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
})

const styles = StyleSheet.create({
  row: { minHeight: touch, flexDirection: 'row', alignItems: 'center', gap: space.m },
  column: { flex: 1, gap: space.s },
  ticked: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  label: { flex: 1 },
  disc: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.fill,
  },
})
