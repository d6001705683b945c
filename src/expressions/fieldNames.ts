import { formSlot } from '@/core/formValues'
import type { FieldMeta, ScreenConfig } from '@/core/types'

/** What scripts call the fields of a form, by path. */
const names = formSlot(() => new Map<string, string>())

export const nameField = (config: ScreenConfig, path: string, name: string) => void names.of(config).set(path, name)

/** Screens draw fields from copies of their metadata: what a script calls a field now is asked for here. */
export const givenName = (config: ScreenConfig, { paramrealpath }: FieldMeta): string | undefined =>
  // Lists have no scripts of their own.
  config.attrLink && names.of(config).get(String(paramrealpath).toLowerCase())
