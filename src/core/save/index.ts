export { getSaveExprission } from './expressionParts'
export { backTimeFormat, createProcessInputJson } from './processInput'
export * from './relations'
export { asTyped, checkIsRequired, checkIsRequiredVL, isMissing, isRequired, missingMessage } from './required'
