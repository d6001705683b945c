import { StyleSheet } from 'react-native'
import { gutter, pageWidth, palette, space } from '@/core/ui'

/** What stays in reach below a page: a bar over its whole width, with buttons in a line as wide as the page's content. */
export const foot = StyleSheet.create({
  // A double press marks no text.
  bar: { backgroundColor: palette.card, boxShadow: '0 -1px 4px rgba(31, 41, 51, 0.10)', userSelect: 'none' },
  page: { width: '100%', maxWidth: pageWidth, alignSelf: 'center' },
  row: {
    width: '100%',
    maxWidth: pageWidth,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: gutter,
    paddingVertical: space.s,
  },
})
