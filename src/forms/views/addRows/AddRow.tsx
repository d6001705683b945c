import { useEffect, useRef, useSyncExternalStore } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { endTyping } from '@/controls/field'
import { spokenIn } from '@/controls/input'
import { askFirst } from '@/core/dialogs'
import { globFunctions } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { barInk, ErrorState, Guard, Header, Icon, Press, palette, touch } from '@/core/ui'
import { isBlank } from '@/core/values'
import { onBackPress } from '@/platform/backButton'
import { startFocus } from '@/platform/focus'
import { getBackgroundColor } from '@/themes'
import { onPublished } from '../../publish'
import { editedRow, isTyped, layersOf, offeredRows } from '../../rows/layers'
import { leaveAddRows } from '../../rows/leaveRows'
import { isInRow } from '../../rows/rowEditor'
import type { FormSession } from '../../session'
import { transfersOf } from '../../transfers'
import { ProcessDtlAddRows } from './ProcessDtlAddRows'

interface Props {
  route: {
    params?: {
      form: FormSession
      fieldConfig?: FieldMeta
      rowsconfigData?: { config?: ScreenConfig | null; data?: Dict | Dict[] }
    }
  }
}

/** What the user is about to do. */
const titleOf = (form: FormSession) => {
  const row = editedRow(form)
  if (offeredRows(form)) return 'pickRows'
  if (form.config.actiontype === 'view') return 'row'
  return row && !row.isNew ? 'editRow' : 'addRow'
}

/** Opens the filters of a list to pick from that has them in a panel. */
const filterButton = () => (
  <Press label={translate('filter')} style={styles.button} onPress={() => globFunctions.DataViewCriteriaAdvanced?.()}>
    <Icon name="filter" color={barInk()} />
  </Press>
)

const Bar = ({ form, config, onLeave }: { form: FormSession; config?: ScreenConfig | null; onLeave: () => void }) => {
  const last = useRef('')
  // While the window closes it keeps its title.
  const now = () => (last.current = layersOf(form).length || !last.current ? titleOf(form) : last.current)
  const title = useSyncExternalStore(onPublished, now, now)
  return (
    <Header
      title={title}
      renderLeft={() => <Icon name="arrow-left" color={barInk()} />}
      onPressLeft={onLeave}
      renderRight={isBlank(config?.CriteriaAdvanced) ? undefined : filterButton}
    />
  )
}

/** Lies over a form: one of its rows to fill in, or a list to pick rows from. */
export const AddRow = ({ route }: Props) => {
  useLanguage()
  const { form, fieldConfig: group, rowsconfigData } = route.params ?? {}
  const leave = () => {
    if (!form || !group) return
    endTyping()
    const row = editedRow(form)
    // Given up, it takes along what is being spoken in it, and files that are on their way.
    const isComing =
      !!row && (spokenIn(isInRow(form)).length > 0 || transfersOf(form).isFor(row.ref.row, row.sentBefore))
    const isLost = !!row && !offeredRows(form) && (isTyped(row) || isComing)
    askFirst(isLost ? 'leaveUnsaved' : undefined, () => void leaveAddRows(form, group))
  }
  useEffect(
    () =>
      onBackPress(() => {
        // On a phone only the arrow leads back: a chance press costs no half-typed row. In a browser this is what people press.
        if (Platform.OS === 'web') leave()
        return true
      }),
    [form, group],
  )
  useEffect(startFocus, [])
  if (!form || !group) return null
  const config = rowsconfigData?.config
  return (
    <View role="main" style={[styles.screen, { backgroundColor: config ? getBackgroundColor(config) : palette.card }]}>
      <Bar form={form} config={config} onLeave={leave} />
      <Guard instead={(again) => <ErrorState text="screenBroken" onRetry={again} />}>
        <ProcessDtlAddRows form={form} dtlConfig={group} configAndData={rowsconfigData} />
      </Guard>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  button: { minWidth: touch, height: '100%', alignItems: 'center', justifyContent: 'center' },
})
