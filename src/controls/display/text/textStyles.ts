import { StyleSheet } from 'react-native'
import { FontSize, Fonts, Sizes } from '@/core/config'
import { fontPixel, heightPixel, setHeight, widthPixel } from '@/core/sizes'
import { pairWidth, palette, radius, shadow, touch } from '@/core/ui'

const face = (size: number, fontFamily: string, color: string) => ({ fontSize: size, fontFamily, color })

/** What texts look like where the field's own styles say nothing else. */
export const textStyles = StyleSheet.create({
  default: { ...face(FontSize[13], Fonts.nunito, palette.ink), flexShrink: 1, minWidth: 0, maxWidth: '100%' },
  title: { ...face(FontSize[20], Fonts.nunitoBold, palette.ink), textAlign: 'left' },
  description: face(FontSize[13], Fonts.nunito, palette.faint),
  label: face(FontSize[12], Fonts.nunitoMedium, palette.faint),
  value: { ...face(FontSize[15], Fonts.nunitoMedium, palette.ink), flexShrink: 1, maxWidth: '100%' },
  /** A value ends where its column does. */
  boxed: { maxWidth: '100%' },
  inLine: { flexDirection: 'row', alignItems: 'center' },
  link: { minHeight: 44, justifyContent: 'center', flexShrink: 1 },
  icon: { fontSize: FontSize[13], marginRight: widthPixel(6) },
  disc: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.fill,
  },
  // Easier to hit than the disc, which stays in line with those that cannot be pressed.
  pressedDisc: {
    minHeight: touch,
    marginVertical: -6,
    marginHorizontal: -6,
    paddingHorizontal: 6,
    justifyContent: 'center',
  },
  reachable: { minHeight: touch, justifyContent: 'center' },
  besideDisc: { flexShrink: 1, marginLeft: 15 },
  pushedApart: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', gap: widthPixel(8) },
  close: { justifyContent: 'flex-start' },
  closeName: { width: '50%', maxWidth: pairWidth / 2 },
  /** A long value makes room for the label, not the label for it. */
  name: { flexShrink: 0, maxWidth: '50%', color: palette.soft },
  card: {
    flexDirection: 'row',
    overflow: 'hidden',
    borderRadius: 5,
    backgroundColor: palette.card,
    ...shadow.card,
  },
  /** A ground that no template has given its room. */
  band: { padding: widthPixel(10), borderRadius: radius.m },
  strip: { width: Sizes[10], marginRight: widthPixel(10) },
  inCard: { flexShrink: 1, paddingVertical: heightPixel(8), paddingRight: widthPixel(8) },
  grown: { flexGrow: 1 },
  timeLine: { width: 1, minHeight: heightPixel(40), flexGrow: 1, alignSelf: 'center', backgroundColor: palette.line },
  more: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: widthPixel(10),
    marginTop: Sizes[30],
    padding: widthPixel(10),
    borderRadius: radius.m,
    backgroundColor: palette.card,
  },
  moreText: { flex: 1, fontSize: fontPixel(14), fontFamily: Fonts.nunitoBold },
  moreButton: { minWidth: widthPixel(90), minHeight: 44, paddingHorizontal: widthPixel(8) },
  date: { alignItems: 'center' },
  dateSmall: face(FontSize[12], Fonts.nunito, palette.ink),
  dateLarge: { ...face(fontPixel(36), Fonts.nunitoBold, palette.ink), lineHeight: fontPixel(42) },
  now: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', width: '100%' },
  nowText: { ...face(FontSize[12], Fonts.nunitoBold, palette.ink), flexShrink: 1 },
  nowTime: face(setHeight(4.02), Fonts.nunitoBold, palette.ink),
})
