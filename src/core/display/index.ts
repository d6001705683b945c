export * from './defaults'
export * from './fieldText'
export * from './loadedRows'
export { formatMoney } from './money'
