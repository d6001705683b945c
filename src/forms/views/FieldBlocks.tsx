import { memo, useContext, useMemo, useRef } from 'react'
import { Platform, StyleSheet, View, type ViewStyle } from 'react-native'
import { useWatched } from '@/controls/field'
import { heightPixel } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import { Gradient, space } from '@/core/ui'
import { isEmpty } from '@/core/values'
import type { WidgetTemplate } from '@/themes'
import { anyComplaint } from '../missing'
import { isBand, lacksBand } from './band'
import { FieldCell } from './FieldCell'
import { cellWidth } from './formParts'
import { BesideContext } from './page'
import { useGrowing } from './useGrowing'

/** Rows use the whole width of the page; a band lies behind some fields; free ones keep their distance by themselves. */
type BlockKind = 'wide' | 'band' | 'placed' | 'free'
/** Fields that are drawn, and laid out, together. */
interface Block {
  fields: FieldMeta[]
  kind: BlockKind
}

/** So many fields fill a screen. */
const most = 16

const isGroup = (field: FieldMeta) => field.datatype === 'group' && cellWidth(field) === 100

/** Slots of a template may lie over each other: they share one block. */
const kindOf = (field: FieldMeta, { showFields, bandUntil = 0 }: WidgetTemplate): BlockKind => {
  if (isGroup(field)) return 'wide'
  if (isEmpty(showFields) || isEmpty(field.position)) return 'free'
  return Number(field.position) <= bandUntil ? 'band' : 'placed'
}

const blocksOf = (fields: FieldMeta[], template: WidgetTemplate, isLong: boolean): Block[] => {
  const blocks: Block[] = []
  let width = 0
  for (const field of fields) {
    const last = blocks.at(-1)
    const kind = kindOf(field, template)
    // A block ends where a line of fields does.
    const isFull = isLong && last && last.fields.length >= most && width + cellWidth(field) > 100
    if (kind === 'wide' || kind !== last?.kind || isFull) {
      blocks.push({ fields: [field], kind })
      width = 0
    } else last.fields.push(field)
    width = width + cellWidth(field) > 100 ? cellWidth(field) : width + cellWidth(field)
  }
  return blocks
}

const gutterOf = ({ padding, paddingHorizontal = padding }: ViewStyle) => Number(paddingHorizontal) || 0

interface BlockProps {
  block: Block
  template: WidgetTemplate
  gutter: number
  isLong: boolean
}

const FieldBlock = memo(({ block, template, gutter, isLong }: BlockProps) => {
  const spaced = block.kind === 'free'
  const beside = -useContext(BesideContext)
  const across = { left: beside, right: beside, width: 'auto' } as const
  // With a complaint below one of them, fields side by side would no longer be in line.
  const complains = useWatched((place) => anyComplaint(place, block.fields))
  const isBare = useWatched((place) => block.kind === 'band' && lacksBand(template, block.fields, place))
  const hasComplained = useRef(complains)
  hasComplained.current ||= complains
  return (
    <View
      style={[
        styles.block,
        block.kind !== 'wide' && { paddingHorizontal: spaced ? gutter - gap / 2 : gutter },
        spaced && styles.spaced,
        hasComplained.current && styles.fromTop,
        isLong && styles.later,
      ]}
    >
      {isBare ? <Gradient style={[StyleSheet.absoluteFill, across]} /> : null}
      {block.fields.map((field) => (
        <FieldCell
          key={field.id}
          field={field}
          spaced={spaced}
          style={block.kind === 'band' && isBand(template, field) ? across : undefined}
        />
      ))}
    </View>
  )
})

interface Props {
  fields: FieldMeta[]
  template: WidgetTemplate
  /** Laid over the template's. */
  style?: ViewStyle
  /** All of it at once: somebody comes back to its middle. */
  whole?: boolean
}

/** Fields from left to right and line by line, each as wide as it wants to be. */
export const FieldBlocks = ({ fields, template, style, whole }: Props) => {
  const spaced = isEmpty(template.showFields)
  const isLong = spaced && fields.length > 2 * most
  const blocks = useMemo(() => blocksOf(fields, template, isLong), [fields, template, isLong])
  // A form that comes in parts moves under the finger: only a long one does, below the screen. Its rest comes at once, which
  // is quickest: drawing it gives way to whatever the user does.
  const drawn = useGrowing(blocks.length, whole || !isLong ? blocks.length : 2, blocks.length)
  const { padding, paddingHorizontal, ...page }: ViewStyle = { ...(template.bodyStyle ?? plainPage), ...style }
  const gutter = gutterOf({ padding, paddingHorizontal })
  return (
    <View style={[spaced && styles.page, padding !== undefined && { paddingVertical: padding }, page]}>
      {blocks.slice(0, drawn).map((block) => (
        <FieldBlock key={block.fields[0].id} block={block} template={template} gutter={gutter} isLong={isLong} />
      ))}
    </View>
  )
}

/** Of a template that says nothing about it. */
const plainPage: ViewStyle = { paddingHorizontal: 20 }

const gap = 2 * (space.xs + 2)
const styles = StyleSheet.create({
  page: { paddingTop: space.s },
  block: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start' },
  // Names take one line or two: what stands below them is in one line all the same.
  spaced: { alignItems: 'flex-end', rowGap: space.l, paddingVertical: space.s },
  fromTop: { alignItems: 'flex-start' },
  // Browsers lay out and paint what is far from the screen only when it comes near.
  later: (Platform.OS === 'web'
    ? { contentVisibility: 'auto', containIntrinsicSize: `auto ${heightPixel(640)}px` }
    : {}) as ViewStyle,
})
