import { type HostInstance, Platform, type ScrollViewInstance, TextInput } from 'react-native'

/** Room that is left above what is scrolled to. */
const margin = 90

export const scrollToView = (view: HostInstance, scroller: ScrollViewInstance, content: HostInstance) =>
  view.measureLayout(content, (_, y) => scroller.scrollTo({ y: Math.max(0, y - margin), animated: true }))

/** When a keyboard takes room from the page, iPhones leave a field of several lines behind it. */
export const keepFocusInSight = (scroller: ScrollViewInstance, content: HostInstance) => {
  const field = Platform.OS === 'ios' && TextInput.State.currentlyFocusedInput()
  if (!field) return
  scroller.measureInWindow((_x, top, _width, room) =>
    field.measureInWindow((_left, y, _wide, height) => {
      if (y + height > top + room) scrollToView(field, scroller, content)
    }),
  )
}
