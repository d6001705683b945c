import { useRef } from 'react'
import { StyleSheet, type TextInputInstance, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import {
  gutter,
  hasKeyboard,
  Icon,
  Press,
  palette,
  radius,
  Spinner,
  solid,
  space,
  TextField,
  Txt,
  textOn,
  touch,
} from '@/core/ui'
import { Choice } from '../choice/Choice'
import type { LookupList } from './lookupList'
import type { SearchMode } from './rows'
import { useListState } from './useLookup'

const modes: SearchMode[] = ['code', 'name', 'id']

interface Props {
  list: LookupList
  /** The id of the row on which the arrow keys stand. */
  marked?: string
  onSearch: () => void
}

/** The search box of a lookup list, and what it searches: names, codes or ids. */
export const ListSearch = ({ list, marked, onSearch }: Props) => {
  const { rows, loading, text, mode } = useListState(list)
  const accent = Colors.DEFAULT_COLOR
  const box = useRef<TextInputInstance>(null)
  const search = (typed: string, by = mode) => {
    onSearch()
    list.search(typed, by)
  }
  return (
    <View style={styles.search}>
      <TextField
        ref={box}
        value={text}
        onChangeText={(typed) => search(typed)}
        placeholder={translate('search')}
        accessibilityLabel={translate('search')}
        inputMode="search"
        aria-activedescendant={marked}
        returnKeyType="search"
        submitBehavior="submit"
        autoFocus={hasKeyboard()}
        allowFontScaling={false}
        left={<Icon name="search" size={15} style={styles.icon} />}
        right={
          loading && rows.length ? (
            <Spinner size="small" style={styles.button} />
          ) : text ? (
            <Press
              label={translate('clear')}
              style={styles.button}
              onPress={() => {
                search('')
                // The button goes, and would take the focus along.
                if (hasKeyboard()) box.current?.focus()
              }}
            >
              <Icon name="times-circle" size={17} />
            </Press>
          ) : null
        }
      />
      <View style={styles.modes} role="radiogroup" aria-label={translate('search')}>
        {modes.map((each) => {
          const on = each === mode
          return (
            <Choice
              key={each}
              role="radio"
              on={on}
              hitSlop={6}
              style={[styles.mode, on && { backgroundColor: solid(accent), borderColor: solid(accent) }]}
              onPress={() => search(text, each)}
            >
              <Txt kind="label" style={{ color: on ? textOn(accent) : palette.soft }}>
                {translate(each)}
              </Txt>
            </Choice>
          )
        })}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: gutter, paddingBottom: space.m, gap: space.s },
  icon: { marginLeft: space.m },
  button: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
  modes: { flexDirection: 'row', gap: space.s },
  mode: {
    minHeight: touch,
    minWidth: touch,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderColor: palette.edge,
    borderRadius: radius.round,
  },
})
