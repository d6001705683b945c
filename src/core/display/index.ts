export * from './defaults'
export * from './fieldText'
export * from './loadedRows'
export { formatMoney, grouped } from './money'
