import { FlashList } from '@shopify/flash-list'
import { type ReactElement, useMemo } from 'react'
import { StyleSheet, View } from 'react-native'
import type { Dict } from '@/core/types'
import { useKept } from '@/core/ui'
import { groupsOf, isOn, lower } from '@/core/values'
import { countedRows, isCalendarKind, listKind } from './DetailListSwitch'
import { FlatListC, GroupTitle, gutterOf } from './FlatListC'
import type { ListProps } from './host'
import type { RowGroup } from './listItems'
import { tabOrder } from './tabOrder'
import { usePaging } from './usePaging'

const inOrder = (rows: Dict[]) =>
  [...rows].sort((one, other) => (Number(one.ordernumber) || 0) - (Number(other.ordernumber) || 0))

/** Titles that are numbers come first, in their order; the others as their rows do. */
const numbersFirst = ([one]: [string, Dict[]], [other]: [string, Dict[]]) => {
  const [a, b] = [one, other].map((title) => (/^\d+$/.test(title) ? Number(title) : Number.POSITIVE_INFINITY))
  return a === b ? 0 : a - b
}

/** The column by which the rows are parted: of a data view, or of a form's row group. */
const groupField = ({ mainConfig, dtlConfig }: ListProps): string =>
  lower(dtlConfig ? dtlConfig.jsonConfig?.config?.groupField : mainConfig.Style?.groupfield)

/** What rows of a form have chosen has a name beside its id. */
const titleIn = (row: Dict, field: string) => row[`${field}combo`]?.name ?? row[field] ?? ''

/**
 * Every list of rows: plain or under titles, one below the other or in whatever way its template wants. A press on a
 * title shows that group alone, in a form it closes all groups; another press shows all of them.
 */
export const RenderGroup = (props: ListProps & { above?: ReactElement }) => {
  const { mainConfig, dtlConfig, widget, rows, paging } = props
  const [open, setOpen] = useKept<string | undefined>(mainConfig, `group ${dtlConfig?.paramrealpath ?? ''}`, undefined)
  const field = groupField(props)
  const folds = dtlConfig ? isOn(dtlConfig.collapsible) : String(widget.collapsible) !== '0'
  const groups = useMemo((): RowGroup[] => {
    if (!field) return [{ rows: countedRows(rows, widget, mainConfig) }]
    const parted = [...groupsOf(rows.filter(Boolean), (row) => titleIn(row, field))].sort(numbersFirst)
    // A group that no filter or search leaves in the list hides no other.
    const isOpen = parted.some(([title]) => title === open)
    return parted.map(([title, own]) => {
      const isHidden = folds && isOpen && (!!dtlConfig || open !== title)
      const press = () => setOpen(open === title ? undefined : title)
      return {
        title,
        rows: isHidden ? [] : countedRows(inOrder(own), widget, mainConfig),
        // Alone there is no other that it could hide.
        ...(folds && (dtlConfig || parted.length > 1) && { onPress: press }),
      }
    })
  }, [field, folds, open, rows, widget, mainConfig, dtlConfig])

  const Kind = listKind(mainConfig, widget)
  if (!Kind) return <FlatListC {...props} groups={groups} />
  if (isCalendarKind(Kind)) return <Kind {...props} />
  if (!rows.length && props.empty) return props.empty
  if (!field) return <Kind {...props} rows={groups[0].rows} />
  // In one line with the cards below it.
  const edge = gutterOf(widget) + (Number(widget.itemStyle?.marginHorizontal) || 0)
  const draw = (group: RowGroup) => (
    <View key={group.title}>
      {group.title ? (
        <View style={{ paddingHorizontal: edge }}>
          <GroupTitle group={group} widget={widget} />
        </View>
      ) : null}
      <Kind {...props} fitted rows={group.rows} />
    </View>
  )
  return props.fitted ? (
    <View {...tabOrder(props.host)}>{groups.map(draw)}</View>
  ) : (
    <Groups host={props.host} paging={paging} groups={groups} draw={draw} />
  )
}

interface GroupsProps {
  host: ListProps['host']
  paging: ListProps['paging']
  groups: RowGroup[]
  draw: (group: RowGroup) => ReactElement
}

/** Groups one below the other. At the end of the last one, more rows come. */
const Groups = ({ host, paging, groups, draw }: GroupsProps) => (
  <View style={styles.list} {...tabOrder(host)}>
    <FlashList
      {...usePaging<RowGroup>(paging, {})}
      data={groups}
      renderItem={({ item }) => draw(item)}
      // None takes the place that another one was scrolled to.
      getItemType={titleOf}
      keyExtractor={titleOf}
      overrideProps={forKeys}
    />
  </View>
)

const titleOf = ({ title = '' }: RowGroup) => title
const forKeys = { tabIndex: 0 }

const styles = StyleSheet.create({ list: { flex: 1 } })
