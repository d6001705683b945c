import { type ComponentType, memo, type ReactNode } from 'react'
import { type ControlProps, variantsOf } from '../../field'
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

/** Looks that go before those. */
const variants = variantsOf<ComponentType<ControlProps>>('RenderPicker', { multiSelectCircle: MultiSelectCircle })

/** Every field whose value is a row of a list. */
export const RenderPicker = memo((props: ControlProps) => {
  const { item } = props
  const Variant = variants.of(item.choosetype === 'multicomma' ? 'multiSelectCircle' : item.rendertype)
  if (Variant) return <Variant {...props} />
  const look = looks.find(([lookup, render]) => lookup === item.lookuptype && ['*', item.rendertype].includes(render))
  return look ? look[2](props) : <PickerC {...props} />
})
