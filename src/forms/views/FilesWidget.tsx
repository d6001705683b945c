import { useEffect } from 'react'
import { Image, StyleSheet, View } from 'react-native'
import { usePlace, useWatched } from '@/controls/field'
import { pictureSource } from '@/core/files'
import { translate, useLanguage } from '@/core/language'
import type { AttachmentRecord } from '@/core/types'
import { Button, Icon, Press, palette, pictures, radius, space, Txt, touch } from '@/core/ui'
import { addAttachments } from '../files/addFile'
import { attachmentsOf, dropAttachment, getFiles } from '../files/attachments'
import { viewAttachment } from '../files/showFile'
import { type FormSession, formOf } from '../session'
import { pageGutter } from './FormPage'
import { TransferLines } from './TransferLines'

const at = 'pfprocessfilewidget'

const sizeOf = ({ filesize, size }: AttachmentRecord) => filesize || (size && Math.ceil(Number(size) / 1024)) || ''

const FileCard = ({ form, file }: { form: FormSession; file: AttachmentRecord }) => {
  const name = String(file.filename ?? file.name ?? '')
  const size = sizeOf(file)
  const isPath = !String(file.physicalpath ?? '').endsWith('/null')
  return (
    <View style={styles.card}>
      <Press style={styles.file} onPress={() => viewAttachment(form, file)}>
        <Image
          alt=""
          source={(isPath && pictureSource(file.physicalpath)) || pictures['noimage.png']}
          style={styles.picture}
        />
        <View style={styles.text}>
          <Txt numberOfLines={2}>{name}</Txt>
          {size ? <Txt kind="small">{`${size}kb`}</Txt> : null}
        </View>
      </Press>
      {file.isNew ? (
        <Press
          label={`${translate('delete')}: ${name}`}
          style={styles.remove}
          onPress={() => dropAttachment(form, file)}
        >
          <Icon name="times" size={18} color={palette.soft} />
        </Press>
      ) : null}
    </View>
  )
}

/** The files of the form's record, and the way to more. */
export const FilesWidget = () => {
  useLanguage()
  const { config } = usePlace()
  const form = formOf(config())
  const files = useWatched(() => attachmentsOf(form))
  useWatched(() => files.length)
  useEffect(() => {
    void getFiles(form)
  }, [])
  return (
    <View style={[styles.widget, config().widget?.fileStyle]}>
      <Button
        kind="secondary"
        icon="paperclip"
        title={translate('attachFile')}
        onPress={() => addAttachments(form, at, true)}
      />
      <TransferLines at={at} />
      {files.map((file, index) => (
        <FileCard key={file.id ?? index} form={form} file={file} />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  widget: { paddingHorizontal: pageGutter, paddingVertical: space.s, gap: space.s },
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
