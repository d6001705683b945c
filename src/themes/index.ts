export { anyOnBand, onBandAsText } from './bandFields'
export { getPositionItem, getRowItems } from './fields'
export { Theme2 } from './formStyles'
export { calcMarginLeft, getBackgroundColor, isOnBand, setHomeBodyHeight } from './layout'
export { LoginWidget6 } from './login'
export { type Fits, mergeWidget, widgetDefualtViews } from './merge'
export { RegisterW3 } from './register'
export {
  allTemplates,
  forgetTemplates,
  getWidgetDV,
  getWidgetMenu,
  getWidgets,
  getWidgetsLayout,
  templateNamed,
} from './registry'
export { boxShadow, getFieldTypes, isNumberValueStyle } from './styles'
export type { Look, TabStyle, TabTemplate, TemplateField, WidgetTemplate } from './template'
export { complete, sideways, useTemplates } from './useTemplates'
export { widgetTransform } from './widgetText'
