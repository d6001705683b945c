import { StyleSheet, View } from 'react-native'
import { openFiles } from '@/controls/abilities'
import { FilePicture } from '@/controls/display'
import { nameOfFile, pictureSource } from '@/core/files'
import { translate } from '@/core/language'
import type { AttachmentRecord } from '@/core/types'
import { Icon, Press, palette, radius, space, Txt, touch } from '@/core/ui'
import { filesOf } from '../files/attachments'
import { formPlace } from '../places'
import type { FormSession } from '../session'

/** Nobody attaches as many kilobytes. Some servers give the size back as it was sent, in bytes. */
const mostKilobytes = 100_000
const sizeOf = ({ filesize, size }: AttachmentRecord) =>
  size || Number(filesize) > mostKilobytes ? Math.ceil(Number(size || filesize) / 1024) : filesize

interface Props {
  form: FormSession
  file: AttachmentRecord
  /** Left out for files that stay. */
  onRemove?: () => void
}

/** A stored file, with a picture of what it is. A press opens it. */
export const FileCard = ({ form, file, onRemove }: Props) => {
  const name = nameOfFile(
    file.filename ??
      file.name ??
      String(file.physicalpath ?? '')
        .split('/')
        .at(-1),
  )
  const size = sizeOf(file)
  const isPath = !String(file.physicalpath ?? '').endsWith('/null')
  return (
    <View style={styles.card}>
      <Press style={styles.file} onPress={() => openFiles(formPlace(form), filesOf(form), file)}>
        <FilePicture source={isPath ? pictureSource(file.physicalpath) : undefined} style={styles.picture} />
        <View style={styles.text}>
          <Txt numberOfLines={2}>{name}</Txt>
          {size ? <Txt kind="small">{`${size}kb`}</Txt> : null}
        </View>
      </Press>
      {onRemove ? (
        <Press label={`${translate('delete')}: ${name}`} style={styles.remove} onPress={onRemove}>
          <Icon name="times" size={18} color={palette.soft} />
        </Press>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: palette.line,
    borderRadius: radius.m,
    backgroundColor: palette.card,
  },
  file: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m, padding: space.s, minHeight: 64 },
  picture: { width: 44, height: 44, borderRadius: radius.s },
  text: { flex: 1 },
  remove: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
})
