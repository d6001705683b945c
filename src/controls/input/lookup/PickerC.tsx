import { useState } from 'react'
import { globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Html } from '@/core/ui'
import { checkHtml, checkTypeAndTranslate, isEmpty, isOn, withTags } from '@/core/values'
import { type ControlProps, type FieldPlace, fieldLabel, useFieldState, usePlace, useWatched } from '../../field'
import { ValueBox } from '../ValueBox'
import { choiceName, chosenRows } from './choice'
import { ListSheet } from './ListSheet'
import { useLookup } from './useLookup'

/** The names of what is chosen; the stored value itself where its name is not known. */
export const getPickerValue = (place: FieldPlace, item: FieldMeta): string =>
  chosenRows(place, item)
    .map((row) => row.name || choiceName(row, item) || (isEmpty(item.displayValue) ? row.id : item.displayValue))
    .join(', ')

/** A box with the chosen row's name. A press opens the list to choose from. */
export const PickerC = ({ item, expressionControl }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const name = useWatched((place) => getPickerValue(place, item))
  const list = useLookup(item)
  const [open, setOpen] = useState(false)
  const framed = (text: unknown) => `${item.postfix ?? ''}${text}${item.prefix ?? ''}`
  const asksByLabel = place.kind === 'criteria' && isOn(item.placeholderlabel)
  return (
    <>
      <ValueBox
        item={item}
        state={state}
        expressionControl={expressionControl}
        boxStyle={globValue.themeStyle?.picker?.containerStyle}
        value={
          name && checkHtml(name) ? (
            <Html html={withTags(name)} />
          ) : (
            name && framed(checkTypeAndTranslate(name, translate))
          )
        }
        placeholder={framed((asksByLabel && fieldLabel(item)) || translate(item.placeholdername || 'choose'))}
        icon={String(item.downshow) === '0' ? undefined : 'chevron-down'}
        open={open}
        onPress={() => {
          list.open()
          setOpen(true)
        }}
      />
      {open ? <ListSheet item={item} list={list} onClose={() => setOpen(false)} /> : null}
    </>
  )
}
