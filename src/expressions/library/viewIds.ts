import { formSlot } from '@/core/formValues'
import { getFunctionMetaDataId, noSuchMetadata } from '@/session'
import type { ScriptRun } from '../runs/scriptRun'

const known = formSlot(() => new Map<string, string>())

/** The id of a list's code, or `noSuchMetadata`. An open form asks for it once: a scanner would wait for it with every code. */
export const viewIdOf = async ({ form }: ScriptRun, code: string): Promise<string> => {
  const ids = known.of(form.config)
  const id = ids.get(code) ?? (await getFunctionMetaDataId(code))
  if (id !== noSuchMetadata) ids.set(code, id)
  return id
}
