import { type ComponentType, useContext } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { type ControlProps, fieldLabel, usePlace, useWatched } from '@/controls/field'
import { useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Icon, lazyPart, Press, palette, space, Txt, touch } from '@/core/ui'
import { asList, isBlank, isOn, ownMember } from '@/core/values'
import { checkIsShow } from '@/expressions'
import { getRowItems } from '@/themes'
import { groupTemplate } from '../../groupTemplate'
import { pagesOf } from '../../kpi/template'
import { formOf } from '../../session'
import { FieldCell } from '../FieldCell'
import { FilesWidget } from '../FilesWidget'
import { pageGutter } from '../FormPage'
import { OpenGroupContext } from '../page'
import { RecordGroup } from './RecordGroup'
import { RowsGroup } from './RowsGroup'

const KpiGroup = lazyPart(async () => ({ default: (await import('../kpi/KpiForm')).KpiGroup }))
const CommentList = lazyPart(async () => ({ default: (await import('../comments/CommentList')).CommentList }))

/** A title that opens its group, and closes the one that was open. */
const FoldedTitle = ({ group, isOpen, onPress }: { group: FieldMeta; isOpen: boolean; onPress: () => void }) => (
  <Press aria-expanded={isOpen} style={[styles.title, styles.folded]} onPress={onPress}>
    <Txt kind="heading" style={styles.name}>
      {fieldLabel(group)}
    </Txt>
    <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} size={14} color={palette.faint} />
  </Press>
)

const Title = ({ group }: { group: FieldMeta }) => {
  const { dtlTitleContainerStyle, titleStyle } = groupTemplate(group)
  return (
    <View style={[styles.title, styles.apart, group.recordtype === 'rows' && styles.above, dtlTitleContainerStyle]}>
      <Txt kind="heading" role="heading" style={[styles.name, titleStyle, styles.inLine]}>
        {fieldLabel(group)}
      </Txt>
    </View>
  )
}

/** The field at this place is no column of such a group: it says which rows there are. */
const filterPlace = '10'

/** Stands above the rows. Its value belongs to the group as a whole, and scripts decide what it changes. */
const TopFilter = ({ group }: { group: FieldMeta }) => {
  const { showFields } = usePlace().config()
  const { showFilterTop, topFilterStyle } = groupTemplate(group)
  const fields = isOn(showFilterTop) ? getRowItems(group, asList(showFields)) : []
  const field = fields.find(({ themepositionno }) => String(themepositionno) === filterPlace)
  return field ? (
    <View style={[styles.filter, topFilterStyle]}>
      <FieldCell field={field} spaced={false} />
    </View>
  ) : null
}

/** Groups that stand for what hangs on the record. */
const widgets: Record<string, ComponentType<{ group: FieldMeta }>> = {
  pfprocesscommentwidget: CommentList,
  pfprocessfilewidget: FilesWidget,
  kpidmdtl: KpiGroup,
}

/** One group of a form: its title, where no tab carries that, and what it holds. */
export const ProcessDtl = ({ item: group, index }: ControlProps & { index?: number }) => {
  useLanguage()
  const config = usePlace().config()
  const shown = useWatched((place) => checkIsShow(group, place.expression() ?? {}))
  const hasTemplate = useWatched((place) => pagesOf(formOf(place.config()).now.KpiConfig).length > 0)
  const [open, setOpen] = useContext(OpenGroupContext)
  if (!shown) return null
  const hasTab = !isBlank(group.tabname) && index === undefined
  // Some templates of a record have a heading of their own.
  const hasTitle = !!fieldLabel(group) && !hasTab && !isOn(groupTemplate(group).isCollapse)
  const folds = hasTitle && config.widget?.dtlHeaderType === 'collapsibleList'
  const isOpen = open === group.paramrealpath
  // Without a template its rows are like any others.
  const isPlain = group.paramrealpath === 'kpidmdtl' && !hasTemplate
  const Widget = isPlain ? undefined : ownMember(widgets, String(group.paramrealpath))
  return (
    <View style={[styles.group, config.widget?.groupStyle as ViewStyle]}>
      {folds ? (
        <FoldedTitle group={group} isOpen={isOpen} onPress={() => setOpen(isOpen ? undefined : group.paramrealpath)} />
      ) : hasTitle ? (
        <Title group={group} />
      ) : null}
      {folds && !isOpen ? null : Widget ? (
        <Widget group={group} />
      ) : group.recordtype === 'rows' ? (
        <>
          <TopFilter group={group} />
          <RowsGroup group={group} index={index} />
        </>
      ) : group.recordtype === 'row' ? (
        <RecordGroup group={group} />
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  group: { alignSelf: 'stretch', width: '100%' },
  title: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: pageGutter },
  // Nearer to what it names than to what stands above it.
  apart: { paddingTop: space.xl },
  above: { paddingBottom: space.s },
  folded: { minHeight: touch, borderTopWidth: 1, borderColor: palette.line },
  name: { flex: 1 },
  // Templates reckon from the edge of their list, which here has its own.
  inLine: { marginLeft: 0 },
  filter: { paddingHorizontal: pageGutter, paddingBottom: space.s },
})
