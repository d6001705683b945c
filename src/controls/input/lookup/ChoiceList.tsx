import { memo } from 'react'
import { StyleSheet } from 'react-native'
import { translate, useLanguage } from '@/core/language'
import type { Dict } from '@/core/types'
import { Box, ErrorState, palette, Spinner, space, Txt, touch } from '@/core/ui'
import { isEmpty } from '@/core/values'
import {
  type ControlProps,
  FieldLabel,
  fieldLabel,
  fieldTestID,
  useComplaint,
  useFieldState,
  usePlace,
  useWatched,
} from '../../field'
import { Choice } from '../choice/Choice'
import { TickBox } from '../choice/TickBox'
import { choiceName, choiceValue, chooseRow, chosenRows, isMulti } from './choice'
import { useLookupRows } from './useLookupRows'

/** All rows of a lookup one below the other: radio buttons where one is chosen, boxes where several can be. */
export const ChoiceList = ({ item, role }: ControlProps & { role: 'radio' | 'checkbox' }) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const chosen = useWatched((place) =>
    chosenRows(place, item)
      .map(({ id }) => id)
      .join(','),
  ).split(',')
  // What nobody can change needs no other rows, as long as the record names the chosen ones.
  const kept = state.editable ? [] : chosenRows(place, item)
  const wanted = state.editable || kept.some(({ name }) => isEmpty(name))
  const { rows, state: list, list: source } = useLookupRows(item, wanted)
  const offered = rows.map((row) => ({ row, id: choiceValue(row, item), name: choiceName(row, item) }))
  const choices: { row?: Dict; id?: unknown; name?: unknown }[] = offered.length || wanted ? offered : kept
  const shown = choices.filter(({ id, name }) => !isEmpty(id) && !isEmpty(name))
  const press = (row: Dict, on: boolean) => {
    if (on && role === 'radio') return
    void chooseRow(place, item, on && !isMulti(item) ? null : row)
  }
  return (
    <Box
      testID={fieldTestID(place, item)}
      role={role === 'radio' && shown.length ? 'radiogroup' : 'group'}
      aria-label={fieldLabel(item)}
      {...useComplaint()}
      style={[styles.field, item.mainStyle]}
    >
      <FieldLabel field={item} state={state} style={item.labelStyle} />
      {list.failure && !shown.length ? <ErrorState text={list.failure} onRetry={source.retry} /> : null}
      {shown.map(({ row, id, name }) => {
        const on = chosen.includes(String(id))
        return (
          <Choice
            key={String(id)}
            role={role}
            on={on}
            label={String(name)}
            locked={!state.editable}
            style={[styles.row, item.containerStyle]}
            onPress={() => row && press(row, on)}
          >
            <TickBox on={on} locked={!state.editable} round={role === 'radio'} />
            <Txt allowFontScaling={false} style={[styles.name, state.locked && styles.locked, item.style]}>
              {String(name)}
            </Txt>
          </Choice>
        )
      })}
      {list.loading && !shown.length ? <Spinner /> : null}
      {wanted || shown.length ? null : <Txt style={styles.locked}>{translate('noData')}</Txt>}
    </Box>
  )
}

/** One of several choices, all of them in view. */
export const RenderRadio = memo((props: ControlProps) => <ChoiceList role="radio" {...props} />)

const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.xs },
  row: { minHeight: touch, flexDirection: 'row', alignItems: 'center', gap: space.m },
  name: { flex: 1, color: palette.ink },
  locked: { color: palette.faint },
})
