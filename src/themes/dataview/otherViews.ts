import { radius, space, touch } from '@/core/ui/look'
import { glassChoice } from '../bandFields'
import {
  accent,
  accentInk,
  box,
  cards,
  circle,
  detail,
  grey,
  heading,
  ink,
  note,
  onAccent,
  oneLine,
  plainValue,
} from '../looks'
import { cell, left, line, right, slot, template } from '../slots'
import { F, W } from '../units'

/** Records as a calendar, a map, a ring, the seats of a bus, files, or rows without more. */
export const otherViews = () => ({
  /** A month or a week, and below it what the chosen day holds. */
  DVtheme119: template(
    'DV_theme119',
    {
      type: 'calendar',
      calendarType: 'gradientMonthWeek',
      calendarListDataOnly: '1',
      marginLeft: 0,
      renderNoPositionFields: '0',
      ...cards(),
      firstItemStyle: { marginTop: space.s },
      rightItemsStyle: { width: touch, justifyContent: 'center' },
    },
    [
      left(1, 'empty', {
        containerStyle: {
          width: 4,
          alignSelf: 'stretch',
          marginRight: space.m,
          borderRadius: 3,
          backgroundColor: accent(),
        },
      }),
      line(2, 'label/text', { defaultdata: 'Хоосон', style: heading() }),
      line(3, 'label/description', { defaultdata: 'Хоосон', style: note() }),
      detail(4, { datatype: 'label', rowItemCount: 3, defaultIconName: 'clock' }),
      detail(5, { rowItemCount: 3, defaultdata: 'yyyy/mm/dd' }),
      detail(6, { rowItemCount: 3, defaultIconName: 'book-open' }),
      right(7, 'button/button', {
        labelShow: '0',
        defaultIconName: 'plus',
        containerStyle: {
          ...circle(touch),
          alignItems: 'center',
          justifyContent: 'center',
          backgroundColor: accent(),
        },
        leftIconStyle: { color: onAccent(), fontSize: F(14) },
      }),
    ],
  ),

  /** Places on a map, under two choices. */
  DVtheme150: template(
    'DV_theme150',
    {
      type: 'map',
      criteriaGradient: '1',
      criterias: [10, 3].map((position) => slot(position, 'picker', glassChoice())),
    },
    [],
  ),

  /** A ring over the rows of a group. */
  DVtheme102: template(
    'DV_theme102',
    {
      type: 'chart',
      columnwidth: '33',
      radius: ['80%', '69%'],
      bodyStyle: { backgroundColor: 'transparent' },
      dtlTitleContainerStyle: { paddingHorizontal: space.xs },
      titleStyle: { textAlign: 'center', fontSize: F(14) },
      // What stands over the ring has the room between it and its title.
      itemStyle: { backgroundColor: 'transparent', marginTop: 0, marginLeft: W(10) },
    },
    [
      slot(1, 'text/text'),
      line(2, '/text', { style: plainValue() }),
      line(3, '/text', { style: heading() }),
      line(4, '/text', { style: note() }),
    ],
  ),

  /** The seats of a bus. */
  DVtheme153: template('DV_theme153', { type: 'busSeat' }, [slot(1, 'busSeat')]),

  /** Files in a line. */
  MultiFile: template('fileViewType', { type: 'multiFile', ...cards() }, [
    line(1, 'image/multiFile', { style: box(W(44), W(44), { borderRadius: radius.s }) }),
  ]),

  /** Rows that can be edited. */
  DVtheme136: template('DV_theme136', { ...cards(), rightItemsStyle: { width: touch, justifyContent: 'center' } }, [
    line(1, 'text/text', { style: heading() }),
    line(2, 'text/text', { style: note() }),
    cell(3, 'text/text', { style: ink(13, 'bold', accentInk(), oneLine(13)) }),
    right(4, 'image/icon', { iconname: 'pencil', style: { color: grey, fontSize: F(18) } }),
  ]),
})
