import { ScrollView, StyleSheet, View } from 'react-native'
import { FontSize, Fonts, Sizes } from '@/core/config'
import { nameOfFile, pictureSource } from '@/core/files'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { widthPixel } from '@/core/sizes'
import type { AttachmentRecord, FieldMeta } from '@/core/types'
import { gutter, Icon, Press, palette, pictures } from '@/core/ui'
import { filesIn, openFiles } from '../../abilities/files'
import { FieldLabel } from '../../field/FieldLabel'
import { fieldTestID, readField, usePlace } from '../../field/place'
import { toEdges } from '../../field/toEdges'
import { useFieldState, useWatched } from '../../field/useField'
import { FilePicture } from './FilePicture'

const sourceOf = ({ physicalpath, fileextension }: AttachmentRecord) =>
  fileextension === 'mp3' ? pictures['audio.png'] : pictureSource(physicalpath)

/** The files that were added to the record, and the way to add one. */
export const MultiFile = ({ item }: { item: FieldMeta }) => {
  const place = usePlace()
  const state = useFieldState(item)
  const given = useWatched((place) =>
    place.kind === 'listRow' ? readField(place, item) : (place.values?.() ?? globValue).uploadedfiles,
  )
  const files = filesIn(given)
  useWatched(() => files.length)
  // Rows of a list only show their files.
  const handle = state.editable && place.kind !== 'listRow' ? place.file?.bind(place) : undefined
  const isWide = !!toEdges(place, item).outside
  return (
    <View testID={fieldTestID(place, item)} style={item.containerStyle}>
      <FieldLabel field={item} state={state} style={[styles.label, item.labelStyle]} />
      <View style={styles.line}>
        {handle ? (
          <Press label={translate('attachFile')} style={[styles.tile, styles.add]} onPress={() => handle(item, 'pick')}>
            <Icon name="plus" size={24} color="#7B8794" />
          </Press>
        ) : null}
        <ScrollView
          horizontal
          keyboardShouldPersistTaps="handled"
          showsHorizontalScrollIndicator={false}
          style={isWide && styles.strip}
          contentContainerStyle={[styles.files, isWide && styles.toEnd]}
        >
          {files.map((file, index) => {
            const name = nameOfFile(file.filename ?? file.name)
            return (
              <View key={file.id ?? index}>
                <Press
                  label={name}
                  disabled={file.fileextension === 'mp3'}
                  onPress={() => void openFiles(place, files, file)}
                >
                  <FilePicture
                    source={sourceOf(file)}
                    style={[styles.tile, { borderRadius: item.style?.borderRadius ?? 7 }]}
                  />
                </Press>
                {/* What the record has already is not taken away here. */}
                {handle && file.isNew ? (
                  <Press
                    label={`${translate('delete')}: ${name}`}
                    hitSlop={8}
                    style={styles.remove}
                    onPress={() => handle(item, 'remove', file)}
                  >
                    <Icon name="times" size={11} color="#fff" />
                  </Press>
                ) : null}
              </View>
            )
          })}
        </ScrollView>
      </View>
    </View>
  )
}

const size = widthPixel(60)
const styles = StyleSheet.create({
  label: { marginBottom: 6, fontFamily: Fonts.nunito, fontSize: FontSize[13], color: '#585858' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: Sizes[75] },
  // It begins beside the way to add one.
  strip: { marginRight: -gutter },
  files: { gap: 12, paddingVertical: 8, paddingRight: 8 },
  toEnd: { paddingRight: gutter },
  tile: { width: size, height: size, borderRadius: 7 },
  add: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: '#a0a0a0',
  },
  remove: {
    position: 'absolute',
    top: -8,
    right: -8,
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.danger,
  },
})
