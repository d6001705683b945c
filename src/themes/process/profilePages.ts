/*
 * Builds the templates of process forms, mainly those that open with a cover, a portrait or a
 * coloured band. Each call of profilePages builds the set anew: form gets a theme name, keys for
 * the whole page and a list of slots numbered by position. Heads made by functions are spread into
 * that list, so later slots must carry on after the positions they take: employeeHead takes 1 to 4
 * and BP_theme44 adds 5. Portraits are pulled up by half their size to straddle the cover, 60 of
 * 120 there and 64 of 128 in ProfileW1. A form in profiles.ts uses employeeHead too, so changing
 * it alters both.
 */
import { Colors } from '@/core/config'
import { palette, radius, solid, space } from '@/core/ui/look'
import {
  band,
  circle,
  cover,
  dark,
  figure,
  grey,
  ground,
  iconTabs,
  ink,
  note,
  onBand,
  ownHeader,
  person,
  rule,
  spacedField,
} from '../looks'
import { form, type Kind, slot, view } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, H, SW, W } from '../units'
import { keptBy, onBandBeside, pictureAndHeading, sumOfPeriod } from './bandHeads'

/**
 * Centres the words inside their own text box; it doesn't move the box. That is why ProfileW1 uses
 * it for the name and the line below, while the portrait and the buttons there are centred with
 * alignSelf, and the two figures with alignItems on a reversed column. It is handed over in two
 * ways: spread into the extra keys of ink, where lineHeight follows it, and passed whole to note.
 * Because note receives this very object, treat it as a constant and put further keys in a new
 * object instead of adding them here.
 */
const centred: Look = { textAlign: 'center' }
/**
 * The inset of the page body, shared by all the forms below. It is a plain 20 that doesn't go
 * through W like the portrait sizes do. Forms that need more spread it first and then add a
 * background or a top padding; RequestDetail, BPtheme62 and BPtheme63 use this same object as
 * their bodyStyle, so it must not be changed in place. The small picture in BP_theme44 is
 * positioned absolutely and so isn't moved by padding: it repeats the number as right: 20. Change
 * both together, or that picture no longer lines up with the right edge of the fields.
 */
const sides: Look = { paddingHorizontal: 20 }

/** A line that can be pressed or switched, under a hairline. */
const settingLine: Look = { borderBottomWidth: 1, borderBottomColor: rule, paddingVertical: space.xs }
/**
 * A row whose icon on the right shows that it leads somewhere. The second argument is the kind, so
 * ProfileFooter wraps the call in an arrow function: with [2, 9].map(leadsOn) the array index
 * would arrive as the kind, and the default would not apply even for index 0, since a default
 * replaces just undefined. ProfileW1 passes '/textIcon' for position 14 and keeps the rest of the
 * look. There is no argument for further keys, so a row that needs its own viewStyle has to be
 * written as a slot. Every row draws its own bottom line, the last of a group included.
 */
const leadsOn = (position: number, kind: Kind = 'text/textIcon') =>
  slot(position, kind, { rightIcon: true, textStyle: ink(15, 'medium', dark), viewStyle: settingLine })
/**
 * A row with a label and a switch, under the same line as leadsOn so that both kinds can stand
 * mixed in one list. The caller's keys are spread last and win: switched(13, { type: 'fingerPrint'
 * }) adds a type and keeps datatype, labelStyle and viewStyle. The merge is shallow, so passing a
 * viewStyle would replace settingLine whole and drop the hairline and the padding, unless
 * settingLine is spread into it. The figures in ProfileW1 meet the same rule: they set mainStyle
 * after spreading figure(), and therefore spread figure().mainStyle again inside it.
 */
const switched = (position: number, keys: TemplateField = {}) =>
  slot(position, 'boolean/iconLabelSwitch', {
    datatype: 'switch',
    labelStyle: ink(15, 'medium', dark),
    viewStyle: settingLine,
    ...keys,
  })

/** A cover, and on its edge the portrait of an employee beside name and code. */
export const employeeHead = (): TemplateField[] => [
  cover(1, 'image/headerImage', 200, { errorimage: 'cover' }),
  person(2, 120, {
    columnwidth: '38',
    viewStyle: { height: 0, zIndex: 1, marginTop: -W(60) },
    style: circle(W(120), { borderWidth: 4, borderColor: palette.card }),
  }),
  slot(3, 'text/text', {
    columnwidth: '62',
    defaultdata: 'Ажилтны нэр',
    style: ink(20, 'bold', dark, { lineHeight: F(26) }),
    viewStyle: { paddingTop: space.s, minHeight: W(36) },
  }),
  slot(4, 'text/text', {
    defaultdata: 'Ажилтны код',
    style: note({ fontSize: F(15) }),
    viewStyle: { paddingLeft: '38%', minHeight: W(36), marginBottom: space.m },
  }),
]

/** Pages about a person or a thing, under a picture or a band. */
export const profilePages = () => ({
  /** A profile with a cover, two figures, ways to reach somebody, and settings. */
  ProfileW1: form('BP_theme6', { headerShow: '0', bodyStyle: { ...sides, backgroundColor: palette.card } }, [
    cover(1, 'image/headerImage', 200, { errorimage: 'cover' }),
    spacedField(2, 'image/image', {
      errorimage: 'avatar',
      containerStyle: { alignSelf: 'center' },
      style: circle(W(128), { borderWidth: 4, borderColor: palette.card }),
      viewStyle: { marginTop: -W(64), marginBottom: space.m },
    }),
    spacedField(3, 'text/text', {
      style: ink(22, 'bold', dark, { ...centred, lineHeight: F(28) }),
      viewStyle: { marginBottom: 2 },
    }),
    spacedField(4, 'text/text', { style: note(centred) }),
    ...[5, 6].map((position) =>
      spacedField(position, 'text/string', {
        ...figure(),
        columnwidth: position === 5 ? '55' : '45',
        mainStyle: {
          ...figure().mainStyle,
          flexDirection: 'column-reverse',
          alignItems: 'center',
          justifyContent: 'center',
        },
        viewStyle: position === 5 ? { paddingRight: space.m } : {},
      }),
    ),
    ...[7, 8, 9].map((position) => spacedField(position, 'text/iconLabel', { style: ink(15, 'medium', dark) })),
    spacedField(10, 'button/button', { mainStyle: { alignSelf: 'center', width: W(200) } }),
    switched(11),
    switched(12),
    switched(13, { type: 'fingerPrint' }),
    leadsOn(14, '/textIcon'),
    spacedField(15, 'button/button', {
      mainStyle: { alignSelf: 'center', width: '55%' },
      containerStyle: { backgroundColor: solid(Colors.RED) },
      viewStyle: { marginTop: space.xl },
    }),
  ]),

  /** Settings under small headings. */
  ProfileFooter: form('BP_theme9', { bodyStyle: { ...sides, paddingTop: space.s } }, [
    ...[1, 3, 6].map((position) =>
      slot(position, 'text', {
        style: ink(13, 'bold', grey),
        viewStyle: { marginTop: space.xl, marginBottom: space.xs },
      }),
    ),
    ...[2, 9].map((position) => leadsOn(position)),
    ...[4, 5, 7, 8].map((position) => switched(position)),
  ]),

  /** A greeting with the weather, and something to read on. */
  GreetingTextW: form(
    'BP_theme17',
    { bandUntil: 5, dtlStyle: { marginLeft: 0.0001 }, bodyStyle: { ...sides, backgroundColor: ground } },
    [
      band(1, {}, '/gradientHeader'),
      slot(2, 'image/image', {
        errorimage: 'avatar',
        columnwidth: '17',
        style: circle(W(48)),
        viewStyle: { paddingTop: space.l },
      }),
      slot(3, '/text', {
        columnwidth: '53',
        style: onBand(15, 'regular', { lineHeight: F(20) }),
        containerStyle: { minHeight: W(48), justifyContent: 'center' },
        viewStyle: { paddingTop: space.l },
      }),
      slot(4, '/weather', {
        columnwidth: '30',
        iconStyle: { color: onBand(14).color },
        stylelabel: onBand(12),
        style: onBand(18, 'bold'),
        viewStyle: { paddingTop: space.m },
      }),
      spacedField(5, '/description', {
        style: onBand(20, 'bold', { lineHeight: F(26) }),
        viewStyle: { marginTop: space.s, marginBottom: space.l },
      }),
      spacedField(6, '/textMoreButton', { viewStyle: { marginTop: -space.s } }),
    ],
  ),

  /** A picture as the head of the page, with a badge on it. */
  Vindication: form('BP_theme23', { bodyStyle: { ...sides, backgroundColor: 'transparent' } }, [
    cover(1, 'image/headerImage', 194, {
      icon: 'goBack',
      errorimage: 'cover',
      style: { width: SW(100), height: H(194), borderTopLeftRadius: radius.l, borderTopRightRadius: radius.l },
    }),
    spacedField(2, 'text', {
      style: ink(12, 'bold', '#fff', { lineHeight: F(16) }),
      containerStyle: {
        alignSelf: 'flex-start',
        maxWidth: '100%',
        marginTop: -12,
        paddingHorizontal: space.m,
        paddingVertical: space.xs,
        borderRadius: radius.round,
        backgroundColor: '#C8472A',
      },
    }),
  ]),

  /** Something that somebody answers for: who, a photo, and what is known of it. */
  BP_theme25: form(
    'BP_theme25',
    {
      ...ownHeader(),
      isCollapse: '1',
      bandUntil: 5,
      bodyStyle: { ...sides, backgroundColor: palette.card },
      saveButtonStyle: { containerStyle: { marginVertical: space.s } },
      defaultFieldView: [
        view('label/labelValue', {
          defaultdata: 'N/A',
          stylelabel: ink(14, 'regular', grey, { width: '50%' }),
          valueStyle: ink(15, 'medium', dark, { textAlign: 'right' }),
        }),
      ],
    },
    [
      ...keptBy(),
      spacedField(7, 'text/text', {
        defaultdata: 'Хөрөнгийн мэдээлэл олдсонгүй.',
        columnwidth: '82',
        style: ink(20, 'bold', dark, { lineHeight: F(26) }),
        viewStyle: { paddingTop: space.l, marginBottom: space.xs },
      }),
      spacedField(8, '', {
        rendertype: '',
        columnwidth: '18',
        labelNameShow: '0',
        labelnameshow: '0',
        containerStyle: circle(W(50), { alignSelf: 'flex-end' }),
        viewStyle: { paddingTop: space.m, marginBottom: 0 },
      }),
      spacedField(9, 'text/text', { style: note({ fontSize: F(15) }) }),
      spacedField(10, 'button/bigCounterButton', { containerStyle: { alignSelf: 'center', width: W(180) } }),
    ],
  ),

  /** What somebody earned: the month, the amount, and what it is made of. */
  SalaryInfo: form(
    'BP_theme29',
    { ...ownHeader(), bandUntil: 8, bodyStyle: { ...sides, backgroundColor: palette.card } },
    sumOfPeriod(3),
  ),

  /** A request: a picture and its heading on a band, then its fields. */
  RequestDetail: form('BP_theme37', { isCollapse: '1', bandUntil: 5, bodyStyle: sides }, [
    ...pictureAndHeading(),
    spacedField(6, '', { viewStyle: { paddingTop: space.l } }),
  ]),

  /** An employee's page: cover, portrait, name and code, and groups behind icons. */
  BP_theme44: form(
    'BP_theme44',
    { headerShow: '0', tabStyle: iconTabs(), bodyStyle: { ...sides, backgroundColor: palette.card } },
    [
      ...employeeHead(),
      slot(5, 'image/image', {
        errorimage: 'avatar',
        viewStyle: { position: 'absolute', top: space.l, right: 20, width: W(44) },
        style: circle(W(44), { borderWidth: 2, borderColor: '#fff' }),
      }),
    ],
  ),

  /** Two lines on a band, two values below it, and groups behind icons. */
  BPtheme62: form('BP_theme62', { bandUntil: 3, tabStyle: iconTabs(), bodyStyle: sides }, [
    band(1),
    slot(2, '/text', { style: onBand(14, 'regular', { lineHeight: F(20) }), viewStyle: { paddingTop: space.l } }),
    spacedField(3, '/text', {
      style: onBand(22, 'bold', { lineHeight: F(28) }),
      viewStyle: { marginBottom: space.xl },
    }),
    ...[4, 5].map((position) =>
      spacedField(position, '/string', {
        ...figure(),
        columnwidth: '50',
        mainStyle: {
          ...figure().mainStyle,
          borderRadius: 0,
          ...(position === 4
            ? { borderTopLeftRadius: radius.m, borderBottomLeftRadius: radius.m }
            : { borderTopRightRadius: radius.m, borderBottomRightRadius: radius.m }),
        },
        viewStyle: { marginTop: space.l },
      }),
    ),
  ]),

  /** A title on a band, and who wrote it. */
  BPtheme63: form('BP_theme63', { headerShow: '0', bandUntil: 5, bodyStyle: sides }, [
    band(1),
    spacedField(2, '/text', { style: onBand(22, 'bold', { lineHeight: F(28) }), viewStyle: { paddingTop: space.xl } }),
    person(3, 40),
    onBandBeside(4, true),
    onBandBeside(5, false),
  ]),
})
