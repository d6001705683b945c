import { Suspense, useState } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { fieldName, fieldPath } from '@/controls/field'
import { FontSize } from '@/core/config'
import { translate } from '@/core/language'
import { heightPixel, widthPixel } from '@/core/sizes'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { Press, palette, radius, readable, shadow, space, Txt } from '@/core/ui'
import { asList, colourIn } from '@/core/values'
import { Arcs, type ListProps, type Point } from '@/dataview'
import { groupTemplate } from '../../groupTemplate'

/** Outer and inner edge of the ring, in per cent of half the room; the template names them in any order. */
const edgesOf = (radius: readonly string[] = []): [outer: number, inner: number] => {
  const [one = 100, other = 80] = radius.map((edge) => Number.parseFloat(edge)).filter((edge) => edge > 0)
  return [Math.max(one, other) / 100, Math.min(one, other) / 100]
}

/** The members of a row that say what it is called, how much it is and in which colour, by the places of their fields. */
const membersOf = (group: FieldMeta, { showFields }: ScreenConfig): [name: string, value: string, color: string] => {
  const at = (position: string) => {
    const field = asList<FieldMeta>(showFields).findLast(
      (each) => fieldPath(each).split('.')[0] === fieldPath(group) && String(each.themepositionno) === position,
    )
    return field && fieldName(field)
  }
  const [name, value] = [at('1'), at('2')]
  return name && value ? [name, value, at('3') ?? ''] : ['valuefield', 'value', 'color']
}

const pointsOf = (rows: Dict[], group: FieldMeta, config: ScreenConfig): Point[] => {
  const [name, value, color] = membersOf(group, config)
  return rows.map((row) => ({
    label: String(row[`${name}combo`]?.name ?? row[name] ?? ''),
    value: Math.max(0, Number(row[value]) || 0),
    color: colourIn(row[color]) ?? '#36C09A',
  }))
}

/** In a third of the screen a long amount is written smaller: cut short, it would read as another. */
const Caption = ({ point, color }: { point?: Point; color?: string }) => {
  if (!point) return null
  const fontSize = FontSize[15] * Math.min(1, 10 / String(point.value).length)
  return (
    <Txt style={[styles.caption, { fontSize }, !!color && { color: readable(color) }]}>
      {point.label} - {point.value}
    </Txt>
  )
}

/** The rows as a ring; a press tells what its parts are. */
export const DetailDonutChart = ({ rows, dtlConfig, mainConfig }: ListProps) => {
  const [told, setTold] = useState(false)
  // Only the groups of forms are rings.
  const group = dtlConfig!
  const template = groupTemplate(group)
  const points = pointsOf(rows, group, mainConfig)
  const height = Number(template.height) || heightPixel(120)
  const width = Number(template.width) || widthPixel(200)
  const room = Math.min(width, height)
  const [outer, inner] = edgesOf(template.radius)
  const captions = String(template.textShow) !== '0' && points.length <= 3
  return (
    <View style={[styles.box, template.itemStyle as ViewStyle]}>
      {captions ? <Caption point={points[0]} color={colourIn(rows[0]?.color)} /> : null}
      <Press
        label={points.map(({ label, value }) => `${label}: ${value}`).join(', ') || translate('noData')}
        style={styles.press}
        onPress={() => setTold(!told)}
      >
        <View style={[styles.ring, { width, height }]}>
          <Suspense fallback={null}>
            <Arcs points={points} size={outer * room} thickness={((outer - inner) * room) / 2} />
          </Suspense>
        </View>
        {told ? (
          <View style={styles.legend}>
            {points.map(({ label, value, color }, index) => (
              <View key={index} style={styles.entry}>
                <View style={[styles.dot, { backgroundColor: color }]} />
                <Txt kind="label" style={styles.name}>
                  {label}: {value}
                </Txt>
              </View>
            ))}
          </View>
        ) : null}
      </Press>
      {captions ? (
        <View style={styles.below}>
          <Caption point={points[1]} color={colourIn(rows[1]?.color)} />
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  box: { marginTop: 20, alignItems: 'center', gap: space.s },
  caption: { textAlign: 'center', lineHeight: 19 },
  // As high in each of several rings side by side, which end in one line: so the rings stand in one.
  below: { minHeight: 38 },
  // What it tells lies over the caption below.
  press: { alignSelf: 'stretch', alignItems: 'center', zIndex: 1 },
  ring: { alignItems: 'center', justifyContent: 'center' },
  legend: {
    position: 'absolute',
    top: '30%',
    minWidth: 150,
    padding: space.m,
    gap: space.xs,
    borderRadius: radius.m,
    backgroundColor: palette.card,
    ...shadow.raised,
  },
  entry: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  name: { flexShrink: 1 },
  dot: { width: 10, height: 10, borderRadius: 5 },
})
