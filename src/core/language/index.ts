export { en, type LanguageDictionary, mn } from './dictionary'
export * from './load'
export { initLanguage, translate, useLanguage } from './translate'
