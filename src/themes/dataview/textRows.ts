import { gutter, space } from '@/core/ui/look'
import { glassChoice, glassInput } from '../bandFields'
import {
  accentInk,
  amount,
  card,
  cards,
  chevron,
  cornerTab,
  cornerText,
  dark,
  dated,
  detail,
  grey,
  ground,
  hairlines,
  heading,
  ink,
  oneLine,
  page,
  rowButtons,
} from '../looks'
import { type Code, cell, left, line, list, right, slot, top } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SH, SW, W } from '../units'

/** Parts of a row that is as wide as the page. */
const inPage: Look = { marginHorizontal: gutter, marginTop: space.l }

const datedSlots = (): TemplateField[] => [
  left(1, '/datesplit'),
  top(2, '/title', { containerStyle: cornerTab(), style: cornerText() }),
  line(3, '/text', { style: heading() }),
  line(4, '/text', { style: ink(14, 'regular', grey, { lineHeight: F(18), maxHeight: F(36) }) }),
]

/** On the gradient: from one day to another, half the line each, and a text to search for. */
export const periodFilters = (from: number, to: number, search: number) => ({
  criteriaGradient: '1' as const,
  criterias: [
    ...[from, to].map((position) => slot(position, 'date', { ...glassChoice(), rendertype: '', columnwidth: '50' })),
    slot(search, '', { ...glassInput(), rendertype: '' }),
  ],
})

/** A timeline: the date as a coloured pill on a line. */
export const timeline = (code: Code) =>
  list(
    code,
    {
      criteriaGradient: '1',
      // The row's colour is the pill's.
      rowcolorBackground: '0',
      bodyStyle: page({ backgroundColor: '#fff' }),
      // Nothing stands between the rows: the line goes through.
      itemStyle: card({ borderRadius: 0, padding: 0, paddingBottom: space.s, marginBottom: 0 }),
      leftItemsStyle: { alignItems: 'stretch' },
    },
    [
      left(1, 'text/rowColorTimeLineText', {
        defaultdata: 'огноо',
        style: ink(16, 'bold', '#fff', { height: F(20), lineHeight: F(20) }),
        containerStyle: {
          paddingHorizontal: W(10),
          paddingVertical: H(5),
          borderRadius: 20,
          backgroundColor: '#FC5E7D',
          borderColor: '#fff',
          borderWidth: 3,
          maxWidth: SW(50),
        },
      }),
      line(2, 'text/description', { defaultdata: 'хоосон', style: ink(16, 'bold', dark, { marginLeft: W(10) }) }),
      line(3, 'text', {
        defaultdata: 'хоосон',
        style: ink(14, 'regular', grey, { marginTop: H(2), marginLeft: W(10) }),
      }),
    ],
  )

/** Lists whose rows are texts, dates and states. */
export const textRows = () => ({
  /** The history of a record's states: who, when, and the state as a tab in the corner. */
  DVtheme112: list(
    'DV_theme112',
    {
      renderNoPositionFields: '0',
      collapsible: '0',
      dtlButtonShow: 'swipe',
      dtlButtons: rowButtons(),
      ...cards(),
    },
    [
      line(1, '/text', { style: ink(13, 'regular', grey) }),
      line(2, '/text', { style: ink(16, 'bold', dark, { marginVertical: 2 }) }),
      line(3, '/text', { style: ink(13, 'regular', grey) }),
      top(4, '/title', { emptyDataHide: true, containerStyle: cornerTab(), style: cornerText() }),
      ...[5, 6].map((position) => line(position, '/text', { style: ink(15, 'medium', dark, { marginTop: 2 }) })),
    ],
  ),

  /** A bold line over three grey ones. */
  DvTheme45: list('DV_theme45', cards({ height: '100%' }), [
    line(1, 'text/text', { style: ink(16, 'bold', dark) }),
    line(2, 'text/text', { style: ink(13, 'regular', grey, { marginTop: H(2) }) }),
    detail(3),
    detail(4),
  ]),

  /** A menu: one text and a chevron. */
  DVtheme67: list(
    'DV_theme67',
    {
      bodyStyle: page({ minHeight: SH(93) }),
      itemStyle: card({ minHeight: H(56), justifyContent: 'center' }),
    },
    [line(1, 'text/text', { style: ink(16, 'medium', dark, { lineHeight: F(20) }) }), chevron(2)],
  ),

  DVtheme76: timeline('DV_theme76'),

  /** Rows parted by a hairline; phone and date behind icons. */
  DVtheme77: list('DV_theme77', hairlines(), [
    line(1, 'text/text', { style: ink(13, 'regular', grey) }),
    line(2, 'text/text', { style: ink(16, 'bold', dark, { marginVertical: H(2) }) }),
    ...['phoneNumber', 'огноо'].map((defaultdata, index) =>
      detail(index + 3, { defaultdata, iconStyle: { color: accentInk() } }),
    ),
  ]),

  /** One record fills the screen: a question, one choice, several choices and a free answer. */
  DVtheme78: list(
    'DV_theme78',
    {
      renderNoPositionFields: '0',
      bodyStyle: page({ paddingHorizontal: 0, width: '100%' }),
      itemStyle: { width: '100%', minHeight: SH(70), paddingBottom: space.l },
    },
    [
      line(1, 'text/text', {
        style: ink(22, 'robotoBold', dark),
        containerStyle: { backgroundColor: '#fff', paddingHorizontal: gutter, paddingVertical: H(10) },
      }),
      slot(2, 'text/text', { rowItemCount: 1, style: ink(14, 'roboto', dark), containerStyle: inPage }),
      slot(3, '/radio', { rowItemCount: 1, mainStyle: inPage }),
      slot(4, '/checkbox', { rowItemCount: 1, containerStyle: inPage }),
      slot(5, '/input', {
        rowItemCount: 1,
        style: ink(16, 'regular', dark, {
          backgroundColor: '#fff',
          borderRadius: H(10),
          borderWidth: 0,
          padding: H(10),
          height: H(248),
        }),
        containerStyle: inPage,
      }),
    ],
  ),

  /** Two lines of text and a figure on the right. */
  DvTheme81: list(
    'DV_theme81',
    {
      renderNoPositionFields: '0',
      bodyStyle: page(),
      itemStyle: card({ minHeight: H(66), justifyContent: 'center' }),
      rightItemsStyle: { maxWidth: '50%' },
    },
    [
      line(1, 'text/text', { style: heading() }),
      line(2, '/text', { style: ink(14, 'regular', grey, { marginTop: 2, ...oneLine(14) }) }),
      right(3, '/text', {
        style: amount(oneLine(16)),
      }),
    ],
  ),

  /** Captioned values, two to a line. */
  DvTheme82: list('DV_theme82', { renderNoPositionFields: '0', ...hairlines() }, [
    ...(['text/string', '/string', '/string'] as const).map((kind, index) =>
      cell(index + 1, kind, {
        stylelabel: ink(12, 'regular', grey, { lineHeight: F(16) }),
        style: ink(14, 'medium', dark, { lineHeight: F(20) }),
        ...(index === 2 && { mainStyle: { marginTop: space.m } }),
      }),
    ),
    cell(4, '/text', {
      style: ink(14, 'medium', dark, { lineHeight: F(20) }),
      containerStyle: { marginTop: space.m + F(16) },
    }),
  ]),

  /** Events: the date at the left, the title, and time, place and people behind icons. */
  DVtheme83: list(
    'DV_theme83',
    {
      dtlButtonShow: 'swipe',
      dtlButtons: rowButtons(),
      criterias: [
        slot(10, '/weekCalendarList', {
          containerStyle: { height: H(140), backgroundColor: 'transparent', marginBottom: 20 },
        }),
      ],
      ...cards({ height: '100%' }),
      leftItemsStyle: dated(),
    },
    [
      left(1, '/datesplit'),
      line(2, '/text', {
        style: heading(),
      }),
      detail(3, { iconname: 'clock' }),
      detail(4, { iconname: 'location' }),
      top(5, '/title', { containerStyle: cornerTab(), style: cornerText() }),
      detail(6, { iconname: 'user', itemWidth: undefined }),
      cell(7, '', { itemWidth: 'auto', style: { borderColor: ground }, moreCountStyle: { backgroundColor: ground } }),
    ],
  ),

  /** Dated rows: the state in the corner, a title, a description and three small texts. */
  DVtheme89: list('DV_theme89', { filterInputType: '2', ...cards({ height: '100%' }), leftItemsStyle: dated() }, [
    ...datedSlots(),
    ...[5, 6, 7].map((position) => detail(position, { rowItemCount: 3 })),
  ]),

  /** The same under two date filters and a search field on the gradient. */
  DVtheme90: list(
    'DV_theme90',
    {
      ...periodFilters(10, 11, 2),
      filterInputType: '2',
      ...cards({ height: '100%' }),
      leftItemsStyle: dated(),
    },
    [...datedSlots(), detail(5, { defaultdata: '' }), detail(6)],
  ),

  /** Two captions over two figures. */
  DVtheme97: list(
    'DV_theme97',
    {
      bodyStyle: page({ backgroundColor: '#FFFFFF' }),
      itemStyle: card({ backgroundColor: ground }),
    },
    [
      ...[1, 2].map((position) =>
        cell(position, 'text', { rowItemCount: 2, style: ink(14, 'bold', grey, { textAlign: 'center' }) }),
      ),
      ...[3, 4].map((position) =>
        cell(position, 'text', {
          rowItemCount: 2,
          style: ink(18, 'bold', dark, { textAlign: 'center', marginTop: H(5) }),
        }),
      ),
    ],
  ),

  /** One bold line under a tab in the corner. */
  DVtheme100: list('DV_theme100', cards({ height: '100%' }), [
    top(1, '/text', {
      rowItemCount: 1,
      containerStyle: cornerTab(),
      style: cornerText(),
    }),
    line(2, '/text', { style: ink(16, 'bold', dark) }),
  ]),

  /** An indicator: a ring, and beside it a title, a large figure and the customer. */
  DVtheme120: list(
    'DV_theme120',
    {
      ...cards(),
      // The row's colour is the ring's.
      rowcolorBackground: '0',
      leftItemsStyle: { marginRight: space.m },
    },
    [
      line(1, 'text', { defaultdata: 'Үр өгөөж', style: ink(16, 'bold', dark, { lineHeight: F(22) }) }),
      left(2, 'chart/circleChartInsideValue', {
        width: H(90),
        height: H(90),
        radius: H(40),
        labelStyle: { left: '23%', top: '50%' },
      }),
      line(3, 'text/string', {
        defaultdata: '0',
        stylelabel: ink(14, 'regular', grey),
        style: ink(22, 'bold', accentInk(), { lineHeight: F(28), maxHeight: F(56) }),
        mainStyle: { marginTop: space.xs },
      }),
      line(4, 'label/text', { defaultdata: 'Харилцагч ?', style: ink(13, 'regular', grey) }),
    ],
  ),
})
