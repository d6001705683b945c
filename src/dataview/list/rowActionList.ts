import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import type { Dict, ScreenConfig } from '@/core/types'
import { asList, isBlank, isEmpty, isOn, lower, ownMember } from '@/core/values'
import { isPressable, SelectDataViewItemBtn } from '../buttons'
import { indicatorEngine } from '../indicatorEngine'
import { sessionOf } from '../listSession'
import type { DataViewButton } from '../types'
import { workflowButton } from '../workflow'
import type { RowAction } from './host'

/** Colours that metadata names; hyphens in the names do not count. */
const buttonColours: Dict<string> = {
  bluesteel: '#4b77be',
  btnwarning: '#dfba49',
  btnsuccess: '#45b6af',
  btninfo: '#89c4f4',
  btnsave: '#35aa47',
  btngreen: '#35aa47',
  btndanger: '#E74C3C',
}
export const buttonColour = (style: unknown) =>
  ownMember(buttonColours, String(style ?? '').replaceAll('-', '')) ?? Colors.DEFAULT_COLOR

/** The rows of an indicator offer its methods in the place of buttons. */
export const rowMethods = ({ isIndicator, isDataView, relationdtl }: ScreenConfig): Dict[] | undefined =>
  isOn(isIndicator) && isOn(isDataView) && !isBlank(relationdtl)
    ? asList<Dict>(relationdtl).filter(
        ({ semantictypename, ishidelist }) => lower(semantictypename) === 'method' && !isOn(ishidelist),
      )
    : undefined

/** What can be done with a row of a data view: its buttons, and the change of its status. */
export const rowActions = (config: ScreenConfig): RowAction[] => {
  // Rows do not offer a button that has a place in the template.
  const buttons: Dict[] =
    rowMethods(config) ??
    asList<DataViewButton>(config.ProcessDtlBtns).filter(
      (button) => isEmpty(button.themepositionno) && isPressable(button),
    )
  // It may have come anew while its menu was open, and what was being typed in it is written with the press.
  const run = (button: Dict) => (row: Dict) =>
    SelectDataViewItemBtn(button, sessionOf(config)?.asNow(row) ?? row, config)
  const actions = buttons.map(
    (button): RowAction => ({
      label: translate(button.processname || button.labelname || button.name),
      icon: button.iconname || undefined,
      color: buttonColour(button.buttonstyle),
      isFinal: lower(button.actiontype || button.typecode) === 'delete',
      run: run(button),
    }),
  )
  if (isOn(config.GroupLink?.isusewfmconfig)) {
    const { iconname: icon } = workflowButton
    actions.push({ label: translate('state'), icon, color: Colors.DEFAULT_COLOR, run: run(workflowButton) })
  }
  if (isOn(config.isIndicator) && !isOn(config.isDataView)) {
    actions.push(deleteAction((row) => indicatorEngine.deleteRow?.(row, config)))
  }
  return actions
}

export const deleteAction = (run: RowAction['run']): RowAction => ({
  label: translate('delete'),
  icon: 'trash',
  color: '#F4586D',
  isFinal: true,
  run,
})
