import { radius, space } from '@/core/ui/look'
import { bandChoices } from '../bandFields'
import { band, box, cover, onBand, oneLine, person, picturedBand, spacedField } from '../looks'
import { slot } from '../slots'
import type { Look, TemplateField } from '../template'
import { F, W } from '../units'

/*
 * Heads that several forms share, each on a band.
 */

const centred: Look = { textAlign: 'center' }
/** What can be chosen or typed there looks like a heading. */
const bare: Look = { borderWidth: 0, borderBottomWidth: 0, backgroundColor: 'transparent' }

/** The name of somebody on the band, and a line below it. */
export const onBandBeside = (position: number, isName: boolean, keys: TemplateField = {}) =>
  slot(position, 'text/text', {
    columnwidth: isName ? '80' : '100',
    style: isName ? onBand(16, 'bold', { lineHeight: F(22) }) : onBand(13, 'regular', { lineHeight: F(18) }),
    viewStyle: isName ? { minHeight: F(22) } : { paddingLeft: '16%', minHeight: 24, marginBottom: space.l },
    ...keys,
  })

/** A picture beside a heading and two lines. */
export const pictureAndHeading = (): TemplateField[] => [
  picturedBand(),
  person(2, 60, {
    errorimage: 'registerAssets',
    columnwidth: '22',
    viewStyle: { height: 0, zIndex: 1, marginTop: space.l },
    style: box(W(60), W(60), { borderRadius: radius.m }),
  }),
  slot(3, 'text/title', {
    columnwidth: '78',
    style: onBand(18, 'bold', { lineHeight: F(24) }),
    viewStyle: { marginTop: space.l, minHeight: F(24) },
  }),
  ...[4, 5].map((position) =>
    slot(position, 'text/text', {
      style: onBand(13, 'regular', { lineHeight: F(18) }),
      viewStyle: { paddingLeft: '22%', minHeight: F(18), ...(position === 5 && { marginBottom: space.xl }) },
    }),
  ),
]

/** Something that somebody answers for: its name, who that is, and a photo to take below the band. */
export const keptBy = (): TemplateField[] => [
  band(1),
  spacedField(2, '', {
    rendertype: '',
    labelname: '',
    downshow: '0',
    style: onBand(24, 'bold', { ...bare, lineHeight: F(32) }),
    placeholderStyle: onBand(24, 'bold', { lineHeight: F(32) }),
  }),
  person(3, 40),
  onBandBeside(4, true),
  onBandBeside(5, false),
  cover(6, 'image/image', 250, { chooseimage: '2', errorimage: 'registerAssets' }),
]

/** A sum of money in a period, and the parts that it is made of side by side. */
export const sumOfPeriod = (parts: 2 | 3): TemplateField[] => [
  picturedBand(),
  spacedField(2, 'picker', {
    inputLabelStyle: onBand(13),
    labelnameshow: '0',
    downshow: '0',
    postfix: '<    ',
    prefix: '    >',
    mainStyle: { alignSelf: 'center', width: '70%' },
    containerStyle: bare,
    style: onBand(16, 'bold', centred),
    placeholderStyle: onBand(16, 'bold', centred),
  }),
  spacedField(3, 'picker', bandChoices()),
  spacedField(4, '', bandChoices({ backgroundColor: 'rgba(17, 24, 39, 0.25)' })),
  spacedField(5, '/string', {
    texttype: 'currency',
    defaultdata: '0₮',
    mainStyle: { alignItems: 'center' },
    stylelabel: onBand(14),
    style: onBand(32, 'bold', { ...centred, ...oneLine(32) }),
    viewStyle: { marginVertical: space.m },
  }),
  ...Array.from({ length: parts }, (_, at) =>
    spacedField(6 + at, '/string', {
      texttype: 'currency',
      defaultdata: '0₮',
      columnwidth: parts === 2 ? '50' : '33.3',
      mainStyle: {
        alignItems: 'center',
        paddingHorizontal: space.xs,
        ...(at < parts - 1 && { borderRightWidth: 1, borderRightColor: 'rgba(255, 255, 255, 0.3)' }),
      },
      stylelabel: onBand(12, 'regular', { ...centred, lineHeight: F(16) }),
      style: onBand(parts === 2 ? 18 : 14, 'bold', { ...centred, ...oneLine(18) }),
    }),
  ),
]
