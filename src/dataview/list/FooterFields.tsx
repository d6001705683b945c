import { useMemo } from 'react'
import { StyleSheet, View } from 'react-native'
import { Field, PlaceContext, readField, recordPlace } from '@/controls/field'
import { Fonts } from '@/core/config'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { gutter, pairWidth, palette, space } from '@/core/ui'
import { asList, isBlank } from '@/core/values'
import { useListWidth } from './listWidth'

/** What a sum looks like where the template says nothing else. */
const look = {
  rendertype: 'labelValue',
  // Below the figures of the rows, which end at the right.
  containerStyle: { width: '100%', maxWidth: pairWidth, alignSelf: 'flex-end' },
  stylelabel: { color: palette.soft },
  valueStyle: { color: palette.ink, fontFamily: Fonts.nunitoBold, fontSize: 15 },
}

/** The sums of a list's columns. */
export const FooterFields = ({ config, value }: { config: ScreenConfig; value?: Dict }) => {
  const place = useMemo(() => recordPlace(value ?? {}, { kind: 'footer', config: () => config }), [config, value])
  const all = useMemo(() => asList<FieldMeta>(config.Footer).map((field) => ({ ...look, ...cleaned(field) })), [config])
  const { width } = useListWidth()
  const fields = all.filter((field) => !isBlank(readField(place, field)))
  if (!fields.length) return null
  return (
    <PlaceContext.Provider value={place}>
      <View style={styles.footer}>
        <View style={[styles.sums, { maxWidth: width }]}>
          {fields.map((field) => (
            <Field key={field.id} field={field} />
          ))}
        </View>
      </View>
    </PlaceContext.Provider>
  )
}

const cleaned = ({ rendertype, ...field }: FieldMeta): FieldMeta => (rendertype ? { rendertype, ...field } : field)

const styles = StyleSheet.create({
  sums: {
    width: '100%',
    alignSelf: 'center',
    paddingHorizontal: gutter,
    paddingVertical: space.m,
    gap: space.xs,
  },
  footer: {
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: palette.line,
    backgroundColor: palette.card,
  },
})
