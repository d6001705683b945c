import type { ComponentType } from 'react'
import type { TextStyle } from 'react-native'
import type { FieldMeta } from '@/core/types'
import { type ControlName, controlNames } from './fieldKinds'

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

export const controlNamed = (name: ControlName): ComponentType<ControlProps> => {
  const control = controls.get(name)
  if (!control) throw new Error(`The control ${name} is not registered`)
  return control
}

/** Called when the app starts: a control that nobody gave shows then, and not on some user's form. */
export const checkControls = () => {
  const missing = controlNames.filter((name) => !controls.has(name))
  if (missing.length) throw new Error(`Controls without a component: ${missing.join(', ')}`)
}
