import type { FieldMeta, ScreenConfig } from '@/core/types'

/** What scripts call the fields of a form, by path. Copies of a configuration share its fields, and so these. */
const given = new WeakMap<object, Map<string, string>>()

export const nameField = ({ attrLink }: ScreenConfig, path: string, name: string) => {
  if (attrLink) given.set(attrLink, (given.get(attrLink) ?? new Map<string, string>()).set(path, name))
}

/** Screens draw fields from copies of their metadata: what a script calls a field now is asked for here. */
export const givenName = ({ attrLink }: ScreenConfig, { paramrealpath }: FieldMeta): string | undefined =>
  attrLink && given.get(attrLink)?.get(String(paramrealpath).toLowerCase())
