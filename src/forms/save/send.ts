import { fieldName, fieldPath } from '@/controls/field'
import { orderBasket } from '@/core/basket'
import { globValue } from '@/core/globValue'
import { asTyped, processInput } from '@/core/save'
import { loginUserInfo } from '@/core/sessionUser'
import type { Dict, FieldMeta } from '@/core/types'
import { deepCopy, firstRecord, isBlank, isEmpty } from '@/core/values'
import { acceptLostRows, fillAnew } from '@/expressions'
import { sendChange } from '@/session'
import { isFilledByFiles } from '../files/attachments'
import { keepForRest } from '../keptForm'
import { renewNames } from '../lookups/names'
import { refuse, showMissing } from '../missing'
import { recordsOf } from '../rowGroup'
import { forgetRemoved, removedRows, setDeleteRowsValue, unmarkCopies, withRemovedParts } from '../rows/openGroups'
import { countedIn } from '../rows/pickList'
import type { FormSession } from '../session'
import { createFileMap, type Retry, sendWaitingComment, setmetaCheckListParams } from './links'
import { newRows, noteSaved } from './newRows'

/** The workflow step that the record takes with this save, described by the form's own field. */
export const setRowWfmStatus = (input: Dict): Dict => {
  const [first] = isEmpty(input.setrowwfmstatus) ? [] : Object.values<Dict>(input.setrowwfmstatus)
  if (first && !isEmpty(input.wfmlogdescription)) first.wfmlogdescription = input.wfmlogdescription
  return input
}

/** The form's record as users would have typed it. */
const recordToSend = (form: FormSession, fields: FieldMeta[]): Dict => {
  renewNames(form.config, form.data)
  const copy = withRemovedParts(form)
  for (const field of fields.filter(({ lookuptype }) => isEmpty(lookuptype))) {
    const name = fieldName(field)
    for (const record of recordsOf(form.config, fieldPath(field), copy))
      if (name in record) record[name] = asTyped(record[name], field)
  }
  return copy
}

/** The parameters of the save command, from a copy of the live record; none when that can not be saved as it is. */
const buildInput = (form: FormSession): Dict | false => {
  const { config, data, expression, store } = form
  const fields = store?.fields ?? config.attrLink
  const sent = fields.filter((field) => !isFilledByFiles(form, field))
  let input: Dict
  try {
    input = processInput(sent, 'paramrealpath', recordToSend(form, sent), config.groupNames, expression)
  } catch (error) {
    // Then the form goes to what is missing, and says it there.
    return refuse((error as Error).message, () => form.isOpen && showMissing(form))
  }
  // A form for new records need not have a field that says which one it changes.
  if (!store && config.actiontype === 'insert' && !form.isNew) input.id = data.id
  if (!isEmpty(data.setrowwfmstatus)) input.setrowwfmstatus = deepCopy(data.setrowwfmstatus)
  setDeleteRowsValue(form, setRowWfmStatus(input))
  if (isBlank(input)) return refuse('nothingToSave')
  try {
    return store?.complete(form, input) ?? input
  } catch (error) {
    return refuse((error as Error).message)
  }
}

/** The goods of the basket that are ordered with the form. One that has not taken the basket's rows leaves them to the user. */
export const orderOf = (form: FormSession) => {
  const counted = countedIn(form)
  return form.now.isUseBasket ? orderBasket() : counted.size ? orderBasket(counted) : undefined
}

/** What each end of a save means. Until it comes, the user can go on in the form, leave it, or lose their session. */
const endsOf = (form: FormSession, input: Dict) => {
  const { config, data, isNew, values } = form
  const [copy, changed, isAtWork] = [deepCopy(data), form.watchUser(), !!form.work.now.length]
  unmarkCopies(form)
  const added = newRows(config, data, input)
  const [removed, order, takeBack] = [removedRows(form), orderOf(form), noteSaved(added)]
  const setInDoubt = (isInDoubt: boolean) => {
    form.isInDoubt = isInDoubt
    order?.doubt(isInDoubt)
  }
  return {
    /** Nothing is unsaved any more, whatever comes between, unless the user has gone on: then scripts have worked for that. */
    accepted() {
      form.upToDate = values.turns.tick()
      setInDoubt(false)
      acceptLostRows(config)
      // A bill that is paid by now must not stay among those that are to be paid.
      fillAnew(config)
      if (form.isOpen) forgetRemoved(form, removed)
      form.noteLoaded(isAtWork || changed().length ? copy : form.isOpen ? form.data : data)
      form.hasCreated ||= isNew
      form.now.basketOrder = undefined
      order?.takeOut()
      countedIn(form).clear()
    },
    /** The record may have been saved or not. The list in which the user is to look must have it, if it is there. */
    lost() {
      form.upToDate = values.turns.tick()
      setInDoubt(true)
      globValue.refreshwillback = '1'
      form.noteInDoubt(copy)
    },
    /** The user has looked, and is not asked again. */
    refused() {
      takeBack()
      setInDoubt(false)
      // A colleague may have closed or deleted the record: the list below has to show that.
      if (!form.isNew) globValue.refreshwillback = '1'
    },
    /** Nothing has reached the server: all is as it was. */
    unsent: takeBack,
  }
}

/** Sends the form's record, and what hangs on it; nothing when it is not saved, of which the user is told. */
export const sendRecord = async (form: FormSession) => {
  const { config, store, isNew } = form
  const input = buildInput(form)
  if (!input) return undefined
  const user = loginUserInfo?.id
  const { uploadedfiles } = form.now
  const ends = endsOf(form, input)
  form.isBeingSaved = true
  // The app may rest by now: what it has left on the phone must know.
  keepForRest()
  const { answer, isLost, isRefused } = await (store ? store.send(form, input) : sendChange(config.metadatacode, input))
  form.isBeingSaved = false
  if (answer) ends.accepted()
  else if (isLost) ends.lost()
  else if (isRefused) ends.refused()
  else ends.unsent()
  keepForRest()
  if (!answer) return undefined
  // What hangs on the record would be sent in the name of the next user.
  if (loginUserInfo?.id && loginUserInfo.id !== user) return undefined
  const record = firstRecord(answer.response.result)
  const links = [
    await createFileMap(form, record, config.refmetagroupid, uploadedfiles),
    await setmetaCheckListParams(form, record, isNew),
    await sendWaitingComment(form, record),
  ]
  return { answer, retries: links.filter((retry): retry is Retry => !!retry) }
}
