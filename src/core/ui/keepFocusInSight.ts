import { Platform, type ScrollViewInstance, TextInput } from 'react-native'

/** Room that is left above the field. */
const margin = 90

/** When a keyboard takes room from the page, iPhones leave a field of several lines behind it. */
export const keepFocusInSight = (scroller: ScrollViewInstance) => {
  const field = Platform.OS === 'ios' && TextInput.State.currentlyFocusedInput()
  const content = field && scroller.getInnerViewRef()
  if (!field || !content) return
  scroller.measureInWindow((_x, top, _width, room) =>
    field.measureInWindow((_left, y, _wide, height) => {
      if (y + height <= top + room) return
      field.measureLayout(content, (_, at) => scroller.scrollTo({ y: Math.max(0, at - margin), animated: true }))
    }),
  )
}
