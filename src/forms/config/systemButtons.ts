import { customFontFamily } from '@/core/config'
import { fontPixel, setHeight, setWidth } from '@/core/sizes'
import type { FieldMeta } from '@/core/types'
import { getrand, isBlank } from '@/core/values'

const button = (path: string, labelname: string): FieldMeta => ({
  defaultSave: '1',
  datatype: 'button',
  lookuptype: '',
  parampath: path,
  paramrealpath: path,
  paramname: path,
  id: getrand(),
  labelname,
  isshow: '1',
  containerStyle: {
    width: setWidth(40),
    height: setHeight(5.5),
    marginVertical: setHeight(3),
    boxShadow: '0 2px 4px rgba(31, 41, 51, 0.25)',
  },
  textStyle: { ...customFontFamily('bold'), fontSize: fontPixel(14) },
})

export const addSaveButton = (label?: unknown): FieldMeta => {
  const save = button('savebutton_sys', isBlank(label) ? 'save' : String(label))
  return { ...save, textStyle: { ...save.textStyle, lineHeight: fontPixel(16) } }
}

export const addPrintButton = (): FieldMeta => ({ ...button('savebutton_sys2', 'saveAndPrint'), isprint: '1' })
