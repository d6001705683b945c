import { Colors } from '@/core/config'
import { barInk, palette, readable, solid, textOn } from '@/core/ui/look'
import { dark, grey, ink } from './looks'
import type { Look, TabTemplate } from './template'
import { H, ios, SH, SW, W } from './units'

/** A tab's box, and what sets the active one apart. */
const preset = (
  box: Look,
  active: { box: Look; text: Look },
  inactive: { box?: Look; text: Look },
  more: Partial<TabTemplate> = {},
): TabTemplate => ({
  position: '1',
  datatype: 'text',
  rendertype: 'text',
  activeContainerStyle: { ...box, ...active.box },
  inActiveContainerStyle: { ...box, ...inactive.box },
  activeTextStyle: active.text,
  inActiveTextStyle: inactive.text,
  ...more,
})

const underline = (width: number, color: string): Look => ({ borderBottomWidth: width, borderBottomColor: color })

/** Looks of tab bars. */
export const tabPresets = () => {
  const accent = Colors.DEFAULT_COLOR
  const underlined = (inactive?: Look, more?: Partial<TabTemplate>, width?: Look) =>
    preset(
      { height: SH(5), backgroundColor: 'transparent', marginTop: H(10), ...width },
      { box: underline(2, accent), text: ink(14, 'bold', readable(accent)) },
      { box: inactive, text: ink(14, 'medium', grey) },
      more,
    )
  const white: Look = { backgroundColor: '#fff' }
  return {
    TabW1: underlined(),
    TabW2: preset(
      { height: SH(5), borderRadius: 30, marginRight: SW(2) },
      { box: { backgroundColor: solid(accent) }, text: ink(12, 'regular', textOn(accent)) },
      { box: white, text: ink(12, 'regular', dark) },
    ),
    TabW3: underlined(white, { isGradient: '1' }),
    TabW4: preset(
      { height: SH(5), marginHorizontal: W(5), borderRadius: 2 },
      { box: underline(3, dark), text: ink(18, 'extraBold', dark) },
      { text: ink(18, 'medium', grey) },
      { width: 'auto', mainContainerStyle: { alignItems: 'flex-start', justifyContent: 'flex-start', marginLeft: 20 } },
    ),
    TabW5: preset(
      { height: SH(5), backgroundColor: 'transparent', borderRadius: 2 },
      { box: underline(4, '#FFCA58'), text: ink(14, 'bold', '#FFCA58') },
      { text: ink(14, 'medium', '#fff') },
      {
        isGradient: '1',
        mainContainerStyle: { width: SW(90), marginHorizontal: 20 },
        // Yellow is read where white is.
        gradientActiveTextColor: barInk() === palette.card ? '#FFCA58' : dark,
        gradientInActiveTextColor: barInk(),
      },
    ),
    TabW6: preset(
      { height: H(40), borderRadius: 30, width: SW(43), marginHorizontal: SW(1) },
      { box: { backgroundColor: '#FFFFFF' }, text: ink(16, 'extraBold', dark) },
      { box: { backgroundColor: '#ffffff25' }, text: ink(16, 'extraBold', '#fff') },
      {
        isGradient: '1',
        customWidth: '1',
        mainContainerStyle: {
          width: SW(90),
          justifyContent: 'space-between',
          marginLeft: SW(5),
          paddingVertical: H(20),
        },
        gradientActiveTextColor: dark,
        gradientActiveBackgroundColor: '#ffffff25',
      },
    ),
    TabW7: preset(
      { height: H(42), borderRadius: 30, width: SW(45) },
      { box: { backgroundColor: solid(accent) }, text: ink(14, 'bold', textOn(accent)) },
      { box: white, text: ink(14, 'bold', readable(accent)) },
      {
        customWidth: '1',
        mainContainerStyle: {
          backgroundColor: '#fff',
          borderRadius: 30,
          width: SW(90),
          height: H(46),
          alignSelf: 'center',
        },
        // The bar rides up over the header's lower edge.
        mainViewStyle: { height: H(ios ? 46 : 80), marginTop: -H(ios ? 25 : 45) },
      },
    ),
    TabW8: underlined(
      white,
      {
        isGradient: '1',
        customWidth: '1',
        mainContainerStyle: { alignItems: 'flex-start', justifyContent: 'flex-start', width: SW(100) },
      },
      { width: SW(20) },
    ),
  }
}
