import { useLayoutEffect, useRef, useState } from 'react'
import {
  type ImageSourcePropType,
  ScrollView,
  type ScrollViewInstance,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { FontSize, Fonts } from '@/core/config'
import { appDialog } from '@/core/dialogs'
import { pictureSource } from '@/core/files'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import type { AttachmentRecord, Dict, FieldMeta } from '@/core/types'
import { CloseButton, Icon, Layer, Press, pictures } from '@/core/ui'
import { asList } from '@/core/values'
import { endViewTime } from '@/session'
import { words } from '../words'
import { ZoomedPicture } from './ZoomedPicture'

interface Gallery {
  sources: ImageSourcePropType[]
  start: number
}
const gallery = appDialog<Gallery>()

/** Lists hold the small copies of pictures; the server has larger ones beside them. */
const larger = (path: string) => path.replace('_sm', '_mid')

const sourceOf = (path: unknown) =>
  pictureSource(typeof path === 'string' ? larger(path) : path) ?? pictures['unnamed.png']

/**
 * Opens pictures over the screen: those of all rows, of the files added to the open record, or the one at the path.
 * Each row has its page, so that its number is the page's.
 */
const show = (
  rows: Dict[] | Dict | null | undefined,
  field?: FieldMeta | null,
  index: number | string = 0,
  path?: unknown,
  added?: boolean,
) => {
  const paths = Array.isArray(rows)
    ? rows.map((row) => row[String(field?.paramrealpath).toLowerCase()])
    : added
      ? asList<AttachmentRecord>(globValue.uploadedfiles).map((file) => file.physicalpath)
      : [path]
  const start = Math.min(Math.max(0, Math.trunc(Number(index)) || 0), paths.length - 1)
  if (paths.length) gallery.open({ sources: paths.map(sourceOf), start })
}

const hide = () => {
  gallery.close()
  endViewTime()
}

const Pages = ({ sources, start }: Gallery) => {
  const { width, height } = useWindowDimensions()
  const { top, bottom } = useSafeAreaInsets()
  const [page, setPage] = useState(start)
  const [zoomed, setZoomed] = useState(false)
  const pages = useRef<ScrollViewInstance>(null)
  const turnTo = (next: number, animated = true) => pages.current?.scrollTo({ x: next * width, animated })
  // Browsers know no first offset, and a turned phone has wider pages.
  useLayoutEffect(() => turnTo(page, false), [width])
  const turn = (by: 1 | -1, icon: string, label: string) =>
    sources[page + by] ? (
      <Press
        label={translate(label)}
        style={[styles.turn, by < 0 ? { left: 8 } : { right: 8 }]}
        onPress={() => turnTo(page + by)}
      >
        <Icon name={icon} color="#fff" />
      </Press>
    ) : null
  return (
    <View style={styles.window}>
      <ScrollView
        ref={pages}
        horizontal
        pagingEnabled
        scrollEnabled={!zoomed}
        showsHorizontalScrollIndicator={false}
        contentOffset={{ x: start * width, y: 0 }}
        scrollEventThrottle={50}
        onScroll={({ nativeEvent }) => setPage(Math.round(nativeEvent.contentOffset.x / width))}
      >
        {sources.map((source, index) => (
          // Pages that nobody turned to are not loaded.
          <View key={index} style={{ width, height }}>
            {Math.abs(index - page) < 2 ? (
              <ZoomedPicture {...{ source, width, height }} isSeen={index === page} onZoom={setZoomed} onClose={hide} />
            ) : null}
          </View>
        ))}
      </ScrollView>
      {turn(-1, 'chevron-left', 'prev')}
      {turn(1, 'chevron-right', 'next')}
      <View style={[styles.close, { top: top + 8 }]}>
        <CloseButton color="#fff" onPress={hide} />
      </View>
      {sources.length > 1 ? (
        <View style={[styles.count, { bottom: bottom + 16 }]}>
          {words(`${page + 1} / ${sources.length}`, styles.countText)}
        </View>
      ) : null}
    </View>
  )
}

const Host = () => {
  const content = gallery.useContent()
  return content ? (
    <Layer place="full" shade="#000" label={translate('picture')} onClose={hide}>
      <Pages {...content} />
    </Layer>
  ) : null
}

/** The one full-screen view of pictures. */
export const ImageViewer = Object.assign(Host, { show, hide })

const styles = StyleSheet.create({
  window: { flex: 1, backgroundColor: '#000' },
  turn: {
    position: 'absolute',
    top: '50%',
    width: 44,
    height: 44,
    marginTop: -22,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(70, 70, 70, 0.6)',
  },
  close: { position: 'absolute', right: 8, borderRadius: 22, backgroundColor: 'rgba(70, 70, 70, 0.6)' },
  count: {
    position: 'absolute',
    alignSelf: 'center',
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 12,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  countText: { color: '#fff', fontSize: FontSize[13], fontFamily: Fonts.nunitoMedium },
})
