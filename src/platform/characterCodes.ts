import { decodeHTML } from 'entities/decode'

/** A text with the signs for which pages write codes, such as "&euro;" or "&#x3c;". */
export const withoutCodes = (text: string): string => (text.includes('&') ? decodeHTML(text) : text)
