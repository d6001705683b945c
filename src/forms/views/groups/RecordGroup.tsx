import { useMemo } from 'react'
import { StyleSheet, View } from 'react-native'
import { fieldLabel, usePlace } from '@/controls/field'
import type { FieldMeta } from '@/core/types'
import { Icon, palette, space, Txt } from '@/core/ui'
import { asList, isOn } from '@/core/values'
import { getRowItems } from '@/themes'
import { groupTemplate } from '../../groupTemplate'
import { FieldBlocks } from '../FieldBlocks'
import { pageGutter } from '../FormPage'
import { inTemplate } from '../formParts'

/** A group of one record: its fields stand in the form as the form's own do. */
export const RecordGroup = ({ group }: { group: FieldMeta }) => {
  const config = usePlace().config()
  const template = groupTemplate(group)
  const fields = useMemo(
    () => inTemplate(template, getRowItems(group, asList(config.showFields)), config),
    [group, config, template],
  )
  return (
    <View style={[styles.group, group.jsonConfig?.style]}>
      {isOn(template.isCollapse) ? (
        <View style={styles.head}>
          <Txt kind="heading" role="heading" style={styles.name}>
            {fieldLabel(group)}
          </Txt>
          <Icon name="chevron-down" size={14} color={palette.faint} />
        </View>
      ) : null}
      <FieldBlocks fields={fields} template={template} style={template.titleStyle && styles.titled} />
    </View>
  )
}

const styles = StyleSheet.create({
  group: { alignSelf: 'stretch' },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: space.s,
    paddingHorizontal: pageGutter,
    paddingVertical: space.m,
    borderTopWidth: 1,
    borderColor: palette.line,
    backgroundColor: palette.card,
  },
  name: { flex: 1 },
  // The title has room of its own below.
  titled: { paddingTop: 0, marginTop: -space.s },
})
