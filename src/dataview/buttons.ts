import { isLookup } from '@/controls/input'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { askAbout, askDelete, CustomAlert, LoaderModal, showToast } from '@/core/dialogs'
import { setFieldValue } from '@/core/display'
import { dateTypes, flagTypes, wholeTypes } from '@/core/fieldTypes'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { translate, translateWith } from '@/core/language'
import { AppStore, updateFloatButton } from '@/core/store'
import type { CriteriaMap, Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList, equals, isBlank, isEmpty, isGiven, isNo, isOn, lower, oneOrMore, ownMember } from '@/core/values'
import { type ChangeEnd, type ChangeOptions, sendChange } from '@/session'
import { checkCriteria, objectionTo } from './conditions'
import { handedOver, wholeRow, workspaceValues } from './criteria'
import { indicatorEngine } from './indicatorEngine'
import { saysNothing } from './list/columns'
import { noteChange, sessionOf } from './listSession'
import { tickedAmong } from './rowTrees'
import type { DataViewButton, DataViewConfig, HandedParameter } from './types'
import { getWorkFlow } from './workflow'

const tickedRows = (config: DataViewConfig): Dict[] =>
  tickedAmong(sessionOf(config)?.state.rows ?? asList(globValue.data))

export const areSeveralTicked = (rows: Dict[]) => tickedAmong(rows).length > 1

/** The round button gives way to the strip that several ticked rows have. */
export const checkItemDataView = (rows: Dict[]) => AppStore.dispatch(updateFloatButton(areSeveralTicked(rows) ? -2 : 0))

/** The button's parameters, each with the column that it is taken from. */
const handedBy = (button: DataViewButton): [path: string, column: string][] =>
  (oneOrMore(button.meta_dm_transfer_process_mobile) as HandedParameter[])
    .filter(({ id, inputparampath }) => !isEmpty(id) && !isEmpty(inputparampath))
    .map(({ inputparampath, viewfieldpath }) => [String(inputparampath), String(viewfieldpath).toLowerCase()])

const parametersOf = (button: DataViewButton, row: Dict): Dict =>
  Object.fromEntries(handedBy(button).map(([path, column]) => [path, row[column]]))

/** What the row has of the button's parameters, as the form or list calls it that opens. An order without a customer has none. */
const givenBy = (button: DataViewButton, row: Dict, config: DataViewConfig): [path: string, value: unknown][] =>
  Object.entries(parametersOf(button, wholeRow(row, config))).flatMap(([path, value]) =>
    value === undefined ? [] : [[lower(path), value]],
  )

/** A list that opens shows what belongs to the row. */
const narrowedTo = (button: DataViewButton, row: Dict, config: DataViewConfig): CriteriaMap | undefined =>
  String(button.metatypeid) === ACTION_TYPE_ID.DATAVIEW
    ? Object.fromEntries(givenBy(button, row, config).map(([path, value]) => [path, equals(String(value ?? ''))]))
    : undefined

/** Many rows have the same day, amount or status. */
const amounts = [...dateTypes, ...wholeTypes, 'decimal', 'bigdecimal']
/** Tells one row from the others. */
export const isName = ({ datatype, texttype, paramrealpath }: FieldMeta) =>
  !amounts.includes(String(datatype)) && texttype !== 'currency' && lower(paramrealpath) !== 'wfmstatusname'

/**
 * What a row is called among the others: the first two names that it shows, as one alone may only be its kind; or the
 * first text of any kind.
 */
export const nameOf = (row: Dict, config: ScreenConfig): string => {
  const silent = saysNothing(config)
  // A tick would be a "1" or "0" among the names.
  const columns = asList<FieldMeta>(config.ShowColumn).filter(
    ({ paramrealpath, datatype }) => !silent.has(paramrealpath) && !flagTypes.includes(String(datatype)),
  )
  const texts = (some: FieldMeta[]) =>
    some
      .map((column) => setFieldValue(ownMember(row, lower(column.paramrealpath)), column, row, isLookup(column)))
      .filter((text) => typeof text === 'string' && text)
  const names = texts(columns.filter(isName)).slice(0, 2)
  return names.join(' · ') || texts(columns)[0] || String(row.id ?? '')
}

/** Of several rows the server has refused one, perhaps the first: some may be done, and others were not even tried. */
const whatWentOf = (done: Dict[], left: Dict[], [ofDone, ofLeft]: string[], config: ScreenConfig) => {
  const line = (words: string, rows: Dict[]) =>
    rows.length ? [translateWith(words, rows.map((row) => nameOf(row, config)).join(', '))] : []
  return [...line(ofDone, done), ...line(ofLeft, left)].join('\n')
}

type Change = (row: Dict, options: ChangeOptions) => Promise<ChangeEnd>

/** Changes the rows one by one, up to the first that the server does not confirm; gives those that are done. */
const changeRows = async (rows: Dict[], config: ScreenConfig, change: Change, words: string[]): Promise<Dict[]> => {
  const done: Dict[] = []
  let end: ChangeEnd = {}
  LoaderModal.show()
  for (const row of rows) {
    const tell = (reason: string, lasting = false) => {
      // Of the row whose answer was lost nobody knows.
      const left = rows.slice(done.length + (lasting ? 1 : 0))
      const message = rows.length > 1 ? `${translate(reason)}\n\n${whatWentOf(done, left, words, config)}` : reason
      return CustomAlert.show({ type: 'alert', messageTitle: 'error', message, lasting })
    }
    end = await change(row, { tell })
    if (!end.answer) break
    done.push(row)
  }
  LoaderModal.hide()
  if (done.length || end.isLost) noteChange(config)
  const session = sessionOf(config)
  // Perhaps it is done: the next press is for the others.
  if (end.isLost) session?.replaceRow(rows[done.length], { checkType: false })
  if (!done.length && (end.isLost || end.isRefused)) void session?.refresh(false, end.isRefused)
  return done
}

export const deleteRows = async (rows: Dict[], config: ScreenConfig, remove: Change): Promise<Dict[]> => {
  const deleted = await changeRows(rows, config, remove, ['deletedRows', 'keptRows'])
  if (deleted.length) sessionOf(config)?.removeRows(deleted)
  return deleted
}

/**
 * All that runs without a form has the action type "delete", also what approves, cancels or reminds. What deletes is known by its
 * code, its name or its icon.
 */
const isDeletion = ({ metadatacode, processname, iconname }: DataViewButton) =>
  /delete|remove|устгах|_005\b/i.test([metadatacode, processname, translate(processname)].join()) ||
  lower(iconname).includes('trash')

export const deleteDataViewRow = async (button: DataViewButton, rows: Dict[], config: DataViewConfig) => {
  const send: Change = (row, options) => sendChange(String(button.metadatacode), parametersOf(button, row), options)
  const areGone = isDeletion(button)
  const done = areGone
    ? await deleteRows(rows, config, send)
    : await changeRows(rows, config, send, ['doneRows', 'leftRows'])
  const sent = handedBy(button).map(([, column]) => column)
  if (!areGone && done.length) sessionOf(config)?.noteDone(done, sent, done.length < rows.length)
  if (done.length === rows.length) CustomAlert.show({ message: 'success', messageTitle: 'success' })
}

/** Of many rows the first few, and how many more. */
export const namesOf = (rows: Dict[], config: ScreenConfig) => {
  const names = rows.slice(0, 3).map((row) => nameOf(row, config))
  const more = rows.length - names.length
  return [...names, ...(more ? [`+ ${more}`] : [])].join('\n')
}

const confirmed = (button: DataViewButton, rows: Dict[], config: DataViewConfig, run: () => unknown) => {
  if (!isOn(button.isconfirm)) return run()
  const asked = isDeletion(button) ? askDelete : askAbout
  return asked(namesOf(rows, config), translateWith('runNow', button.processname), run)
}

const runSelectedButton = (button: DataViewButton, rows: Dict[], given: Dict | undefined, config: DataViewConfig) => {
  if (button.actiontype === 'delete') {
    if (!rows.length) return CustomAlert.show({ message: 'conditionNotMet', messageTitle: 'warning' })
    // A row that was just paid can still stand there as one to be paid.
    if (sessionOf(config)?.areAwaited(rows)) return showToast(translate('wait'))
    return confirmed(button, rows, config, () => deleteDataViewRow(button, rows, config))
  }
  const { metatypeid, processmetadataid, mainmetadataid, processname } = button
  const target = {
    actionmetatypeid: metatypeid,
    linkmetadataid: processmetadataid,
    actionmetadataid: processmetadataid,
    metadataid: mainmetadataid,
    translatedname: processname,
    ...button,
  }
  const opened = rows.map((row) => handedOver(row, givenBy(button, row, config)))
  if (given) return navigator.open(target, opened[0], '', narrowedTo(button, given, config))
  // A new record belongs to what the workspace around the list is about, also when some rows are ticked.
  const { item, row } = sessionOf(config)?.opening ?? {}
  const around = workspaceValues(item, row, processmetadataid)
  return navigator.open(target, opened.length && isBlank(around) ? opened : { ...opened, ...around })
}

/** Stands for several buttons. */
const isBatch = ({ isdropdown, metadatacode, batchnumber }: DataViewButton) =>
  isNo(isdropdown) && isEmpty(metadatacode) && !isEmpty(batchnumber)

/** Some entries only head others on the server's own pages: a press on them would mean nothing. */
export const isPressable = (button: DataViewButton) =>
  isBatch(button) || (isBlank(button.isdropdown) && !isOn(button.isdropdown))

/** Colleagues may have changed the row since it was read: the list asks again, and the next press goes by what is true. */
const object = (message: unknown, config: DataViewConfig, messageTitle = 'warning') => {
  void sessionOf(config)?.refresh(false, true)
  return CustomAlert.show({ message, messageTitle })
}

/** Of several buttons under one name the first runs whose condition holds, for all the rows that it is to run for. */
const buttonBatch = ({ batchnumber }: DataViewButton, rows: Dict[], row: Dict | undefined, config: DataViewConfig) => {
  const candidates = asList(config.ProcessDtlBtns).filter(
    (button) => button.batchnumber === batchnumber && !isBatch(button),
  )
  const answers = candidates.map((button) => {
    const ofRows = rows.map((each) => checkCriteria(button, wholeRow(each, config)))
    const fits = ofRows.length > 0 && ofRows.every((answer) => answer === true)
    return fits || ofRows.find((answer) => typeof answer === 'string')
  })
  const fitting = candidates[answers.indexOf(true)]
  if (fitting) return SelectDataViewItemBtn(fitting, row, config)
  return object(answers.findLast((answer) => typeof answer === 'string') ?? 'conditionNotMet', config)
}

/** Runs an operation on a row; without one on the ticked rows, or on none. */
export const SelectDataViewItemBtn = (
  button: DataViewButton,
  given?: Dict | null,
  screen: ScreenConfig | undefined = globValue.mainConfig,
): unknown => {
  const config = (screen ?? {}) as DataViewConfig
  const row = isBlank(given) ? undefined : given!
  const isMethod = isOn(config.isIndicator) && isOn(config.isDataView)
  // The button for new records also has an action type, "insert".
  const kind = lower(isMethod ? button.typecode : button.actiontype || button.typecode)
  // What is deleted has to be named, whatever the list's forms take; an indicator makes its new records of nothing.
  const takesTicked = kind === 'delete' || (kind !== 'create' && !isGiven(config.Style?.singleSelect))
  const rows = row ? [row] : takesTicked ? tickedRows(config) : []
  globValue.selectDataViewItemValue = row ?? {}

  if (button.clicktype === 'workflow') return getWorkFlow(config, row ?? {}, row && nameOf(row, config))
  if (isMethod) return indicatorEngine.runMethod?.(button, rows, config)
  if (isBatch(button)) return buttonBatch(button, rows, row, config)
  if (!isPressable(button)) return undefined
  const objections = rows.map((each) => objectionTo(button, wholeRow(each, config)))
  const objection = objections.find(Boolean)
  // Of several ticked rows the user has to know which are meant.
  const meant = rows.filter((_, at) => objections[at] === objection)
  if (objection) return object(objection, config, rows.length > 1 ? namesOf(meant, config) : undefined)
  return runSelectedButton(button, rows, row, config)
}
