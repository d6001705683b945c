/*
 * Builds the templates for recordings, films, a code, a banner and small cards, from a few shared
 * looks and field makers. In BannerTextButton the layers hang on one height: the picture is H(170)
 * high and has a bottom margin of -H(170), so what follows is laid over it, raised by zIndex 1.
 * The text takes H(170) - 76 and the button 76, together the height of the picture again; a new
 * height has to go into all three places.
 */
import { palette, radius, solid, space } from '@/core/ui/look'
import { accentInk, dark, grey, ground, ink, spacedField } from '../looks'
import { form, slot } from '../slots'
import type { Look, TemplateField, WidgetTemplate } from '../template'
import { F, H, SH, SW, W } from '../units'

/**
 * Used as it is by the two film pages, which set no background. QrWidget and compact spread it and
 * add their own.
 */
const sides: Look = { paddingHorizontal: 20 }
/**
 * For AudioRecordW and BannerTextButton, which share this one object: a key added here changes
 * both pages.
 */
const white: Look = { ...sides, backgroundColor: palette.card }

/**
 * A function, so BPtheme108 and BPtheme111 each get a field of their own. It takes position 1; a
 * field added after it starts at 2.
 */
const video = () => spacedField(1, 'file/videoPlayer')

/** Cards on the page of another screen: only what has a place is shown. */
const compact = (): WidgetTemplate => ({
  renderNoPositionFields: '0',
  bodyStyle: { ...sides, paddingVertical: space.l, backgroundColor: ground },
})
/**
 * Takes position 1 on the compact pages, which is why their values start at 2.
 */
const compactTitle = () => spacedField(1, 'text/text', { style: ink(18, 'bold', dark, { lineHeight: F(24) }) })
/**
 * The look of a single field, given as its mainStyle. It has no outer margin, since compact
 * already insets the page by 20. Field 2 of BPtheme118 turns it into a row, where name and value
 * take 48% each and leave 4% between them.
 */
const card: Look = {
  paddingHorizontal: space.l,
  paddingVertical: space.m,
  borderRadius: radius.m,
  backgroundColor: palette.card,
}
/**
 * Gives the keys of a field, not a bare look, so it is spread into the field itself. To change the
 * text, spread value().style inside style, as BPtheme118 does for textAlign: a second style key
 * would replace the first one whole.
 */
const value = (): TemplateField => ({ style: ink(16, 'bold', dark, { lineHeight: F(22) }) })

/** Recordings, films, banners and small cards. */
export const mediaForms = () => ({
  /** A recording that the form keeps. */
  AudioRecordW: form(
    'BP_theme27',
    { saveButtonStyle: { containerStyle: { backgroundColor: solid('#377CD6') } }, bodyStyle: white },
    [slot(1, 'image/recordAudio')],
  ),

  /** A film. */
  BPtheme108: form('BP_theme108', { bodyStyle: sides }, [video()]),
  /** A film above groups in tabs. */
  BPtheme111: form(
    'BP_theme111',
    {
      bodyStyle: sides,
      tabStyle: {
        containerStyle: {
          borderTopLeftRadius: radius.l,
          borderTopRightRadius: radius.l,
          borderBottomWidth: 1,
          borderBottomColor: palette.line,
        },
        activeTextStyle: ink(14, 'bold', '#3F6FD1', { lineHeight: F(19) }),
        inActiveTextStyle: ink(14, 'regular', grey, { lineHeight: F(19) }),
      },
    },
    [video()],
  ),

  /** A code to be read by somebody else's phone. */
  QrWidget: form(
    'BP_theme20',
    {
      headerShow: '0',
      bodyStyle: { ...sides, minHeight: SH(80), paddingTop: SH(10), backgroundColor: 'transparent' },
    },
    [
      spacedField(1, 'image/image', {
        resizeMode: 'contain',
        containerStyle: { alignSelf: 'center' },
        style: { width: SH(30), height: SH(30), maxWidth: SW(80), borderRadius: 0 },
        viewStyle: { marginBottom: SH(6) },
      }),
      spacedField(2, 'button/button', {
        mainStyle: { alignSelf: 'center', minWidth: SW(45) },
        textStyle: ink(15, 'bold', '#fff'),
      }),
    ],
  ),

  /** A heading, and a banner that says something and leads on. */
  BannerTextButton: form('BP_theme5', { dtlStyle: { width: SW(90) }, bodyStyle: white }, [
    spacedField(1, 'label/text', {
      style: ink(18, 'bold', dark, { lineHeight: F(24) }),
      viewStyle: { marginTop: space.l, marginBottom: space.m },
    }),
    slot(2, 'image/imageBackground', {
      errorimage: 'cover',
      backgroundImageGradient: '1',
      style: { width: '100%', height: H(170), borderRadius: radius.m },
      viewStyle: { marginBottom: -H(170) },
    }),
    slot(3, 'label/text', {
      style: ink(20, 'bold', '#fff', { lineHeight: F(26), maxHeight: F(78) }),
      containerStyle: { width: '75%' },
      viewStyle: { zIndex: 1, height: H(170) - 76, paddingTop: space.l, paddingLeft: space.l },
    }),
    slot(4, 'button/button', {
      mainStyle: { alignSelf: 'flex-start', minWidth: W(111) },
      containerStyle: { backgroundColor: palette.card },
      textStyle: ink(13, 'bold', accentInk()),
      viewStyle: { zIndex: 1, height: 76, paddingTop: space.l, paddingLeft: space.l, marginBottom: space.l },
    }),
  ]),

  /** A heading, a value beside its name, and one behind an icon. */
  BPtheme118: form('BP_theme118', compact(), [
    compactTitle(),
    spacedField(2, 'text/string', {
      style: { ...value().style, textAlign: 'right' },
      mainStyle: { ...card, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
      stylelabel: ink(14, 'regular', grey, { width: '48%', lineHeight: F(20) }),
      containerStyle: { width: '48%' },
      viewStyle: { marginBottom: space.m },
    }),
    spacedField(3, 'text/iconLabel', {
      ...value(),
      labelnameshow: '0',
      mainStyle: card,
      iconColor: '#fff',
      iconStyle: { fontSize: F(20) },
      iconContainer: { width: W(40), height: W(40), borderRadius: radius.m, backgroundColor: '#3F6FD1' },
    }),
  ]),
  /** A heading, and a value under its name. */
  BPtheme119: form('BP_theme119', compact(), [
    compactTitle(),
    spacedField(2, 'text/string', {
      ...value(),
      mainStyle: card,
      stylelabel: ink(14, 'regular', grey, { lineHeight: F(20), marginBottom: space.xs }),
    }),
  ]),
})
