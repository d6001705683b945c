import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors, Fonts } from '@/core/config'
import { translate } from '@/core/language'
import { useSlice } from '@/core/store'
import type { Dict } from '@/core/types'
import { Icon, Press, palette, radius, Spinner, space, Txt } from '@/core/ui'
import { asList } from '@/core/values'
import { switchBranch } from '@/session'
import { closeDrawer } from './drawer'
import { leaveAll } from './leaving'

const nameOf = ({ name, code }: Dict) => [name, code && `/${code}/`].filter(Boolean).join(' ')

/** Which of several keys the user works with, and the change to another. */
export const BranchPicker = () => {
  const { firstMenus } = useSlice('mainReducer')
  const [open, setOpen] = useState(false)
  const [busy, setBusy] = useState(false)
  const keys = asList<Dict>(firstMenus?.userkeys)
  if (keys.length < 2) return null
  const choose = async (key: Dict) => {
    setOpen(false)
    setBusy(true)
    const switched = await switchBranch(key.id)
    setBusy(false)
    if (switched) closeDrawer()
  }
  return (
    <View style={styles.picker}>
      <Txt kind="small" style={styles.title}>
        {translate('yourBranch')}
      </Txt>
      <Press aria-expanded={open} disabled={busy} style={styles.key} onPress={() => setOpen(!open)}>
        <Txt style={styles.active}>{nameOf(keys[0])}</Txt>
        {busy ? (
          <Spinner size="small" delay={0} />
        ) : (
          <Icon name={open ? 'chevron-up' : 'chevron-down'} size={13} color={palette.soft} />
        )}
      </Press>
      {open
        ? keys.map((key, index) => (
            <Press
              key={key.id ?? index}
              testID={`branch-${index}`}
              aria-selected={index === 0}
              style={styles.key}
              onPress={() => leaveAll(() => choose(key))}
            >
              <Txt style={styles.name}>{nameOf(key)}</Txt>
              {index === 0 ? <Icon name="check" size={13} color={Colors.DEFAULT_COLOR} /> : null}
            </Press>
          ))
        : null}
    </View>
  )
}

const styles = StyleSheet.create({
  picker: {
    marginHorizontal: space.xs,
    marginBottom: space.s,
    paddingTop: space.s,
    borderRadius: radius.m,
    backgroundColor: palette.ground,
  },
  title: { paddingHorizontal: space.m },
  key: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    paddingVertical: space.xs,
  },
  active: { flex: 1, fontFamily: Fonts.nunitoBold, fontSize: 14, lineHeight: 19 },
  name: { flex: 1, fontSize: 14, lineHeight: 19 },
})
