import { showToast } from '@/core/dialogs'
import { iconName } from '@/core/ui/Icon'
import {
  allTemplates,
  forgetTemplates,
  getWidgetDV,
  getWidgetMenu,
  getWidgets,
  getWidgetsLayout,
  templateNamed,
} from './registry'

jest.mock('@/core/dialogs', () => ({ showToast: jest.fn() }))

test.each([
  [['DV_theme40', '40'], 'DVtheme40'],
  [['DV_theme12', '12'], 'DvTheme12'],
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
