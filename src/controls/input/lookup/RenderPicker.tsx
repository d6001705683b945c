import { memo, type ReactNode } from 'react'
import type { FieldMeta } from '@/core/types'
import type { ControlProps } from '../../field'
import { ChoiceList, RenderRadio } from './ChoiceList'
import { DoubleCombo } from './DoubleCombo'
import { MultiSelectCircle } from './MultiSelectCircle'
import { PickerC } from './PickerC'
import { TabStrip } from './TabStrip'

type Looks = [lookuptype: string, rendertype: string, draw: (props: ControlProps) => ReactNode][]

/** The first row that fits; "*" stands for any render type. */
const looks: Looks = [
  ['label', 'radio', (props) => <RenderRadio {...props} />],
  ['label', 'checkbox', (props) => <ChoiceList role="checkbox" {...props} />],
  ['label', 'doublecombo', (props) => <DoubleCombo {...props} />],
  ['label', '*', (props) => <TabStrip kind="text" {...props} />],
  ['icon', '*', (props) => <TabStrip kind="icon" {...props} />],
  ['button', 'dynamic', (props) => <TabStrip kind="dynamic" {...props} />],
  [
    'button',
    '*',
    (props) => <TabStrip kind={props.item.jsonConfig?.type === 'status' ? 'status' : 'button'} {...props} />,
  ],
]

const asPortraits = ({ rendertype, choosetype }: FieldMeta) =>
  rendertype === 'multiSelectCircle' || choosetype === 'multicomma'

/** Every field whose value is a row of a list. */
export const RenderPicker = memo((props: ControlProps) => {
  const { item } = props
  if (asPortraits(item)) return <MultiSelectCircle {...props} />
  const look = looks.find(([lookup, render]) => lookup === item.lookuptype && ['*', item.rendertype].includes(render))
  return look ? look[2](props) : <PickerC {...props} />
})
