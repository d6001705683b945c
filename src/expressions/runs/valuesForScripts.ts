import { deviceKeys, openValues } from '@/core/globValue'
import type { Dict } from '@/core/types'
import { deepCopy } from '@/core/values'
import { offer, standInOf } from '../interpreter'
import { recordBehind } from './drafts'
import { ofSession } from './names'

interface Copy {
  of: unknown
  value: unknown
}

/** What scripts have of the device's members. The app's own next value takes the copy's place. */
const copies = ofSession(() => new Map<string, Copy>())

const ofDevice = new Set<unknown>(deviceKeys)

const read = (name: string): unknown => {
  const of = openValues()[name]
  const known = copies().get(name)
  return known && known.of === of
    ? known.value
    : write(name, typeof of === 'function' ? offer(of as never) : deepCopy(of))
}

const write = (name: string, value: unknown) => {
  copies().set(name, { of: openValues()[name], value })
  return value
}

/** The record with a form's values as its scripts see it: what the next user will have, too, is out of their reach. */
export const valuesForScripts = (values: Dict): Dict =>
  standInOf(
    values,
    () =>
      new Proxy(values, {
        get: (_, name: string) => (ofDevice.has(name) ? read(name) : values[name]),
        set: (_, name: string, value) => {
          if (ofDevice.has(name)) write(name, value)
          else values[name] = recordBehind(value)
          return true
        },
        deleteProperty: (_, name: string) =>
          ofDevice.has(name) ? write(name, undefined) === undefined : delete values[name],
      }),
  )
