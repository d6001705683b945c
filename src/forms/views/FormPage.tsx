import { type ReactNode, useContext, useRef, useState } from 'react'
import { type HostInstance, type ScrollViewInstance, StyleSheet, View } from 'react-native'
import { focusField, usePlace } from '@/controls/field'
import { AboveKeyboard, FollowedScroll, gutter, KeptScroll, pageWidth, palette, useKept, useRoom } from '@/core/ui'
import { BesideContext, OpenGroupContext, type Page, PageContext } from './page'
import { scrollToView } from './scrollTo'

interface Props {
  children: ReactNode
  /** Stays in reach below what scrolls, above the keyboard. */
  foot?: ReactNode
  /** White where the template leaves that to the screen. */
  background?: string
  /** As high as its content: in a page that scrolls itself. */
  fitted?: boolean
  /** Lies over the form, whose place on its page is kept. */
  isOver?: boolean
}

/** A page of fields: they scroll, its buttons stay. */
export const FormPage = ({ children, foot, background, fitted, isOver }: Props) => {
  const scroller = useRef<ScrollViewInstance>(null)
  const content = useRef<HostInstance>(null)
  const [page] = useState<Page>(() => ({
    reveal: (view, field) => {
      if (view && content.current && scroller.current) scrollToView(view, scroller.current, content.current)
      if (field) focusField(field)
    },
  }))
  const { config } = usePlace()
  const [own] = useState({})
  const openGroup = useKept<string | undefined>(isOver ? own : config(), 'group', undefined)
  const { width } = useRoom()
  const around = useContext(BesideContext)
  const beside = fitted ? around : Math.max(0, (width - pageWidth) / 2)
  const body = (
    <PageContext.Provider value={page}>
      <OpenGroupContext.Provider value={openGroup}>
        <BesideContext.Provider value={beside}>
          <View ref={content} style={styles.content}>
            {children}
          </View>
        </BesideContext.Provider>
      </OpenGroupContext.Provider>
    </PageContext.Provider>
  )
  if (fitted) {
    return (
      <>
        {body}
        {foot}
      </>
    )
  }
  const backgroundColor = !background || background === 'transparent' ? palette.card : background
  const Scroller = isOver ? FollowedScroll : KeptScroll
  return (
    <AboveKeyboard>
      <Scroller
        ref={scroller}
        bounces={false}
        style={[styles.page, { backgroundColor }]}
        contentContainerStyle={styles.grown}
      >
        {body}
      </Scroller>
      {foot}
    </AboveKeyboard>
  )
}

export { gutter as pageGutter, pageWidth }

const styles = StyleSheet.create({
  page: { flex: 1 },
  grown: { flexGrow: 1 },
  content: { width: '100%', maxWidth: pageWidth, alignSelf: 'center', flexGrow: 1 },
})
