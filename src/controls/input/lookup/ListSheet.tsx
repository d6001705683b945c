import { useEffect, useId, useRef, useState } from 'react'
import { FlatList, StyleSheet, useWindowDimensions, View, type ViewProps } from 'react-native'
import { translate, useLanguage } from '@/core/language'
import type { Dict, FieldMeta } from '@/core/types'
import { Button, EmptyState, ErrorState, gutter, LoadingState, palette, Sheet, space, touch } from '@/core/ui'
import { isEmpty } from '@/core/values'
import { fieldLabel, fieldTestID, usePlace, useWatched } from '../../field'
import { ChoiceRow } from './ChoiceRow'
import { choiceName, choiceValue, chooseRow, chosenRows, isMulti, rowOfChoice } from './choice'
import { ListSearch } from './ListSearch'
import type { LookupList } from './lookupList'
import { pageSize } from './rows'
import { useListState } from './useLookup'

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1, PageDown: 8, PageUp: -8 }

interface Props {
  item: FieldMeta
  list: LookupList
  onClose: () => void
}

/** The rows of a lookup, to search and to choose from. The first one takes the choice back. */
export const ListSheet = ({ item, list, onClose }: Props) => {
  useLanguage()
  const place = usePlace()
  const { rows, loading, failure, text } = useListState(list)
  const chosen = useWatched((place) => JSON.stringify(chosenRows(place, item).map(({ id }) => String(id))))
  const chosenIds = new Set<string>(JSON.parse(chosen))
  const { height } = useWindowDimensions()
  const drawn = useRef<FlatList>(null)
  const several = isMulti(item)
  const choices: (Dict | null)[] = rows.filter(
    (row) => !isEmpty(choiceName(row, item)) && !isEmpty(choiceValue(row, item)),
  )
  // One of several choices can lie beyond the rows that came, or be offered no more. It stands before them, to be given back.
  const [held] = useState(() => new Map<string, Dict>())
  for (const choice of several ? chosenRows(place, item) : []) {
    const id = String(choice.id)
    if (!held.has(id)) held.set(id, rowOfChoice(choice, item))
  }
  if (!text) {
    const listed = new Set(choices.map((row) => String(choiceValue(row!, item))))
    choices.unshift(...[...held].flatMap(([id, row]) => (listed.has(id) ? [] : row)))
  }
  const found = choices.length
  if (!several) choices.unshift(null)

  // The arrow keys move a mark over the rows while the focus stays in the search box, as in any combo box.
  const [marked, setMarked] = useState<number | null>(null)
  const mark = marked ?? (text && found ? choices.length - found : -1)
  const listId = useId()
  const idOf = (index: number) => `${listId}${index}`

  // The list opens where the chosen row is; what is searched for stands at its beginning.
  const first = choices.findIndex((row) => row && chosenIds.has(String(choiceValue(row, item))))
  const chosenAt = useRef(first)
  chosenAt.current = first
  const goToChosen = () => {
    const index = chosenAt.current
    if (index > 2) drawn.current?.scrollToIndex({ index, viewOffset: 2 * touch, animated: false })
  }
  const isOpen = useRef(false)
  const open = () => {
    if (isOpen.current) return
    isOpen.current = true
    goToChosen()
    // Phones measure a list before its rows.
    setTimeout(goToChosen)
  }
  useEffect(() => {
    if (isOpen.current) drawn.current?.scrollToOffset({ offset: 0, animated: false })
  }, [text])

  // A filter shows its effect behind the list, and several rows are chosen one after the other.
  const stays = place.kind === 'criteria' || several
  const choose = (row: Dict | null) => {
    void chooseRow(place, item, row)
    if (!stays) onClose()
  }
  // Enter can be quicker than the server, as behind a scanned code. What is then found alone is meant.
  const entered = useRef<string>(undefined)
  useEffect(() => {
    const isMeant = !!text && entered.current === text
    // Of a long list, the server can know more rows of that name.
    if (isMeant && loading) return
    entered.current = undefined
    if (isMeant && found === 1) choose(choices.at(-1)!)
  }, [rows])
  const onKeyDown: ViewProps['onKeyDown'] = (event) => {
    const { key } = event.nativeEvent
    if (steps[key]) {
      // From the chosen row on, or from the first one, not from the line that empties the field.
      const start = first < 0 ? choices.length - found - 1 : first
      const next = Math.min(choices.length - 1, Math.max(0, (mark in choices ? mark : start) + steps[key]))
      setMarked(next)
      drawn.current?.scrollToIndex({ index: next, viewPosition: 0.5, animated: false })
    } else if (key === 'Enter' && (event.target as unknown as Element).tagName === 'INPUT') {
      if (mark in choices) choose(choices[mark])
      else if (loading) entered.current = text
    } else return
    event.preventDefault()
  }

  return (
    <Sheet
      title={fieldLabel(item) || translate('choose')}
      onClose={onClose}
      testID={`${fieldTestID(place, item)}-list`}
    >
      <View style={styles.content} onKeyDownCapture={onKeyDown}>
        <ListSearch list={list} marked={mark in choices ? idOf(mark) : undefined} onSearch={() => setMarked(null)} />
        {/* The first row that is found is read out; that there is none is, too. */}
        <View
          aria-live={text && !found ? 'polite' : undefined}
          style={[styles.rows, { height: Math.max(220, height * 0.5) }]}
        >
          {failure ? (
            <ErrorState text={failure} onRetry={list.retry} />
          ) : loading && !rows.length ? (
            <LoadingState />
          ) : (
            <FlatList
              ref={drawn}
              // A browser would stop here on the way through the window.
              tabIndex={-1}
              role={'listbox' as 'list'}
              aria-label={fieldLabel(item)}
              aria-multiselectable={several || undefined}
              data={choices}
              extraData={[chosen, mark]}
              keyExtractor={(row, index) => (row ? `${index}-${choiceValue(row, item)}` : 'none')}
              keyboardShouldPersistTaps="handled"
              // It can only go to rows that it has drawn: to any of those that come at once.
              initialNumToRender={Math.min(pageSize, Math.max(0, first)) + 12}
              onContentSizeChange={open}
              onScrollToIndexFailed={({ index, averageItemLength }) =>
                drawn.current?.scrollToOffset({ offset: index * averageItemLength, animated: false })
              }
              ListFooterComponent={found ? undefined : EmptyState}
              renderItem={({ item: row, index }) => (
                <ChoiceRow
                  id={idOf(index)}
                  row={row}
                  field={item}
                  several={several}
                  marked={index === mark}
                  on={row ? chosenIds.has(String(choiceValue(row, item))) : !chosenIds.size}
                  onPress={() => choose(row)}
                />
              )}
            />
          )}
        </View>
      </View>
      {stays ? (
        <View style={styles.foot}>
          <Button title={translate('done')} onPress={onClose} />
        </View>
      ) : null}
    </Sheet>
  )
}

const styles = StyleSheet.create({
  content: { flexShrink: 1 },
  // On a low screen they make room for what stands around them.
  rows: { minHeight: 120, flexShrink: 1 },
  foot: {
    paddingHorizontal: gutter,
    paddingVertical: space.s,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: palette.line,
  },
})
