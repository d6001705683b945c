export { mn } from './dictionary'
export * from './load'
export { initLanguage, translate, translateWith, useLanguage } from './translate'
