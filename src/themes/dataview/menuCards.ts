import { Colors } from '@/core/config'
import { space } from '@/core/ui/look'
import { box, card, dark, grey, ground, ink } from '../looks'
import { grid, line, top } from '../slots'
import { F, H, SW, W } from '../units'

/** Menus as cards. */
export const menuCards = () => ({
  /** Two cards to a line: an icon or picture over the menu's name and a note. */
  CardLinkW2: grid(
    'DV_theme118',
    {
      colWidth: SW(47),
      itemStyle: card({ minHeight: W(100), width: SW(44.5), marginRight: SW(1) }),
      bodyStyle: { backgroundColor: ground, width: SW(100), marginTop: H(10), paddingHorizontal: SW(2) },
      titleStyle: { marginLeft: W(10) },
    },
    [
      line(1, '/text', {
        style: ink(14, 'bold', dark, { lineHeight: F(18), maxHeight: F(54) }),
        containerStyle: { marginTop: space.m },
      }),
      top(2, '/icon', {
        rowItemCount: 1,
        resizeMode: 'contain',
        onPressImage: '0',
        style: { fontSize: W(22), color: Colors.DEFAULT_COLOR },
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
      line(4, '/text', {
        style: ink(12, 'medium', grey, { lineHeight: F(16) }),
        containerStyle: { marginTop: space.xs },
      }),
    ],
  ),
})
