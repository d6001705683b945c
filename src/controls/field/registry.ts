import type { ComponentType } from 'react'
import type { TextStyle } from 'react-native'
import type { FieldMeta } from '@/core/types'
import { type ControlName, controlNames } from './fieldKinds'
import { PlainValue } from './PlainValue'

/** All that a control is given: its value, its state and its place it finds by itself. */
export interface ControlProps {
  item: FieldMeta
  /** What a script laid over the control's look. */
  expressionControl?: TextStyle
}

const controls = new Map<ControlName, ComponentType<ControlProps>>()

/** Each room adds the controls that it has. A control can be given only once. */
export const registerControls = (more: Partial<Record<ControlName, ComponentType<ControlProps>>>) => {
  for (const [name, control] of Object.entries(more) as [ControlName, ComponentType<ControlProps>][]) {
    if (!controlNames.includes(name)) throw new Error(`No field is drawn by a control named ${name}`)
    if (controls.has(name)) throw new Error(`The control ${name} is registered twice`)
    controls.set(name, control)
  }
}

/** A field whose control nobody gave still shows its value. */
export const controlNamed = (name: ControlName): ComponentType<ControlProps> => controls.get(name) ?? PlainValue

/** For the checks: every control has to be given by some room. */
export const missingControls = () => controlNames.filter((name) => !controls.has(name))
