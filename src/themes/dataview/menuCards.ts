import { space } from '@/core/ui/look'
import { accentInk, box, card, dark, ink, note, tiles } from '../looks'
import { grid, line, top } from '../slots'
import type { TemplateField } from '../template'
import { F, H, SW, W } from '../units'

/** An icon or picture over the menu's name and a note. */
const menuSlots = (): TemplateField[] => [
  line(1, '/text', {
    style: ink(14, 'bold', dark, { lineHeight: F(18), maxHeight: F(54) }),
    containerStyle: { marginTop: space.m },
  }),
  top(2, '/icon', {
    rowItemCount: 1,
    resizeMode: 'contain',
    onPressImage: '0',
    style: { fontSize: W(22), color: accentInk() },
    containerStyle: box(W(25), H(25)),
  }),
  top(3, '/image', {
    rowItemCount: 1,
    errorimage: 'none',
    resizeMode: 'cover',
    onPressImage: '0',
    style: box(H(30), H(30)),
    containerStyle: box(H(30), H(30), { alignSelf: 'flex-start' }),
  }),
  line(4, '/text', { style: note({ lineHeight: F(16) }), containerStyle: { marginTop: space.xs } }),
]

/** Menus as cards. */
export const menuCards = () => ({
  /** Two cards to a line. */
  CardLinkW2: grid('DV_theme118', { colWidth: '50%', ...tiles() }, menuSlots()),

  /** Two lines of cards that scroll sideways together. */
  CardLinkW: grid(
    'DV_theme8',
    {
      ...tiles(),
      itemStyle: card({ marginHorizontal: 5, minHeight: W(104) }),
      rowCount: 2,
      colWidth: SW(43),
      minDataCount: 4,
    },
    menuSlots(),
  ),
})
