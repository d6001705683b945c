import { renderHook } from '@testing-library/react-native'
import { Dimensions } from 'react-native'
import { showToast } from '@/core/dialogs'
import { getWidth } from '@/core/sizes'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { iconName } from '@/core/ui/Icon'
import { palette, textOn } from '@/core/ui/look'
import { families, familyOf } from './families'
import { mergeWidget, widgetDefualtViews } from './merge'
import {
  allTemplates,
  currentTemplate,
  forgetTemplates,
  getWidgetDV,
  getWidgetMenu,
  getWidgets,
  getWidgetsLayout,
  templateNamed,
} from './registry'
import { useTemplates } from './useTemplates'

/** What companies order by number, and the template that they get. */
const lists = `
  1:DVtheme1 2:CardButtonW1 3:DVtheme3 4:ProductListW 5:DvTheme5 6:CollapseListW 7:DvTheme7 8:CardLinkW
  9:ProductListW 10:DvTheme10 11:CardButtonStatus 12:DvTheme12 13:DvTheme13 14:DvTheme14
  15:CircleChartPercentW 16:DvTheme16 17:ListW2 18:SingleBigImage 19:TwoButtonListW 20:UserItemListW
  21:WorkItemListW 22:SingleBigImageCarouselW 23:SingleTextCardMini 24:SingleHorizontalImageW 25:DvTheme25
  26:DvTheme26 27:DvTheme27 28:DvTheme28 29:DvTheme29 30:DVtheme30 31:MenuW 32:DVtheme32 33:DVtheme33
  34:DVtheme34 35:Dvtheme35 36:Dvtheme36 37:DVtheme37 38:DVtheme38 39:DVtheme39 40:DVtheme40
  41:HorizontalCircleMini 42:ListW2Carousel 43:HorizontalCircle2Text 44:DvTheme44 45:DvTheme45 46:DvTheme46
  47:DVtheme47 48:DVtheme48 49:DVtheme49 50:DVtheme50 51:DVtheme51 52:Dvtheme52 53:DvTheme53 54:HomeHeader
  55:CircleMenu 56:CarouselCard 57:DVtheme57 58:DVtheme58 59:CardButtonStatus 60:DVtheme60 61:DVtheme61
  62:DvTheme62 63:DVtheme63 64:DVtheme64 65:DVtheme65 66:DVtheme66 67:DVtheme67 68:Dvtheme68 69:DVtheme69
  70:DVtheme70 71:DVtheme71 72:DVtheme72 73:DVtheme73 74:DVtheme74 75:Dvtheme75 76:DVtheme76 77:DVtheme77
  78:DVtheme78 79:DvTheme79 80:DvTheme80 81:DvTheme81 82:DvTheme82 83:DVtheme83 84:DVtheme84 85:DVtheme85
  86:DVtheme86 87:DVtheme87 88:DVtheme88 89:DVtheme89 90:DVtheme90 91:DVtheme91 92:DVtheme92 93:DVtheme93
  94:DVtheme94 95:DVtheme95 96:DVtheme96 97:DVtheme97 98:DVtheme98 99:DVtheme99 100:DVtheme100 101:DVtheme101
  102:DVtheme102 112:DVtheme112 113:DVtheme113 115:timeTable 118:CardLinkW2 119:DVtheme119 120:DVtheme120
  121:DVtheme121 122:DVtheme122 123:DVtheme123 124:DVtheme124 125:DVtheme125 126:DVtheme126 127:DVtheme127
  128:DVtheme128 129:DVtheme129 130:DVtheme130 131:DVtheme131 132:DVtheme132 133:DVtheme133 134:DVtheme134
  135:DVtheme135 136:DVtheme136 137:DVtheme137 138:DVtheme138 139:DVtheme139 140:DVtheme140 141:DVtheme141
  142:DVtheme142 143:DVtheme143 145:DVtheme145 146:DVtheme146 147:DVtheme147 148:DVtheme148 149:DVtheme149
  150:DVtheme150 151:DVtheme151 152:DVtheme152 153:DVtheme153 154:DVtheme154 155:DVtheme155 156:DVtheme156
  157:DVtheme157 158:DVtheme158 159:DVtheme159 160:DVtheme160 161:DVtheme161 162:DVtheme162 163:DVtheme163
  164:DVtheme164`
const forms = `
  1:BP_theme1 2:BP_theme2 3:BP_theme3 4:TimeAttendance 5:BannerTextButton 6:ProfileW1 7:AddProductW
  8:TimeAttendance 9:ProfileFooter 10:BP_theme10 11:PaymentSection 12:NewsDetailW1 13:BasketW 14:AllCharts
  15:ProcessProfileHeader 16:CircleChartPercentW 17:GreetingTextW 18:ProductDetailPos 20:QrWidget
  21:ProcessHeader1W 22:TaskAddW 23:Vindication 24:BP_theme24 25:BP_theme25 26:AddProductSuccessW
  27:AudioRecordW 28:BP_theme28 29:SalaryInfo 30:BPtheme30 31:BPtheme31 32:NewsDetailW2 33:MyAttendance
  34:BPtheme34 35:BPtheme35 36:BPtheme36 37:RequestDetail 38:BP_theme38 39:GreyBackgroundW 40:ProfileEditW
  41:BPtheme34WithoutTabs 42:BPtheme42 43:BPtheme43 44:BP_theme44 45:BPtheme45 46:RowsSlidesW
  47:CarNumberRegister 48:ParkingLot 49:ParkingOut 50:ParkingPayment 51:SurveyCheckboxW 52:SurveyRadioW
  53:SurveyInputW 54:BPtheme54 55:BPtheme55 56:BPtheme56 57:BPtheme57 58:BPtheme58 59:BPtheme59 60:BPtheme60
  61:BPtheme61 62:BPtheme62 63:BPtheme63 72:BPtheme72 74:BPtheme74 75:BPtheme75 76:BPtheme76 77:BPtheme77
  78:BPtheme78 79:BPtheme79 81:BPtheme81 83:BPtheme83 84:BPtheme84 85:BPtheme85 86:BPtheme86 87:BPtheme87
  88:BPtheme88 89:BPtheme89 90:BPtheme90 91:BPtheme91 92:BPtheme92 93:BPtheme93 94:BPtheme94 95:BPtheme95
  96:BPtheme96 97:BPtheme97 98:BPtheme98 99:BPtheme99 100:BPtheme100 101:BPtheme101 102:BPtheme102
  103:BPtheme103 104:BPtheme104 105:BPtheme105 106:BPtheme106 107:BPtheme107 108:BPtheme108 109:BPtheme109
  110:BPtheme110 111:BPtheme111 112:BPtheme112 113:BPtheme113 114:BP_theme114 115:BPtheme115 116:BPtheme116
  117:BPtheme117 118:BPtheme118 119:BPtheme119`

const ordered = (prefix: string, table: string) =>
  table
    .trim()
    .split(/\s+/)
    .map((pair): [string, string] => [prefix + pair.split(':')[0], pair.split(':')[1]])

jest.mock('@/core/dialogs', () => ({ showToast: jest.fn() }))

test.each([
  [['DV_theme40', '40'], 'DVtheme40'],
  [['DV_theme12', '12'], 'DvTheme12'],
  // The last one that has a short form.
  [['DV_theme102', '102'], 'DVtheme102'],
  [['DV_theme118', 'menutheme2'], 'CardLinkW2'],
  [['DV_theme115', 'timeTable'], 'timeTable'],
  [['DV_theme120'], 'DVtheme120'],
  [
    ['120', '118', 'DV_theme103', 'dv_theme40', ' DV_theme40', 'BP_theme1', 'map', 'toString', 40, '', null],
    'DVtheme113',
  ],
])('lists: %j select %s', (codes, name) => {
  for (const code of codes) expect(getWidgetDV(code)).toBe(templateNamed(name))
})

test.each([
  [['BP_theme1', '1'], 'BP_theme1'],
  [['BP_theme2', '2'], 'BP_theme2'],
  [['BP_theme39'], 'GreyBackgroundW'],
  [['map'], 'map'],
  [['3', 'DV_theme40', 'BP_theme64', '__proto__', 1, undefined], 'DefaultW'],
])('forms: %j select %s', (codes, name) => {
  for (const code of codes) expect(getWidgets(code)).toBe(templateNamed(name))
})

test('every code has its own template, from the family that is named for it', () => {
  const orders = [...ordered('DV_theme', lists), ...ordered('BP_theme', forms)]
  const got = orders.map(([code]) => {
    const template = code.startsWith('DV') ? getWidgetDV(code) : getWidgets(code)
    return [code, allTemplates().find(([, each]) => each === template)?.[0]]
  })
  expect(got).toEqual(orders)
})

test('no template says a code that another family draws', () => {
  const lost = families.flatMap((family) =>
    Object.values(family.build()).flatMap(({ codes }) => codes.filter((code) => familyOf.get(code) !== family)),
  )
  expect(lost).toEqual([])
})

test('the templates of an open screen follow its window', () => {
  const window = jest.spyOn(Dimensions, 'get')
  const turnTo = (width: number) => window.mockReturnValue({ width, height: 844, scale: 1, fontScale: 1 })
  turnTo(390)
  const built = getWidgetDV('MainMenu')
  const own = getWidgetDV('', { widgetconfig: '{ colWidth: setWidth(50) }' })
  turnTo(600)
  expect(currentTemplate(built).colWidth).toBeCloseTo(Number(built.colWidth) * (600 / 390))
  expect(currentTemplate(own).colWidth).toBe(300)
  window.mockRestore()
})

test('tab bars', () => {
  expect(getWidgetMenu('2')).toBe(getWidgetMenu('theme2'))
  expect(getWidgetMenu('theme5').gradientActiveTextColor).toBe('#FFCA58')
  for (const code of ['theme1', '5', '', undefined]) expect(getWidgetMenu(code)).toBe(getWidgetMenu('1'))
})

test('a section of a layout page takes the table of its kind', () => {
  expect(getWidgetsLayout({ actionmetatypeid: '200101010000011', widgetcode: '1' })).toBe(templateNamed('BP_theme1'))
  const list = { actionmetatypeid: '200101010000016' }
  expect(getWidgetsLayout(list, 'DV_theme40')).toBe(templateNamed('DVtheme40'))
  expect(list).toHaveProperty('widgetcode', 'DV_theme40')
  expect(getWidgetsLayout({ actionmetatypeid: '1060', widgetcode: '40' })).toBeUndefined()
})

test("the record's own template wins whole; a broken one is told once and the built-in one taken", () => {
  expect(getWidgetDV('40', { widgetconfig: "{ type: 'grid' }" })).toEqual({ type: 'grid' })
  expect(getWidgetDV('40', { widgetconfig: '{}' })).toEqual({})
  for (const widgetconfig of ['', null, 7, {}])
    expect(getWidgetDV('40', { widgetconfig })).toBe(templateNamed('DVtheme40'))
  for (let times = 0; times < 3; times++) {
    expect(getWidgetDV('40', { widgetconfig: '{ type: ' })).toBe(templateNamed('DVtheme40'))
  }
  expect(showToast).toHaveBeenCalledTimes(1)
})

test('after a change of colours templates are built anew', () => {
  const before = getWidgetDV('40')
  forgetTemplates()
  expect(getWidgetDV('40')).not.toBe(before)
  expect(getWidgetDV('40')).toEqual(before)
})

test('in every template positions are taken once and icons exist', () => {
  for (const [name, { showFields = [], defaultFieldView = [] }] of allTemplates()) {
    const positions = showFields.map(({ position }) => position)
    expect([name, ...new Set(positions)]).toEqual([name, ...positions])
    for (const { iconname, defaultIconName } of [...showFields, ...defaultFieldView]) {
      for (const icon of [iconname, defaultIconName]) {
        if (icon && icon !== 'folder') expect([name, icon, iconName(icon)]).not.toContain('folder')
      }
    }
  }
})

test('on a dark page the fields that its template does not know have a light ground, and so have groups', () => {
  const isDark = (ground: unknown) => /^#[0-9a-f]{6}$/i.test(String(ground)) && textOn(String(ground)) !== palette.ink
  const pages = allTemplates().filter(([, { type, bodyStyle }]) => !type && isDark(bodyStyle?.backgroundColor))
  expect(pages.map(([name]) => name)).toContain('ParkingLot')
  const own = [{ datatype: 'decimal' }, { datatype: 'description' }, { datatype: 'string', lookuptype: 'combo' }]
  for (const [name, template] of pages) {
    const grounds = widgetDefualtViews(template, own).map(
      ({ style, containerStyle }) => containerStyle?.backgroundColor ?? style?.backgroundColor,
    )
    const light = expect.stringMatching(/^rgba\(255, 255, 255|^#f/i)
    expect([name, ...grounds, template.groupStyle?.backgroundColor]).toEqual([name, light, light, light, light])
  }
})

test('a template that a company writes is no line of cards unless it says so, and keeps two of them side by side', async () => {
  const half = getWidth() / 2
  const drawn = async (text: string) => {
    const config: ScreenConfig = { isDataView: '1', widget: getWidgetDV('', { widgetconfig: text }) }
    await renderHook(() => useTemplates(config))
    return config.widget!
  }
  expect(await drawn("{horizontal: '0'}")).toMatchObject({ horizontal: false })
  expect(getWidgetDV('', { widgetconfig: "{horizontal: '0'}" }).horizontal).toBe(false)
  expect(await drawn("{horizontal: '1'}")).toMatchObject({ horizontal: true, itemStyle: { marginRight: 10 } })
  expect(await drawn(`{type: 'grid', colWidth: ${half}}`)).toMatchObject({ colWidth: '50%' })
})

test.each<[code: string, position: string, own: FieldMeta, expected: FieldMeta]>([
  ['DV_theme37', '4', { iconname: 'fa-user' }, { iconname: 'fa-user' }],
  ['DV_theme127', '4', { datatype: 'file', rendertype: 'multiavatar' }, { datatype: 'file' }],
  ['DV_theme140', '1', { rendertype: 'own' }, { rendertype: 'own' }],
  ['BP_theme28', '8', { rendertype: 'labelValue' }, { rendertype: '' }],
  ['BP_theme28', '9', { rendertype: 'labelValue' }, { rendertype: '' }],
])('%s leaves its field at %s what is its own, and takes what it needs', (code, themepositionno, own, expected) => {
  const template = code.startsWith('DV') ? getWidgetDV(code) : getWidgets(code)
  const [drawn] = mergeWidget(template, [{ paramrealpath: 'a', datatype: 'string', themepositionno, ...own }]).filter(
    ({ paramrealpath }) => paramrealpath,
  )
  expect(drawn).toMatchObject(expected)
})
