export { getSaveExprission } from './expressionParts'
export { asText, backTimeFormat, createProcessInputJson, processInput } from './processInput'
export * from './relations'
export {
  asTyped,
  checkIsRequired,
  checkIsRequiredVL,
  isMissing,
  isRequired,
  missingMessage,
  wantsNoRow,
} from './required'
