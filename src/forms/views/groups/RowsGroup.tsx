import { useContext, useEffect, useMemo, useRef } from 'react'
import { type HostInstance, StyleSheet, View, type ViewStyle } from 'react-native'
import { usePlace, useWatched } from '@/controls/field'
import { translate, useLanguage } from '@/core/language'
import type { AttachmentRecord, FieldMeta } from '@/core/types'
import { Press, palette, radius, space, Txt, touch, useRoom } from '@/core/ui'
import { asList, isBlank, isEmpty, isOn, readPath } from '@/core/values'
import { listKind, RenderGroup } from '@/dataview'
import { givenName } from '@/expressions'
import { getRowItems } from '@/themes'
import { groupTemplate } from '../../groupTemplate'
import { complaintAt, onReveal, type RowComplaint, reasonsAt, rowComplaints } from '../../missing'
import { groupPath } from '../../rowGroup'
import { askDeleteRow } from '../../rows/deleteRow'
import { isGroupLocked } from '../../rows/openGroups'
import { openRow } from '../../rows/rowEditor'
import { type FormSession, formOf } from '../../session'
import type { DetailRow } from '../../types'
import { useGroupRows } from '../../useGroupRows'
import { Complaint } from '../FieldCell'
import { FileCard } from '../FileCard'
import { pageGutter, pageWidth } from '../FormPage'
import { PageContext } from '../page'
import { groupHost } from '../rowHosts'
import { RowTransfers } from '../TransferLines'
import { useGrowing } from '../useGrowing'
import { AddRowButtons } from './AddRowButtons'

/** What scripts have decided about the rows and their fields; the list is drawn anew only when that changes. */
const useRowState = (form: FormSession, group: FieldMeta, columns: FieldMeta[]) => {
  const decided = useWatched((place) => {
    // What they have decided about rows of rows stands with the outermost.
    const ofRows = JSON.stringify(readPath(place.expression(), groupPath(group).split('.')[0]))
    const names = columns.flatMap((column) => givenName(form.config, column) ?? []).join()
    return (ofRows === '{}' ? '' : (ofRows ?? '')) + names
  })
  return useMemo(() => (decided ? { ...form.expression } : undefined), [form, decided])
}

/** Rows that are files have their sizes in bytes. */
const asFile = ({ filesize, ...row }: DetailRow): AttachmentRecord => ({ ...row, size: filesize })

interface Props {
  group: FieldMeta
  /** Its place among the groups of a carousel or page. */
  index?: number
}

/** The rows of a group, what is the matter with them, and the ways to more of them. */
export const RowsGroup = ({ group, index }: Props) => {
  const language = useLanguage()
  const place = usePlace()
  const config = place.config()
  const form = formOf(config)
  const template = groupTemplate(group)
  const columns = useMemo(() => getRowItems(group, asList(config.showFields), template), [group, config, template])
  const isInset = useRoom().width > pageWidth
  const isLocked = useWatched(() => config.actiontype === 'view' || isGroupLocked(form, group))
  const host = useMemo(() => groupHost(form, group, isLocked), [group, config, language, isLocked])
  const all = useGroupRows(group)
  // Plain rows are drawn where the user comes near to them.
  const arePlain = template.type !== 'multiFile' && !listKind(config, template)
  const drawn = useGrowing(arePlain ? 0 : all.length, 20)
  const rows = useMemo(() => (arePlain ? all : all.slice(0, drawn)), [all, arePlain, drawn])
  const expression = useRowState(form, group, columns)
  const complaint = useWatched((place) => complaintAt(place, group))
  const complaints = useWatched(() => JSON.stringify(rowComplaints(form, group)))
  const page = useContext(PageContext)
  const reasons = useRef<HostInstance>(null)
  useEffect(() => onReveal(form, reasonsAt(groupPath(group)), () => page.reveal(reasons.current)), [form, group])
  if (!columns.length) return null
  // Some templates of forms have them above the rows.
  const addsAbove = isOn(config.widget?.addonlist) && rows.length > 0
  const emptyText =
    group.jsonConfig?.emptyText || (index ? (config.widget as Record<string, unknown>)?.[`rowsEmptyText${index}`] : '')
  return (
    <View
      style={[
        styles.group,
        isInset && [styles.inset, !isBlank(group.tabname) && styles.belowTabs],
        { backgroundColor: template.bodyStyle?.backgroundColor },
        config.widget?.dtlStyle as ViewStyle,
        group.jsonConfig?.style,
      ]}
    >
      {addsAbove ? <AddRowButtons group={group} /> : null}
      {template.type === 'multiFile' && rows.length ? (
        <View style={styles.files}>
          {rows.map((row, index) => (
            <FileCard
              key={index}
              form={form}
              file={asFile(row)}
              onRemove={host.actions.length ? () => void askDeleteRow(form, index, group) : undefined}
            />
          ))}
        </View>
      ) : rows.length || template.type === 'chart' ? (
        <RenderGroup
          mainConfig={config}
          config={columns}
          widget={template}
          rows={rows}
          host={host}
          expression={expression}
          dtlConfig={group}
          fitted
        />
      ) : (
        <Txt style={[styles.empty, config.widget?.emptyDataStyle]}>
          {isEmpty(emptyText) ? translate('noData') : String(emptyText)}
        </Txt>
      )}
      <RowTransfers group={group} style={styles.coming} />
      {complaint ? (
        <View style={styles.complaint}>
          <Complaint text={complaint} />
        </View>
      ) : null}
      <View ref={reasons}>
        {(JSON.parse(complaints) as RowComplaint[]).map(({ index, text }) => (
          <Press key={index} style={[styles.complaint, styles.ofRow]} onPress={() => openRow(form, group, index)}>
            <Complaint text={`${index + 1}. ${text}`} />
          </Press>
        ))}
      </View>
      {addsAbove ? null : <AddRowButtons group={group} />}
    </View>
  )
}

const styles = StyleSheet.create({
  group: { alignSelf: 'stretch', paddingTop: space.s },
  // Its ground no longer reaches the edges of the screen.
  inset: { borderRadius: radius.m },
  belowTabs: { borderTopLeftRadius: 0, borderTopRightRadius: 0 },
  empty: { textAlign: 'center', padding: space.m, color: palette.faint },
  files: { gap: space.s, paddingHorizontal: pageGutter, paddingBottom: space.s },
  coming: { paddingHorizontal: pageGutter, paddingVertical: space.xs },
  // Its ground, which stands out by as much, ends where the rows do.
  complaint: { paddingHorizontal: pageGutter + space.xs, paddingVertical: space.xs },
  ofRow: { minHeight: touch, justifyContent: 'center' },
})
