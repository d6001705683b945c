/*
 * Puts together the settings and field lists of five forms, four of which begin with a coloured or
 * pictured band and take their page settings from `underBand`. Three of those get their opening
 * fields from `bandHeads`, and whatever is added here continues the numbering: `keptBy` ends at
 * position 6, so the counting form goes on with 7 to 10. `defaultFieldView` holds looks by kind of
 * field, apart from the numbered positions. Order matters where fields overlap: the camera sign at
 * 7 is pulled up by its own height plus `space.m`, so it lands on the photo only while it directly
 * follows position 6.
 */
import { gutter, palette, radius, solid, space, touch } from '@/core/ui/look'
import { circle, dark, grey, ground, ink, onBand, ownHeader, picturedBand, rule, spacedField } from '../looks'
import { fieldsToFill, form, slot, view } from '../slots'
import type { Look, TemplateField, WidgetTemplate } from '../template'
import { F, H, W } from '../units'
import { keptBy, pictureAndHeading, sumOfPeriod } from './bandHeads'

/**
 * `bandUntil` has to agree with the positions in the form's list, because it is the last one that
 * lies on the band. `pictureAndHeading` ends at 5, and `sumOfPeriod(2)` puts its parts at 6 and 7,
 * hence 7; with three parts it would have to be 8. In the counting form it is 5, which leaves the
 * photo at 6 below the band. There is no `paddingTop`, so nothing here pushes the band down from
 * the top of the page. `ownHeader()` is spread first, so the keys set here win over the same keys
 * in it.
 */
const underBand = (bandUntil: number, backgroundColor: string = palette.card): WidgetTemplate => ({
  ...ownHeader(),
  bandUntil,
  bodyStyle: { paddingHorizontal: gutter, backgroundColor },
})

/** A box without lines around what is filled in. */
const filled = (backgroundColor: string, more: Look = {}): Look => ({
  minHeight: touch,
  borderWidth: 0,
  borderBottomWidth: 0,
  borderRadius: radius.m,
  paddingHorizontal: space.m,
  backgroundColor,
  ...more,
})
/**
 * The three arguments are an ordinary field, a tall one for longer text, and a choice, which takes
 * the box as `containerStyle` instead of `style`. The tall one replaces the `touch` minimum height
 * with `H(100)`, since `filled` spreads `more` last, and starts its text at the top. As the boxes
 * have no border, only their colour sets them off from the page, so it must differ from the one
 * given to `underBand`: `ground` on a `palette.card` page, `palette.card` on a `ground` page.
 * Change the two together.
 */
const filledFields = (backgroundColor: string): TemplateField[] =>
  fieldsToFill(
    { style: filled(backgroundColor) },
    { style: filled(backgroundColor, { minHeight: H(100), paddingVertical: space.m, textAlignVertical: 'top' }) },
    { containerStyle: filled(backgroundColor) },
  )

/** One half of a white card: a value over its caption. */
const halfCard = (position: number, corners: Look): TemplateField =>
  spacedField(position, 'text/string', {
    columnwidth: '50',
    mainStyle: {
      flexDirection: 'column-reverse',
      alignItems: 'center',
      justifyContent: 'center',
      minHeight: W(72),
      padding: space.m,
      backgroundColor: palette.card,
      ...corners,
    },
    stylelabel: ink(13, 'regular', grey, { textAlign: 'center' }),
    style: ink(18, 'bold', dark, { textAlign: 'center' }),
    viewStyle: { marginTop: space.l },
  })

/** Fields to fill in, under a band. */
export const bandForms = () => ({
  /** Under a picture with its heading. */
  BP_theme3: form('BP_theme3', { ...underBand(5), defaultFieldView: filledFields(ground) }, pictureAndHeading()),

  /** Under a heading, two lines, and two figures on a card. */
  ProcessHeader1W: form('BP_theme21', { ...underBand(6, ground), defaultFieldView: filledFields(palette.card) }, [
    picturedBand(),
    slot(2, 'text/title', { style: onBand(24, 'bold', { lineHeight: F(30) }), viewStyle: { paddingTop: space.s } }),
    ...[3, 4].map((position) =>
      slot(position, 'text/text', {
        containerStyle: { flexDirection: 'row', alignItems: 'center', marginTop: position === 3 ? space.m : 2 },
        iconStyle: onBand(12, 'regular', { marginRight: W(6) }),
        style: onBand(14, position === 3 ? 'bold' : 'medium', { lineHeight: F(19) }),
      }),
    ),
    halfCard(5, { borderTopLeftRadius: radius.m, borderBottomLeftRadius: radius.m }),
    halfCard(6, { borderTopRightRadius: radius.m, borderBottomRightRadius: radius.m }),
  ]),

  /** Counting something that somebody answers for. */
  BP_theme28: form(
    'BP_theme28',
    {
      ...underBand(5),
      isCollapse: '1',
      defaultFieldView: [
        view('label/labelValue', {
          stylelabel: ink(14, 'regular', grey, { width: '50%' }),
          valueStyle: ink(15, 'medium', dark, { textAlign: 'right' }),
        }),
      ],
    },
    [
      ...keptBy(),
      // A sign only: a press on it is a press on the photo below.
      slot(7, 'text/iconLabel', {
        iconname: 'camera',
        labelnameshow: '0',
        iconStyle: { color: '#fff', fontSize: F(20) },
        iconContainer: circle(W(48), { backgroundColor: 'rgba(0, 0, 0, 0.45)' }),
        viewStyle: {
          height: W(48),
          marginTop: -W(48) - space.m,
          alignItems: 'flex-end',
          zIndex: 1,
          pointerEvents: 'none',
        },
      }),
      spacedField(8, '', {
        rendertype: '',
        isNamed: true,
        containerStyle: circle(W(52), {
          alignSelf: 'flex-end',
          alignItems: 'center',
          justifyContent: 'center',
          backgroundColor: solid('#377CD6'),
        }),
        style: ink(20, 'bold', '#fff', { textAlign: 'center' }),
        viewStyle: { marginTop: space.l },
      }),
      spacedField(9, '', { rendertype: '', labelStyle: { color: palette.success }, style: ink(20, 'bold', dark) }),
      spacedField(10, 'button/bigCounterButton', { containerStyle: { alignSelf: 'center', width: W(220) } }),
    ],
  ),

  /** A sum of money in a period, and its two parts. */
  BPtheme74: form('BP_theme74', underBand(7, ground), sumOfPeriod(2)),

  /** One's own pictures, and what else is known of oneself. */
  ProfileEditW: form(
    'BP_theme40',
    {
      bodyStyle: { paddingHorizontal: gutter, paddingTop: space.l, backgroundColor: ground },
      defaultFieldView: [
        view('string', {
          style: filled(palette.card, {
            borderWidth: 1,
            borderBottomWidth: 1,
            borderColor: rule,
            borderBottomColor: rule,
          }),
        }),
      ],
    },
    [
      spacedField(1, 'image/editImage', {
        errorimage: 'avatar',
        titleStyle: ink(18, 'bold', dark),
        style: circle(W(140), { alignSelf: 'center', borderWidth: 4, borderColor: palette.card }),
      }),
      spacedField(2, 'image/editImage', {
        resizeMode: 'cover',
        titleStyle: ink(18, 'bold', dark),
        containerStyle: { borderTopWidth: 1, borderBottomWidth: 1, borderColor: rule, paddingVertical: space.l },
        style: { width: '100%', height: H(190), borderRadius: radius.m },
      }),
      spacedField(3, 'text/text', { defaultdata: 'more', style: ink(18, 'bold', dark, { lineHeight: F(24) }) }),
    ],
  ),
})
