import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { pictureSource } from '@/core/files'
import { translate, useLanguage } from '@/core/language'
import type { Dict } from '@/core/types'
import { Icon, Press, palette, readable, space, Txt, touch, useFailed } from '@/core/ui'
import { isEmpty, isObject, listAvatarName } from '@/core/values'
import { Pic } from '@/platform/Pic'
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
} from '../../field'
import { choiceName, chosenRows, dropRow } from './choice'
import { ListSheet } from './ListSheet'
import { useLookup } from './useLookup'

const Portrait = ({ row, name }: { row: Dict; name: string }) => {
  const [failed, noteFailed] = useFailed()
  const source = isEmpty(row.picture) || failed.includes(row.picture) ? undefined : pictureSource(row.picture)
  if (source) {
    return <Pic source={source} style={styles.circle} onError={() => noteFailed(row.picture)} />
  }
  const letter = [...String(row.firstnameorder || name || 'A')][0].toUpperCase()
  return (
    <View style={[styles.circle, { backgroundColor: readable(listAvatarName(row.firstnameorder)) }]}>
      <Txt kind="heading" style={styles.letter}>
        {letter}
      </Txt>
    </View>
  )
}

/** Nobody looks further along the line; the list of all of them has the others. */
const mostShown = 200

/** The chosen rows as portraits in a line, which starts with the way to add one. */
export const MultiSelectCircle = ({ item }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  useWatched((place) => readField(place, item))
  const chosen = chosenRows(place, item)
  const list = useLookup(item)
  const [open, setOpen] = useState(false)
  const { outside, inside } = toEdges(place, item)
  return (
    <View style={[styles.field, item.mainStyle]} testID={fieldTestID(place, item)} aria-label={fieldLabel(item)}>
      <FieldLabel field={item} state={state} style={item.labelStyle} />
      <ScrollView
        horizontal
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        style={outside}
        contentContainerStyle={[styles.strip, inside]}
      >
        {state.editable ? (
          <Press
            label={`${fieldLabel(item)}: ${translate('choose')}`}
            style={[styles.circle, styles.add]}
            onPress={() => {
              list.open()
              setOpen(true)
            }}
          >
            <Icon name="plus" size={16} />
          </Press>
        ) : null}
        {state.editable || chosen.length ? null : <Txt style={styles.none}>{translate('noData')}</Txt>}
        {chosen.slice(0, mostShown).map((choice) => {
          const row = isObject(choice.rowdata) ? choice.rowdata : (choice as Dict)
          const name = String(choice.name ?? choiceName(row, item) ?? choice.id ?? '')
          return (
            <View key={choice.id} style={styles.person}>
              <Portrait row={row} name={name} />
              {state.editable ? (
                <Press
                  label={`${translate('clear')}: ${name}`}
                  hitSlop={12}
                  style={styles.remove}
                  onPress={() => void dropRow(place, item, choice.id)}
                >
                  <Icon name="minus" size={10} color="#fff" />
                </Press>
              ) : null}
              <Txt kind="small" numberOfLines={2} style={styles.name}>
                {name}
              </Txt>
              {isEmpty(row.positionname) ? null : (
                <Txt kind="small" numberOfLines={1} style={styles.position}>
                  {String(row.positionname).toLowerCase()}
                </Txt>
              )}
            </View>
          )
        })}
        {chosen.length > mostShown ? <Txt style={styles.none}>{`+${chosen.length - mostShown}`}</Txt> : null}
      </ScrollView>
      {open ? <ListSheet item={item} list={list} onClose={() => setOpen(false)} /> : null}
    </View>
  )
}

const size = 56
const styles = StyleSheet.create({
  field: { alignSelf: 'stretch', gap: space.s },
  strip: { gap: space.m, paddingTop: space.xs },
  circle: { width: size, height: size, borderRadius: size / 2, alignItems: 'center', justifyContent: 'center' },
  add: { minHeight: touch, borderWidth: 1.5, borderStyle: 'dashed', borderColor: '#A9B3BE' },
  letter: { color: '#fff' },
  person: { width: 76, alignItems: 'center', gap: space.xs },
  remove: {
    position: 'absolute',
    top: -2,
    right: 6,
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.danger,
  },
  name: { textAlign: 'center', color: palette.ink },
  position: { textAlign: 'center' },
  none: { color: palette.faint },
})
