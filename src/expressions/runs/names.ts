import { loginUserInfo } from '@/core/sessionUser'
import type { Dict } from '@/core/types'

/** Something that begins anew with each session. */
export const ofSession = <Value>(make: () => Value): (() => Value) => {
  let value = make()
  let owner: string | undefined
  return () => {
    const session = loginUserInfo?.sessionid
    if (session !== owner) {
      value = make()
      owner = session
    }
    return value
  }
}

/** Names that scripts assign without declaring them. They outlive the form, not the session. */
export const scriptGlobals = ofSession((): Dict => Object.create(null))

/**
 * The first of the records that has an acceptable member of this name. Texts write names in any letter case; one that is
 * written exactly so comes first.
 */
export const findName = (records: readonly Dict[], name: string, accepts: (record: Dict, name: string) => boolean) => {
  for (const record of records) if (Object.hasOwn(record, name) && accepts(record, name)) return { record, name }
  const wanted = name.toLowerCase()
  for (const record of records) {
    for (const key in record) if (key.toLowerCase() === wanted && accepts(record, key)) return { record, name: key }
  }
}
