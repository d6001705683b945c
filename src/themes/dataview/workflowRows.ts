import { palette, radius, space, touch } from '@/core/ui/look'
import {
  accentInk,
  card,
  cards,
  cornerTab,
  cornerText,
  dark,
  dated,
  detail,
  grey,
  heading,
  ink,
  note,
  oneLine,
  page,
  plainValue,
  portrait,
  rule,
} from '../looks'
import { cell, left, line, list, right, top, view } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, W } from '../units'
import { periodFilters } from './textRows'

/** The state in the corner of the card, in its own colour. */
const state = (position: number, keys: TemplateField = {}) =>
  top(position, '/title', { containerStyle: cornerTab(), style: cornerText(), ...keys })

/** A caption over its figure. */
const figure = (position: number, keys: TemplateField = {}) =>
  cell(position, '/string', {
    stylelabel: ink(12, 'regular', grey, { lineHeight: F(16) }),
    style: ink(14, 'extraBold', dark, { lineHeight: F(20) }),
    mainStyle: { marginTop: space.s },
    ...keys,
  })

const period = (position: number, keys: TemplateField) =>
  cell(position, 'text/text', { itemWidth: 'auto', style: note({ marginRight: space.xs }), ...keys })
/** A parent, or a child: its name, and from when to when. */
const withPeriod = (): TemplateField[] => [
  line(1, '/text', { style: heading() }),
  period(2, { defaultdata: 'Эхлэх огноо', containerStyle: { marginTop: space.xs } }),
  period(3, {
    rendertype: 'description',
    prefix: '-> ',
    defaultdata: 'Дуусах огноо',
    containerStyle: { marginTop: space.xs },
  }),
]

const noTime = '__:__'
/** Beginning and end, each behind its own caption. */
const times = (keys: TemplateField): TemplateField[] => {
  const value = ink(14, 'bold', dark, oneLine(14))
  const caption = ink(12, 'regular', grey, oneLine(12))
  const row: Look = { flexDirection: 'row', alignItems: 'center', gap: space.xs }
  return [
    cell(4, 'text/labelValue', {
      itemWidth: 'auto',
      defaultdata: noTime,
      showDots: '0',
      stylelabel: caption,
      valueStyle: value,
      containerStyle: { ...row, justifyContent: 'flex-start', marginTop: space.s, marginRight: space.s },
      ...keys,
    }),
    cell(5, 'text/textIconLabel', {
      itemWidth: 'auto',
      defaultdata: noTime,
      iconname: 'arrow-right',
      iconStyle: { color: grey, fontSize: F(12) },
      iconContainer: { width: 'auto', height: 'auto', borderRadius: 0, backgroundColor: 'transparent' },
      labelStyle: caption,
      valueStyle: value,
      textContainerStyle: { ...row, marginLeft: space.s },
      mainStyle: { marginTop: space.s },
      ...keys,
    }),
  ]
}

/** Dated and scheduled rows, rows with a state, and parents whose children open in place. */
export const workflowRows = () => ({
  /** People with a mark on their portrait and four figures. */
  DVtheme122: list(
    'DV_theme122',
    { ...periodFilters(10, 11, 3), ...cards(), leftItemsStyle: { alignSelf: 'flex-start' } },
    [
      portrait(1, 40, { errorimage: 'avatar' }, 'image'),
      left(2, 'text/text', {
        style: ink(11, 'bold', palette.success, { textAlign: 'center', ...oneLine(11) }),
        containerStyle: {
          position: 'absolute',
          top: W(26),
          left: W(26),
          minWidth: W(18),
          maxWidth: W(34),
          borderWidth: 1,
          borderColor: palette.success,
          borderRadius: W(18),
          backgroundColor: palette.card,
          zIndex: 1,
        },
      }),
      line(3, 'text/text', { style: heading() }),
      line(4, 'label/text', { style: note() }),
      ...[5, 6, 7, 8].map((position) => figure(position, { datatype: 'label' })),
    ],
  ),

  /** A month, and the figures of it. */
  DVtheme124: list('DV_theme124', { ...cards(), leftItemsStyle: dated() }, [
    left(1, '/yearMonthText'),
    line(2, '/text', { style: heading() }),
    ...[3, 4, 5, 6, 7, 8].map((position) => figure(position)),
  ]),

  /** A day, and the figures of it, between two days. */
  DVtheme126: list('DV_theme126', { ...periodFilters(10, 11, 2), ...cards(), leftItemsStyle: dated() }, [
    left(1, '/datesplit'),
    line(2, '/text', { style: heading() }),
    ...[3, 4, 5, 6, 7, 8].map((position) => figure(position)),
  ]),

  /** A day, a state, and up to eight lines that say more. */
  DVtheme127: list(
    'DV_theme127',
    {
      ...periodFilters(15, 16, 3),
      filterInputType: '2',
      renderNoPositionFields: '0',
      ...cards({ minHeight: '100%' }),
      leftItemsStyle: dated(),
    },
    [
      left(1, '/datesplit'),
      state(2),
      line(3, '/text', { style: heading() }),
      ...[4, 5, 6, 7, 8, 9, 10, 11].map((position) =>
        detail(position, { rowItemCount: 1, datatype: position === 4 ? undefined : 'text' }),
      ),
    ],
  ),

  /** Parents: a press shows their children below them. */
  DVtheme142: list('DV_theme142', { subWidget: 'DV_theme143', renderNoPositionFields: '0', ...cards() }, [
    ...withPeriod(),
    state(4),
    right(5, 'image/icon', { iconname: 'chevron-right', style: { fontSize: F(14), color: grey } }),
  ]),

  /** Their children, a step to the right. */
  DVtheme143: list(
    'DV_theme143',
    {
      renderNoPositionFields: '0',
      bodyStyle: page({ paddingLeft: space.xl, paddingBottom: space.xs }),
      itemStyle: { ...card({ marginBottom: space.s }), activeColor: '#7285CF' },
    },
    withPeriod(),
  ),

  /** A state, a text and what is said about it. */
  DVtheme145: list('DV_theme145', { renderNoPositionFields: '0', ...cards() }, [
    state(1, {
      datatype: 'text',
      containerStyle: cornerTab({ backgroundColor: palette.soft }),
      style: cornerText(palette.soft),
    }),
    line(2, 'text/text', { style: heading() }),
    line(3, 'text/description', { style: note({ marginTop: space.xs }) }),
  ]),

  /** Hours: a large figure, its unit, and from when to when. */
  DVtheme161: list('DV_theme161', { ...cards(), leftItemsStyle: dated() }, [
    left(1, 'text/text', { style: ink(26, 'robotoBold', dark, { lineHeight: F(32), textAlign: 'center' }) }),
    left(2, 'text/text', { style: ink(18, 'roboto', grey, { lineHeight: F(24), textAlign: 'center' }) }),
    state(3),
    line(4, 'text/text', { style: heading() }),
    detail(5, { defaultIconName: 'calendar', valueLength: 5 }),
    detail(6, { defaultIconName: 'arrow-right', valueLength: 5 }),
  ]),

  /** A day's plan: when it begins and ends. */
  DVtheme162: list('DV_theme162', { ...cards(), leftItemsStyle: dated() }, [
    left(1, 'text/datesplit'),
    state(2),
    line(3, 'text/text', { style: heading() }),
    ...times({ valueLength: 5 }),
  ]),

  /** The same with a picture in the place of the day. */
  DVtheme163: list('DV_theme163', { ...cards(), leftItemsStyle: dated() }, [
    left(1, 'image/image', {
      errorimage: 'defaultimage',
      style: { width: W(60), height: W(60), borderRadius: radius.m },
    }),
    state(2),
    line(3, 'text/text', { style: heading() }),
    ...times({ showDots: undefined }),
  ]),

  /** Work in hand: its state along the edge, four figures, and what can be done. */
  DVtheme164: list('DV_theme164', { bodyStyle: page(), itemStyle: card({ paddingLeft: 0, paddingVertical: 0 }) }, [
    left(8, 'empty', {
      name: 'wfmstatuscolor',
      containerStyle: {
        width: 6,
        alignSelf: 'stretch',
        marginRight: space.m,
        borderTopLeftRadius: radius.m,
        borderBottomLeftRadius: radius.m,
        backgroundColor: palette.warning,
      },
    }),
    ...[1, 2, 3, 4].map((position) =>
      line(position, 'text/string', {
        mainStyle: { flexDirection: 'row', alignItems: 'center', marginTop: position === 1 ? space.m : space.s },
        stylelabel: ink(12, 'regular', grey, { width: '45%', lineHeight: F(16) }),
        style: plainValue(oneLine(14)),
        containerStyle: { flex: 1 },
      }),
    ),
    ...[
      { position: '5', buttontype: 'changeState' as const, defaultIconName: 'exchange' },
      { position: '6', defaultIconName: 'list' },
    ].map((keys) =>
      view('button/button', {
        itemWidth: 'auto',
        containerStyle: {
          minHeight: touch,
          borderWidth: 1,
          borderColor: rule,
          borderRadius: radius.m,
          paddingHorizontal: space.m,
          marginTop: space.m,
          marginRight: space.s,
          backgroundColor: palette.card,
        },
        leftIconStyle: { color: accentInk(), fontSize: F(14), marginRight: space.xs },
        textStyle: ink(13, 'medium', dark, oneLine(13)),
        ...keys,
      }),
    ),
    line(7, 'text/title', {
      containerStyle: cornerTab({
        marginTop: space.m,
        borderTopRightRadius: 0,
        borderBottomLeftRadius: 0,
        borderTopLeftRadius: radius.m,
        borderBottomRightRadius: radius.m,
      }),
      style: cornerText(),
    }),
  ]),
})
