import { useEffect, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { useLanguage } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { ErrorState, Icon, palette, radius, readable, Spinner, space, Txt, touch } from '@/core/ui'
import { asList, isEmpty, isOn } from '@/core/values'
import {
  type ControlProps,
  FieldLabel,
  fieldLabel,
  fieldTestID,
  readField,
  toEdges,
  useFieldState,
  usePlace,
  useWatched,
  writeValues,
} from '../../field'
import { Choice } from '../choice/Choice'
import { choiceName, choiceValue, choiceValues, chooseRow, chosenRows, chosenValues } from './choice'
import { useListState, useLookup } from './useLookup'
import { useLookupRows } from './useLookupRows'

interface ChildrenProps {
  item: FieldMeta
  first: FieldMeta
  onChoose: () => void
}

/** The second rows always come from the child's own list, which may ask for the indicator of the first. */
const Children = ({ item, first, onChoose }: ChildrenProps) => {
  const place = usePlace()
  const list = useLookup(
    { ...item, filterindicatorid: undefined, lookupindicatorid: undefined },
    isEmpty(item.filterindicatorid) ? undefined : { indicatorId: first.filterindicatorid },
  )
  const { rows, loading, failure } = useListState(list)
  useEffect(() => list.open(), [list])
  if (failure) return <ErrorState text={failure} onRetry={list.retry} />
  return (
    <View style={styles.children}>
      {loading ? <Spinner size="small" /> : null}
      {rows.map((row) => (
        <Choice
          key={String(choiceValue(row, item))}
          role="option"
          style={styles.child}
          onPress={() => {
            void chooseRow(place, item, row)
            onChoose()
          }}
        >
          <Txt kind="label">{choiceName(row, item)}</Txt>
        </Choice>
      ))}
    </View>
  )
}

/** Tabs of a first lookup; each opens the rows of a second one that depends on it. */
export const DoubleCombo = ({ item }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const { rows } = useLookupRows(item)
  const [opened, setOpened] = useState<string>()
  const chosen = useWatched((place) => chosenRows(place, item)[0]?.id)
  const { attrLink, widget } = place.config()
  const child = isEmpty(item.lookupchildposition)
    ? undefined
    : asList<FieldMeta>(attrLink).find((field) => String(field.themepositionno) === String(item.lookupchildposition))

  const press = (row: Dict, id: string, on: boolean) => {
    if (child?.lookuptype !== 'combo') return void chooseRow(place, item, on ? null : row)
    const values = choiceValues(place, item, row)
    const isOther = id !== String(chosen)
    // What was chosen within another one goes with that. Else the second choice reports for both.
    if (isOther && !isEmpty(readField(place, child))) {
      void place.commit(child, { ...values, ...chosenValues(place, child, []) })
    } else {
      writeValues(place.record(), values)
      // It is work of the user's all the same, which the phone keeps when it ends the app.
      if (isOther) place.noteTyped?.(item)
    }
    setOpened(opened === id ? undefined : id)
  }
  /** The template's own. */
  const looks = widget?.lookupStyle ?? {}
  const { outside, inside } = toEdges(place, item)
  if (!rows.length) return null
  return (
    <View style={styles.field} testID={fieldTestID(place, item)}>
      {isOn(looks.labelnameshow) ? <FieldLabel field={item} state={state} /> : null}
      <ScrollView
        horizontal
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        role="tablist"
        aria-label={fieldLabel(item)}
        style={outside}
        contentContainerStyle={inside}
      >
        {rows.map((row) => {
          const id = String(choiceValue(row, item))
          const on = id === (opened ?? String(chosen))
          const text = on ? looks.activeTextStyle : looks.inActiveTextStyle
          const color = text?.color ?? (on ? readable(Colors.DEFAULT_COLOR) : palette.soft)
          return (
            <Choice
              key={id}
              role="tab"
              on={on}
              aria-expanded={id === opened}
              locked={!state.editable}
              style={[
                styles.tab,
                { borderBottomColor: on ? color : 'transparent' },
                on ? looks.activeStyle : looks.inActiveStyle,
                !state.editable && styles.locked,
              ]}
              onPress={() => press(row, id, on)}
            >
              <Txt style={[text, { color }]}>{choiceName(row, item)}</Txt>
              <Icon name="chevron-down" size={10} color={color} />
            </Choice>
          )
        })}
      </ScrollView>
      {child && opened !== undefined ? (
        <Children key={opened} item={child} first={item} onChoose={() => setOpened(undefined)} />
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.s },
  tab: {
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: space.m,
    borderBottomWidth: 2,
  },
  locked: { opacity: 0.75 },
  children: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  child: {
    minHeight: touch,
    justifyContent: 'center',
    paddingHorizontal: space.m,
    borderRadius: radius.round,
    backgroundColor: palette.ground,
  },
})
