import { ScrollView, StyleSheet, View, type ViewStyle } from 'react-native'
import { translate } from '@/core/language'
import { widthPixel } from '@/core/sizes'
import type { Dict } from '@/core/types'
import { gutter, Icon, Press, palette, radius, Sheet, solid, space, Txt, textOn, touch } from '@/core/ui'
import type { RowAction } from './host'

/** So many stand behind a row; where there are more, the last place leads to the menu with all of them. */
const most = 4
const unit = Math.max(72, widthPixel(75))

/** A word of a name is not broken where there are few of them: the row has to stay in sight. */
const widthOf = (actions: RowAction[]) => {
  const longest = Math.max(0, ...actions.flatMap(({ label }) => label.split(/\s+/)).map(({ length }) => length))
  return Math.max(unit, Math.min(longest * 7 + 2 * space.s, (most * unit) / actions.length))
}

/** How far a row has to be moved for its actions. */
export const stripWidth = (actions: RowAction[]) => Math.min(actions.length, most) * widthOf(actions)

interface Props {
  actions: RowAction[]
  row: Dict
  /** What the template says about the buttons. */
  look?: ViewStyle
  onMore: () => void
  onDone: () => void
}

type Face = Pick<RowAction, 'icon' | 'color' | 'label'> & Pick<Props, 'look'> & { lines?: number }

const Disc = ({ icon, color, look }: Omit<Face, 'label' | 'lines'>) => (
  <View style={[styles.disc, { backgroundColor: color }, look]}>
    <Icon name={icon} size={18} color={textOn(color)} />
  </View>
)

/** An icon with the name below it, or the name alone in its place. */
export const ActionFace = ({ label, icon, color, look, lines = 1 }: Face) =>
  icon ? (
    <>
      <Disc icon={icon} color={color} look={look} />
      <Txt kind="small" numberOfLines={lines} allowFontScaling={false} style={styles.label}>
        {label}
      </Txt>
    </>
  ) : (
    <View style={[styles.named, { backgroundColor: solid(color) }]}>
      <Txt kind="small" numberOfLines={3} allowFontScaling={false} style={[styles.inName, { color: textOn(color) }]}>
        {label}
      </Txt>
    </View>
  )

/** What a row uncovers when it is moved to the left. */
export const ActionStrip = ({ actions, row, look, onMore, onDone }: Props) => {
  const width = widthOf(actions)
  const shown = actions.length > most ? actions.slice(0, most - 1) : actions
  const buttons = shown.map((action) => ({ ...action, press: () => action.run(row) }))
  if (shown.length < actions.length) {
    buttons.push({ ...actions[0], label: translate('more'), icon: 'ellipsis-h', color: palette.soft, press: onMore })
  }
  return (
    <View style={styles.strip}>
      {buttons.map(({ label, icon, color, press }) => (
        <Press
          key={label}
          style={[styles.button, { width }]}
          onPress={() => {
            onDone()
            press()
          }}
        >
          <ActionFace label={label} icon={icon} color={color} look={look} />
        </Press>
      ))}
    </View>
  )
}

/** The same as a menu, for the mouse, the keyboard and screen readers. It can cover the row, and has its name. */
export const ActionMenu = ({ name, actions, row, onDone }: Omit<Props, 'look' | 'onMore'> & { name?: string }) => (
  <Sheet title={name || translate('rowActions')} lines={3} onClose={onDone}>
    <ScrollView>
      {actions.map(({ label, icon, color, run }) => (
        <Press
          key={label}
          style={styles.choice}
          onPress={() => {
            onDone()
            run(row)
          }}
        >
          {icon ? <Disc icon={icon} color={color} /> : <View style={[styles.dot, { backgroundColor: color }]} />}
          <Txt kind="heading" style={styles.name}>
            {label}
          </Txt>
        </Press>
      ))}
    </ScrollView>
  </Sheet>
)

const styles = StyleSheet.create({
  strip: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
  },
  button: { minHeight: touch, alignItems: 'center', justifyContent: 'center', gap: 2 },
  disc: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  named: {
    minWidth: unit - space.s,
    maxWidth: '100%',
    minHeight: touch,
    justifyContent: 'center',
    paddingHorizontal: space.xs,
    borderRadius: radius.m,
  },
  inName: { fontSize: 11, lineHeight: 14, textAlign: 'center' },
  dot: { width: 12, height: 12, borderRadius: 6, marginHorizontal: 14 },
  label: { maxWidth: '100%', fontSize: 11, color: palette.soft, textAlign: 'center' },
  choice: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: space.m, paddingHorizontal: gutter },
  name: { flex: 1 },
})
