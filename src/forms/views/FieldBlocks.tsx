import { memo, useContext, useMemo, useRef } from 'react'
import { Platform, StyleSheet, View, type ViewStyle } from 'react-native'
import { RenderImage } from '@/controls/display'
import { type FieldPlace, isShown, PlaceContext, recordPlace, useWatched } from '@/controls/field'
import { heightPixel } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import { Ground, palette, space } from '@/core/ui'
import { isEmpty } from '@/core/values'
import { checkIsShow } from '@/expressions'
import type { TemplateField, WidgetTemplate } from '@/themes'
import { anyComplaint } from '../missing'
import { bandGround, bandSlot, coverSlot, isBand, lacks } from './band'
import { type Block, blocksOf, isField, most } from './blocks'
import { FieldCell } from './FieldCell'
import { cellWidth } from './formParts'
import { BesideContext } from './page'
import { useGrowing } from './useGrowing'

const gutterOf = ({ padding, paddingHorizontal = padding }: ViewStyle) => Number(paddingHorizontal) || 0

/** Where a slot is drawn for which the form has no field. */
const nowhere = recordPlace({})

const StandIn = ({ slot, style }: { slot: TemplateField; style?: ViewStyle }) => (
  <PlaceContext.Provider value={nowhere}>
    <View style={[slot.viewStyle, style]}>
      <RenderImage item={slot} />
    </View>
  </PlaceContext.Provider>
)

/** With a complaint below one of them, fields side by side would no longer be in line: gives those of such lines. */
const besideComplaints = (place: FieldPlace, fields: FieldMeta[]): string => {
  if (!anyComplaint(place, fields)) return ''
  const lines: FieldMeta[][] = []
  let room = 0
  for (const field of fields.filter((each) => isField(each) && isShown(place, each))) {
    const width = cellWidth(field)
    if (width > room) {
      lines.push([])
      room = 100
    }
    lines.at(-1)!.push(field)
    room -= width
  }
  const complaining = lines.filter((line) => anyComplaint(place, line))
  return complaining.flatMap((line) => line.map(({ id }) => id)).join()
}

/** From one edge of the window to the other. */
const fromEdge = (beside: number): ViewStyle => ({ left: -beside, right: -beside, width: 'auto' })

interface BlockProps {
  block: Block
  template: WidgetTemplate
  gutter: number
  /** How far its band reaches under what stands above it. */
  above: number
  isLong: boolean
}

const FieldBlock = memo(({ block, template, gutter, above, isLong }: BlockProps) => {
  const spaced = block.kind === 'free'
  const across = { ...fromEdge(useContext(BesideContext)), ...(above && { top: -above }) }
  const complaining = useWatched((place) => besideComplaints(place, block.fields))
  const band = block.kind === 'band' ? bandSlot(template) : undefined
  const cover = block.hasCover ? coverSlot(template) : undefined
  const isBare = useWatched((place) => lacks(band, block.fields, place))
  const isCoverless = useWatched((place) => lacks(cover, block.fields, place))
  const isApart = useWatched((place) => !!block.between?.some((field) => checkIsShow(field, place.expression() ?? {})))
  // They stay where they are once the complaint has gone.
  const fromTop = useRef(new Set<string>()).current
  for (const id of complaining.split(',')) fromTop.add(id)
  // Groups have a light ground of their own everywhere.
  const ground = block.kind === 'wide' ? undefined : bandGround(template, !!band || !!template.gradient)
  return (
    <View
      style={[
        styles.block,
        block.kind !== 'wide' && { paddingHorizontal: spaced ? gutter - gap / 2 : gutter },
        spaced && styles.spaced,
        block.startsLate && !above && styles.late,
        block.endsEarly && styles.early,
        template.gradient && block.kind === 'wide' && styles.plain,
        isLong && styles.later,
        // Tabs that lie over the picture would cover what is there.
        isApart && { marginTop: -Number(template.tabStyle?.containerStyle?.marginTop ?? 0) },
      ]}
    >
      {isBare ? <StandIn slot={band!} style={across} /> : null}
      {isCoverless ? <StandIn slot={cover!} /> : null}
      <Ground.Provider value={ground}>
        {block.fields.map((field) =>
          isField(field) ? (
            <FieldCell
              key={field.id}
              field={field}
              spaced={spaced}
              fromTop={fromTop.has(String(field.id))}
              behind={band && isBand(template, field) ? across : undefined}
            />
          ) : (
            <View key={field.id} style={field.viewStyle} />
          ),
        )}
      </Ground.Provider>
    </View>
  )
})

interface Props {
  fields: FieldMeta[]
  template: WidgetTemplate
  /** Laid over the template's. */
  style?: ViewStyle
  /** The height of a title that stands above the fields on their band. */
  above?: number
  /** All of it at once: somebody comes back to its middle. */
  whole?: boolean
}

/** Fields from left to right and line by line, each as wide as it wants to be. */
export const FieldBlocks = ({ fields, template, style, above = 0, whole }: Props) => {
  const spaced = isEmpty(template.showFields)
  const isLong = spaced && fields.length > 2 * most
  const backdrop = template.gradient ? fields.find((field) => isBand(template, field)) : undefined
  const blocks = useMemo(
    () =>
      blocksOf(
        fields.filter((field) => field !== backdrop),
        template,
        isLong,
      ),
    [fields, template, isLong],
  )
  // A form that comes in parts moves under the finger: only a long one does, below the screen. Its rest comes at once, which
  // is quickest: drawing it gives way to whatever the user does.
  const drawn = useGrowing(blocks.length, whole || !isLong ? blocks.length : 2, blocks.length)
  const { padding, paddingHorizontal, ...page }: ViewStyle = { ...(template.bodyStyle ?? plainPage), ...style }
  const gutter = gutterOf({ padding, paddingHorizontal })
  const beside = useContext(BesideContext)
  return (
    <View
      style={[
        spaced && styles.page,
        padding !== undefined && { paddingVertical: padding },
        page,
        template.gradient && styles.grown,
      ]}
    >
      {backdrop ? <FieldCell field={backdrop} spaced={false} behind={fromEdge(beside)} /> : null}
      {blocks.slice(0, drawn).map((block, index) => (
        <FieldBlock
          key={block.fields[0]?.id ?? 'cover'}
          block={block}
          template={template}
          gutter={gutter}
          above={index ? 0 : above}
          isLong={isLong}
        />
      ))}
    </View>
  )
}

/** Of a template that says nothing about it. */
const plainPage: ViewStyle = { paddingHorizontal: 20 }

const gap = 2 * (space.xs + 2)
const styles = StyleSheet.create({
  page: { paddingTop: space.s },
  grown: { flexGrow: 1 },
  block: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start' },
  // Names take one line or two: what stands below them is in one line all the same.
  spaced: { alignItems: 'flex-end', rowGap: space.l, paddingVertical: space.s },
  // Dark titles of groups are not read on a picture.
  plain: { backgroundColor: palette.card },
  late: { paddingTop: space.m },
  early: { paddingBottom: space.xl },
  // Browsers lay out and paint what is far from the screen only when it comes near.
  later: (Platform.OS === 'web'
    ? { contentVisibility: 'auto', containIntrinsicSize: `auto ${heightPixel(640)}px` }
    : {}) as ViewStyle,
})
