import { useSyncExternalStore } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { usePlace } from '@/controls/field'
import { Colors } from '@/core/config'
import { askDelete } from '@/core/dialogs'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Icon, Press, palette, radius, space, Txt, touch } from '@/core/ui'
import { Pic } from '@/platform/Pic'
import { comingFiles } from '../missing'
import { formOf } from '../session'
import { type Transfer, transfersOf } from '../transfers'

const Line = ({ transfer, row }: { transfer: Transfer; row?: number }) => {
  const { name, picture, share, failed, reason, stop, again } = transfer
  const percent = Math.round(share * 100)
  return (
    <View style={styles.line}>
      {picture ? (
        <Pic alt="" source={{ uri: picture }} style={styles.picture} />
      ) : (
        <View style={styles.picture}>
          <Icon name="file-alt" color={palette.faint} />
        </View>
      )}
      <View style={styles.middle}>
        <Txt kind="small" numberOfLines={1}>
          {row ? `${row}. ${name}` : name}
        </Txt>
        {failed ? (
          <Txt kind="small" role="alert" style={styles.failure}>
            {reason ?? translate('fileNotSent')}
          </Txt>
        ) : (
          <View
            role="progressbar"
            aria-label={`${translate('sending')}: ${name}`}
            aria-valuenow={percent}
            aria-valuemin={0}
            aria-valuemax={100}
            style={styles.way}
          >
            <View style={[styles.gone, { width: `${Math.max(4, percent)}%`, backgroundColor: Colors.DEFAULT_COLOR }]} />
          </View>
        )}
      </View>
      {failed ? (
        <Press label={`${translate('retry')}: ${name}`} style={styles.button} onPress={again}>
          <Icon name="redo" size={18} color={palette.soft} />
        </Press>
      ) : null}
      <Press
        label={`${translate(failed ? 'delete' : 'stopSending')}: ${name}`}
        style={styles.button}
        // Beside it is the button that tries again, and nobody else has the file.
        onPress={failed ? () => askDelete(name, 'sureDelete', stop) : stop}
      >
        <Icon name="times" size={18} color={palette.soft} />
      </Press>
    </View>
  )
}

const useTransfers = () => {
  useLanguage()
  const form = formOf(usePlace().config())
  return { form, all: useSyncExternalStore(transfersOf(form).subscribe, transfersOf(form).now, transfersOf(form).now) }
}

/** Files on their way to the server from this place of the form, and those that have not arrived. */
export const TransferLines = ({ at }: { at: string }) => {
  const own = useTransfers().all.filter((transfer) => transfer.at() === at)
  if (!own.length) return null
  return (
    <View style={styles.lines}>
      {own.map((transfer) => (
        <Line key={transfer.id} transfer={transfer} />
      ))}
    </View>
  )
}

/** Files on their way for the rows of a list, each with the number of its row. */
export const RowTransfers = ({ group, style }: { group: FieldMeta; style: ViewStyle }) => {
  const coming = comingFiles(useTransfers().form, group)
  if (!coming.length) return null
  return (
    <View style={[styles.lines, style]}>
      {coming.map(({ index, file }) => (
        <Line key={file.id} transfer={file} row={index + 1} />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  lines: { gap: space.xs, paddingVertical: space.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: touch },
  picture: {
    width: 36,
    height: 36,
    borderRadius: radius.s,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.ground,
  },
  middle: { flex: 1, gap: 6 },
  way: { height: 4, borderRadius: 2, overflow: 'hidden', backgroundColor: palette.line },
  gone: { height: 4, borderRadius: 2 },
  failure: { color: palette.danger },
  button: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
})
