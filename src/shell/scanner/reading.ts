import type { CodeReading } from '@/platform/CodeCamera'

/** How long the scanner rests after a code: nobody wants to read the same one twice. */
export const rest = 5000

/** Of the 13 digits of a product's code the records hold the last 12. */
export const codeText = ({ data, type }: CodeReading): string =>
  type === 'EAN_13' && data.length === 13 ? data.slice(1) : data
