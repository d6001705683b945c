export { getSaveExprission } from './expressionParts'
export { backTimeFormat, createProcessInputJson, processInput } from './processInput'
export * from './relations'
export { asTyped, checkIsRequired, checkIsRequiredVL, isMissing, isRequired, missingMessage } from './required'
