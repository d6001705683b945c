/**
 * The scripts of forms and the conditions of lists, buttons and relations. `runs/formRuns.ts` tells the way from a keystroke
 * to a total.
 *
 * A form loads its data, then `const end = await openForm({ config, data })`: unless `end.ended` is "closed" or "failed",
 * it publishes `end.data` and `end.expression`. Handlers are members of that state, under the field's path and "function":
 * `const end = await runHandler(config, readPath(globValue.expression, 'rows.qtyfunction'), { group: 'rows', index: 2 })`,
 * then `publishForm()` unless `ended` says the same. The loader appears by itself when a handler takes long.
 *
 * After rows have come or gone: `rerunLoad(config)`. Before a save: `if (await runBeforeSave(config)) …`; after its
 * success: `runAfterSave(config, answer)`. Every run reads and writes `globValue.data` and `globValue.expression` as they
 * are at that moment; nothing is published here but what a dialog's answer or a timer changes later.
 *
 * `evaluateCondition(text, row)` gives the condition's value, `runAdvancedCheck(text, row, button)` an objection or false;
 * both at once, and a text that is wrong never throws.
 */
export { givenName } from './fieldNames'
export { addScriptNames } from './library'
export { acceptLostRows, fillAnew, fillOnReturn, fillOver, groupsWithLostRows } from './library/fillers'
export { waits } from './library/waits'
export { rowMeant } from './rowMeant'
export { evaluateCondition, runAdvancedCheck } from './runs/conditions'
export { expressionConvert, kpiExpressionConvert } from './runs/engineNames'
export type { Change } from './runs/formAccess'
export { type Handler, noteChange, openForm, rerunLoad, runHandler, runTextOver } from './runs/formRuns'
export type { RunEnd } from './runs/perform'
export { publishForm, withLoader } from './runs/publish'
export { findIndex, findRow, type RowRef, recogniseGroup } from './runs/rowRef'
export { followRowState } from './runs/rowState'
export { turnFor } from './runs/runInTurn'
export { runAfterSave, runBeforeSave } from './runs/saveRuns'
export { jsonWithDates, noteAgain, notedBy, readWithDates } from './runs/scriptForm'
export { changeNow, rowAroundNow } from './runs/scriptRun'
export { isRefilled, leadsTo } from './runs/texts'
export { UndoPoint, undoPointNow } from './runs/undoPoint'
export { checkDisabled, checkIsShow, stateOfRow } from './state'
