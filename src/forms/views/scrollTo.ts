import type { HostInstance, ScrollViewInstance } from 'react-native'

/** Room that is left above what is scrolled to. */
const margin = 90

export const scrollToView = (view: HostInstance, scroller: ScrollViewInstance, content: HostInstance) =>
  view.measureLayout(content, (_, y) => scroller.scrollTo({ y: Math.max(0, y - margin), animated: true }))
