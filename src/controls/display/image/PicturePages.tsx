import { useLayoutEffect, useRef, useState } from 'react'
import { ScrollView, type ScrollViewInstance, StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { FontSize, Fonts } from '@/core/config'
import { translate } from '@/core/language'
import { CloseButton, Icon, Press } from '@/core/ui'
import { words } from '../words'
import type { Gallery } from './ImageViewer'
import { ZoomedPicture } from './ZoomedPicture'

/** Pictures over the whole screen, one per page. */
export default function PicturePages({ sources, start, onClose }: Gallery & { onClose: () => void }) {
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
              <ZoomedPicture
                {...{ source, width, height }}
                isSeen={index === page}
                onZoom={setZoomed}
                onClose={onClose}
              />
            ) : null}
          </View>
        ))}
      </ScrollView>
      {turn(-1, 'chevron-left', 'prev')}
      {turn(1, 'chevron-right', 'next')}
      <View style={[styles.close, { top: top + 8 }]}>
        <CloseButton color="#fff" onPress={onClose} />
      </View>
      {sources.length > 1 ? (
        <View style={[styles.count, { bottom: bottom + 16 }]}>
          {words(`${page + 1} / ${sources.length}`, styles.countText)}
        </View>
      ) : null}
    </View>
  )
}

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
