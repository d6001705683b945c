import { memo, useMemo } from 'react'
import { dateTypes, numberTypes } from '@/core/fieldTypes'
import { countNews } from '@/core/followed'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { isEmpty, isOn, isSaid, writePath } from '@/core/values'
import { switchItems } from './fieldKinds'
import { fieldState } from './fieldState'
import { ownField } from './ownField'
import { type FieldPlace, readField, usePlace } from './place'
import { controlNamed } from './registry'
import { useWatched } from './useField'

const saved = ['form', 'rowEditor', 'groupRow']
/** Texts such as "--" are no value of these. */
const noTexts = [...dateTypes, ...numberTypes, 'decimal_to_time']

/**
 * A template's default takes an empty value's place in the record itself, so that it is saved with it. Where a text is no
 * value, it is only shown.
 */
const fillDefault = (place: FieldPlace, field: FieldMeta) => {
  if (isEmpty(field.defaultdata) || !saved.includes(place.kind)) return
  if (noTexts.includes(String(ownField(field, place).datatype))) return
  const value = readField(place, field)
  if (!isSaid(value)) {
    writePath(place.record(), place.pathOf(field), String(field.defaultdata))
    countNews()
  }
}

const prepared = (given: FieldMeta, config: ScreenConfig, footer: boolean, labelname?: string): FieldMeta => {
  const field = labelname === undefined ? given : { ...given, labelname }
  if (footer) return { ...field, ...config.widget?.aggregateFieldStyle }
  const keepsFiles = isOn(config.uploadedfiles)
  if (field.paramrealpath === 'multifile' && keepsFiles) return { ...field, rendertype: 'multiFile' }
  // Where a record has no files of its own, such a field holds one, and has to show which.
  const holdsOne = field.datatype === 'multi_file' && field.rendertype === 'multiFile' && !keepsFiles
  return holdsOne ? { ...field, rendertype: undefined } : field
}

/** One field of a screen, whatever it is: draws the control that its metadata asks for. */
export const Field = memo(({ field }: { field: FieldMeta }) => {
  const place = usePlace()
  const {
    shown,
    look,
    name: label,
  } = useWatched(() => {
    const state = fieldState(place, field)
    if (state.shown) fillDefault(place, field)
    return state
  })
  const config = place.config()
  const footer = place.kind === 'footer'
  const name = switchItems(field, config, footer)
  const own = useMemo(() => prepared(field, config, footer, label), [field, config, footer, label])
  if (!name || !shown) return null
  const Control = controlNamed(name)
  return <Control item={own} expressionControl={look} />
})
