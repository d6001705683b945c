import { endTyping } from '@/controls/field'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { translateWith } from '@/core/language'
import { sameWork } from '@/core/sameWork'
import { createProcessInputJson } from '@/core/save'
import { loginUserInfo } from '@/core/sessionUser'
import { clearLocalStorage } from '@/core/storage'
import type { Dict, ScreenConfig, ServerResponse } from '@/core/types'
import { deepCopy, isBlank, isEmpty, isOn } from '@/core/values'
import { indicatorEngine } from '@/dataview/indicatorEngine'
import { runBeforeSave } from '@/expressions'
import { sendChange } from '@/session'
import { isOpenForm, noteLoaded, unread } from '../formState'
import { showMissing } from '../missing'
import { refreshForm } from '../refresh'
import { setDeleteRowsValue } from '../rows/openGroups'
import { changesEnded } from '../running'
import type { ProcessConfig } from '../types'
import { afterSave } from './afterSave'
import { createFileMap, type Retry, setmetaCheckListParams } from './links'

const refuse = (message: unknown, handler?: () => unknown) =>
  CustomAlert.show({ type: 'alert', messageTitle: 'error', message, handler })

/** The workflow step that the record takes with this save, described by the form's own field. */
export const setRowWfmStatus = (input: Dict): Dict => {
  const [first] = isEmpty(input.setrowwfmstatus) ? [] : Object.values<Dict>(input.setrowwfmstatus)
  if (first && !isEmpty(input.wfmlogdescription)) first.wfmlogdescription = input.wfmlogdescription
  return input
}

/** The parameters of the save command, from a copy of the live record; nothing when that can not be saved as it is. */
const buildInput = (config: ProcessConfig): Dict | undefined => {
  const { data, expression } = globValue
  const input: Dict = createProcessInputJson(config.attrLink, 'paramrealpath', data, config.groupNames, expression)
  if (input.error === 'true') {
    // Then the form goes to what is missing, and says it there.
    refuse(input.msg, () => isOpenForm(config) && showMissing())
    return undefined
  }
  if (!isEmpty(data.setrowwfmstatus)) input.setrowwfmstatus = deepCopy(data.setrowwfmstatus)
  setDeleteRowsValue(setRowWfmStatus(input))
  if (!isBlank(input)) return input
  refuse('nothingToSave')
  return undefined
}

/** Of a form that has taken the basket's rows: any other leaves the basket to the user. */
const emptyBasket = () => {
  if (!globValue.isUseBasket) return
  clearLocalStorage('basket', loginUserInfo?.id)
  globValue.basketItems = []
}

/** Forms for a new record that have made it. A script can lead away from them, and the user comes back. */
const created = new WeakSet<ScreenConfig>()

/** Sends the form's record, and what hangs on it; nothing when it is not saved, of which the user is told. */
const saveRecord = async (config: ProcessConfig): Promise<{ answer: ServerResponse; retries: Retry[] } | undefined> => {
  LoaderModal.show()
  try {
    await changesEnded()
    if (!isOpenForm(config)) return undefined
    if (unread.has(config)) {
      await refreshForm(config)
      refuse(unread.has(config) ? 'recordNotRead' : 'recordReadNow')
      return undefined
    }
    if (globValue.data.kpidmdtl) globValue.data.kpidmdtl.kpiConfig = globValue.kpiConfig
    if (!(await runBeforeSave(config)) || !isOpenForm(config)) return undefined
    const input = buildInput(config)
    // The user may be elsewhere when the answer comes.
    const { uploadedfiles } = globValue
    // The scripts that have ended may have taken it away.
    LoaderModal.show()
    if (!input) return undefined
    const { answer, isLost } = await sendChange(config.metadatacode, input)
    // The list in which the user is to look must have the record, if there is one.
    if (isLost) globValue.refreshwillback = '1'
    if (!answer) return undefined
    const { response } = answer
    if (isOpenForm(config)) {
      globValue.deleteRowsArray = []
      // Nothing is unsaved any more, whatever comes between.
      noteLoaded(config, globValue.data)
    }
    if (config.actiontype === 'insert') created.add(config)
    const links = [
      await createFileMap(config, response.result, config.refmetagroupid, uploadedfiles),
      await setmetaCheckListParams(config, response),
    ]
    emptyBasket()
    return { answer, retries: links.filter((retry): retry is Retry => !!retry) }
  } finally {
    LoaderModal.hide()
  }
}

const save = async (config: ProcessConfig, print: boolean) => {
  const saved = await saveRecord(config)
  if (saved) await afterSave(config, print, saved.answer, saved.retries)
}

const saves = sameWork<ScreenConfig, void>()

/** Saves the open form. While it does, further calls are the same save. */
const saveOnce = (config: ProcessConfig, print: boolean) => saves.run(config, () => save(config, print))

/** The press on a save button, or a script's: asks first where the form wants that. */
export const saveButton = async (print = false): Promise<void> => {
  endTyping()
  const config = globValue.mainConfig as ProcessConfig | undefined
  // What was still being typed can have met the end of the session.
  if (!config) return
  if (isOn(config.isIndicator)) {
    await indicatorEngine.save?.(config, globValue.data)
    return
  }
  const makesAnother = created.has(config)
  if (String(config.isconfirm) !== '1' && !makesAnother) return saveOnce(config, print)
  if (saves.isRunning(config)) return
  if (isEmpty(config.actionbtn)) config.actionbtn = 'хадгалах'
  CustomAlert.show({
    type: 'dialog',
    message: makesAnother ? 'savedAlready' : 'warning',
    messageTitle: translateWith('% үйлдлийг хийх үү', config.actionbtn),
    iconName: 'ios-alert-circle-outline',
    handler: () => {
      CustomAlert.hide()
      void saveOnce(config, print)
    },
  })
}
