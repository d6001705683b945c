export { getSaveExprission } from './expressionParts'
export { backTimeFormat, createProcessInputJson, type SaveRefusal } from './processInput'
export * from './relations'
export { checkIsRequired, checkIsRequiredVL, isMissing, isRequired, missingMessage } from './required'
