import { palette, space } from '@/core/ui/look'
import {
  card,
  cards,
  cornerTab,
  cornerText,
  dark,
  dated,
  detail,
  grey,
  hairlines,
  heading,
  iconText,
  ink,
  note,
  oneLine,
  page,
  plainValue,
  portrait,
  rowButtons,
  rule,
  stateBar,
  stateChip,
  stateRoom,
} from '../looks'
import { bottom, cell, left, line, list, right, slot, top } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SW, W } from '../units'
import { timeline } from './textRows'

const atRight: Look = { textAlign: 'right' }
const badge = (position: number) => top(position, '/title', { containerStyle: cornerTab(), style: cornerText() })

/** The portrait of a person, where the list shows pictures at all. */
const ownPicture = (more: TemplateField = {}) => portrait(1, 40, { type: 'file', ...more }, '/avatar')

const label = (position: number, keys: TemplateField = {}) =>
  bottom(position, '/labelValue', {
    stylelabel: ink(13, 'regular', grey),
    valueStyle: ink(14, 'medium', dark, atRight),
    containerStyle: { paddingTop: space.s },
    ...keys,
  })

/** Lists whose rows are texts: records, dates, timelines and tables. */
export const recordRows = () => ({
  /** A table: the columns' names stand above it. */
  DVtheme1: list('DV_theme1', { ...hairlines(), titleStyle: { marginLeft: SW(8) } }, [
    cell(1, '/text', { rowItemCount: 100, style: plainValue({ textAlign: 'center' }) }),
  ]),

  /** Somebody with a portrait: a name, and facts in two columns. */
  DVtheme3: list('DV_theme3', cards(), [
    ownPicture(),
    cell(2, '/text', { style: heading() }),
    cell(3, '/text', { style: note(atRight) }),
    ...[4, 5, 6, 7, 8].map((position) =>
      cell(position, position % 2 ? '/text' : 'string/text', { style: note(position % 2 ? atRight : {}) }),
    ),
    badge(9),
  ]),

  /** The same under a calendar: a time below the portrait, and a button. */
  DvTheme5: list(
    ['DV_theme5'],
    { ...cards(), leftItemsStyle: { flexDirection: 'column-reverse', justifyContent: 'center', marginRight: space.m } },
    [
      ownPicture({ containerStyle: {} }),
      cell(2, '/text', { style: heading() }),
      cell(3, '/text', { style: note(atRight) }),
      cell(4, 'string/text', { style: note() }),
      cell(6, 'string/text', { style: note(atRight) }),
      cell(7, '/text', { style: note() }),
      cell(8, '/text', { style: note(atRight) }),
      badge(9),
      left(5, '/text', { style: ink(12, 'bold', dark, { marginTop: space.xs, textAlign: 'center', maxWidth: W(64) }) }),
      line(12, '/button', { containerStyle: { alignSelf: 'flex-end', marginTop: space.s } }),
    ],
  ),

  /** Parents that name what belongs to them below. */
  CollapseListW: list('DV_theme6', { ...cards(), bottomItemsDirection: 'col' }, [
    cell(1, '/text', { style: heading() }),
    label(2, {
      showArrowIcon: '1',
      hideShowArea: 'bottom',
      containerStyle: { paddingTop: space.s, marginTop: space.s, borderTopWidth: 1, borderTopColor: rule },
    }),
    ...[3, 4, 5, 6].map((position) => label(position)),
  ]),

  /** Names at the right, values at the left of the middle. */
  DvTheme7: list(
    'DV_theme7',
    { ...cards(), dtlButtons: rowButtons() },
    Array.from({ length: 12 }, (_, index) =>
      cell(index + 1, index === 3 || index === 5 ? 'string/description' : '/description', {
        style: index % 2 ? plainValue({ lineHeight: F(20) }) : note({ ...atRight, lineHeight: F(20) }),
      }),
    ),
  ),

  /** A record that can be opened, with its state. */
  DvTheme13: list('DV_theme13', cards(), [
    line(1, '/text', { style: note() }),
    line(2, '/text', { style: heading() }),
    line(3, '/text', { style: note() }),
    badge(4),
    right(5, '/textIcon', {
      iconname: 'chevron-right',
      labelnameshow: '0',
      mainStyle: { flexDirection: 'row-reverse' },
      iconStyle: { fontSize: F(14), color: grey },
      iconContainer: { backgroundColor: 'transparent', width: F(20), marginRight: 0 },
      textContainerStyle: { maxWidth: W(120), marginLeft: space.s },
      textStyle: note(atRight),
    }),
  ]),

  /** Work in progress: how far it is, what was said about it, and who does it. */
  WorkItemListW: list('DV_theme21', cards(), [
    line(1, '/title', { style: heading(), containerStyle: stateRoom() }),
    line(2, '', { diagramtype: 'progressLine', style: note(oneLine(13)), containerStyle: { marginTop: space.s } }),
    iconText(3, 'comment', { rowItemCount: 4 }),
    iconText(4, 'clock', { rowItemCount: 4 }),
    iconText(5, 'attachment', { rowItemCount: 4 }),
    cell(6, '/image', {
      rowItemCount: 4,
      itemWidth: W(28),
      errorimage: 'avatar',
      containerStyle: { alignSelf: 'flex-end' },
      style: { width: W(28), height: W(28), borderRadius: W(28) },
    }),
  ]),

  /** A date as on a tear-off calendar, and what happens on it. */
  DvTheme25: list(
    'DV_theme25',
    {
      ...cards(),
      leftItemsStyle: { ...dated(), flexDirection: 'column-reverse', borderStyle: 'dashed', maxWidth: '45%' },
    },
    [
      badge(1),
      left(2, '/text', { style: note({ textAlign: 'center' }) }),
      left(3, '/text', { style: ink(36, 'bold', dark, { lineHeight: F(42), textAlign: 'center' }) }),
      line(4, '/text', { style: heading() }),
      line(5, 'string/text', { style: note() }),
      line(6, 'string/text', { style: note() }),
    ],
  ),

  /** A wide table, which is moved sideways as a whole. */
  DVtheme34: list(
    'DV_theme34',
    { ...hairlines(), horizontalScroll: SW(100) < 835 ? 875 : undefined },
    [110, 90, 120, 90, 110, 105, 95, 115].map((itemWidth, index) =>
      cell(index + 1, '/text', { rowItemCount: 8, itemWidth, style: ink(13, 'bold', dark, { textAlign: 'center' }) }),
    ),
  ),

  /** Events: the date, the title, and time and place behind icons. */
  DVtheme50: list('DV_theme50', { ...cards(), leftItemsStyle: dated() }, [
    left(1, '/datesplit'),
    line(2, '/text', { style: heading() }),
    detail(3, { iconname: 'clock' }),
    detail(4, { iconname: 'location' }),
  ]),

  /** Links. */
  DVtheme63: list('DV_theme63', { bodyStyle: page(), itemStyle: card({ marginBottom: space.s }) }, [
    slot(1, 'text/description', { prefix: '•  ', style: ink(15, 'bold', dark, { lineHeight: F(20) }) }),
  ]),

  /** A timeline. */
  DVtheme66: timeline('DV_theme66'),

  /** Meetings: when and what, their state, and who comes; the week above. */
  DVtheme86: list(
    'DV_theme86',
    {
      ...cards(),
      dtlButtonShow: 'swipe',
      dtlButtons: rowButtons(),
      criterias: [
        slot(10, '/weekCalendarList', { containerStyle: { height: H(140), backgroundColor: 'transparent' } }),
      ],
    },
    [
      cell(1, '/text', { rowItemCount: 2, style: note() }),
      stateChip(2, { rowItemCount: 2, defaultdata: 'state' }),
      line(3, '/text', { style: heading() }),
      detail(4, { rowItemCount: 2, itemWidth: undefined }),
      cell(5, '', {
        rowItemCount: 2,
        containerStyle: { justifyContent: 'flex-end' },
        style: { borderColor: palette.card },
        moreCountStyle: { backgroundColor: palette.fill },
      }),
      stateBar(6, palette.warning),
    ],
  ),
})
