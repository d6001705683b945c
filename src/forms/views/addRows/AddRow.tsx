import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { askFirst } from '@/core/dialogs'
import { useLanguage } from '@/core/language'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { ErrorState, Guard, Header, Icon, palette } from '@/core/ui'
import { onBackPress } from '@/platform/backButton'
import { startFocus } from '@/platform/focus'
import { getBackgroundColor } from '@/themes'
import { leaveAddRows } from '../../rows/leaveRows'
import { editedRow, isTyped, offersRows } from '../../rows/rowEditor'
import { ProcessDtlAddRows } from './ProcessDtlAddRows'

interface Props {
  route: {
    params?: { fieldConfig?: FieldMeta; rowsconfigData?: { config?: ScreenConfig | null; data?: Dict | Dict[] } }
  }
}

/** Lies over a form: one of its rows to fill in, or a list to pick rows from. */
export const AddRow = ({ route }: Props) => {
  useLanguage()
  const { fieldConfig: group, rowsconfigData } = route.params ?? {}
  // Only the arrow leads back: a row that is half typed is not lost by a chance press.
  useEffect(() => onBackPress(() => true), [])
  useEffect(startFocus, [])
  if (!group) return null
  const config = rowsconfigData?.config
  const leave = () => {
    const row = editedRow()
    const isLost = !!row && !offersRows() && isTyped(row)
    askFirst(isLost ? 'leaveUnsaved' : undefined, () => void leaveAddRows(group))
  }
  return (
    <View style={[styles.screen, { backgroundColor: config ? getBackgroundColor(config) : palette.card }]}>
      <Header title="Нэмэх" renderLeft={() => <Icon name="arrow-left" color={palette.card} />} onPressLeft={leave} />
      <Guard instead={(again) => <ErrorState text="screenBroken" onRetry={again} />}>
        <ProcessDtlAddRows dtlConfig={group} configAndData={rowsconfigData} />
      </Guard>
    </View>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1 } })
