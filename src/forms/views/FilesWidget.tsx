import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { usePlace, useWatched } from '@/controls/field'
import { translate, useLanguage } from '@/core/language'
import { Button, space } from '@/core/ui'
import { addAttachments } from '../files/addFile'
import { attachmentsOf, dropAttachment, getFiles } from '../files/attachments'
import { formOf } from '../session'
import { FileCard } from './FileCard'
import { pageGutter } from './FormPage'
import { TransferLines } from './TransferLines'

const at = 'pfprocessfilewidget'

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
        <FileCard
          key={file.id ?? index}
          form={form}
          file={file}
          onRemove={file.isNew ? () => dropAttachment(form, file) : undefined}
        />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  widget: { paddingHorizontal: pageGutter, paddingVertical: space.s, gap: space.s },
})
