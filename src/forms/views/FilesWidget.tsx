import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { usePlace, useWatched } from '@/controls/field'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Button, space } from '@/core/ui'
import { addAttachments } from '../files/addFile'
import { filesGroup as at, attachmentsOf, dropAttachment, filesOf, getFiles } from '../files/attachments'
import { complaintAt } from '../missing'
import { formOf } from '../session'
import { Complaint } from './FieldCell'
import { FileCard } from './FileCard'
import { pageGutter } from './FormPage'
import { TransferLines } from './TransferLines'

/** The files of the form's record, and the way to more. */
export const FilesWidget = ({ group }: { group: FieldMeta }) => {
  useLanguage()
  const { config } = usePlace()
  const form = formOf(config())
  useWatched(() => attachmentsOf(form))
  useWatched(() => form.now.filesData)
  const files = filesOf(form)
  const complaint = useWatched((place) => complaintAt(place, group))
  useEffect(() => {
    void getFiles(form)
  }, [])
  return (
    <View style={[styles.widget, config().widget?.fileStyle]}>
      <Button
        kind="secondary"
        icon="paperclip"
        title={translate('attachFile')}
        onPress={() => addAttachments(form, { at: () => at }, true)}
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
      {complaint ? <Complaint text={complaint} /> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  widget: { paddingHorizontal: pageGutter, paddingVertical: space.s, gap: space.s },
})
