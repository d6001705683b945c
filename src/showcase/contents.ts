import type { Dict, FieldMeta } from '@/core/types'

/** A field's name, or more of its definition, and its value in each record. */
export type Column = [label: string | FieldMeta, ...values: unknown[]]

/** Believable records for the templates that were drawn for a purpose, by position; `row` is what else a row holds. */
export const contents: Record<string, { [position: number]: Column; row?: Dict[] }> = {}
