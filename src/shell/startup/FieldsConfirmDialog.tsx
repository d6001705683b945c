import { useMemo } from 'react'
import { View } from 'react-native'
import { Field, PlaceContext, recordPlace } from '@/controls/field'
import { appDialog } from '@/core/dialogs'
import { Buttons, Card, WhileIdle } from '@/core/dialogs/parts'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { Button, Layer, space } from '@/core/ui'

interface Content {
  showFields: FieldMeta[]
  value: Dict
  mainConfig: ScreenConfig
  /** The dialog stays open; this closes it when all is well. */
  onYes?: () => unknown
}
const state = appDialog<Content>()
const half = { flex: 1 }

const Body = ({ showFields, value, mainConfig, onYes }: Content) => {
  const place = useMemo(
    () => recordPlace(value, { config: () => mainConfig, expression: () => globValue.expression }),
    [value, mainConfig],
  )
  return (
    <Card percent={90}>
      <PlaceContext value={place}>
        <View style={{ alignSelf: 'stretch', gap: space.m }}>
          {showFields.map((field, index) => (
            <Field key={field.id ?? field.paramrealpath ?? index} field={field} />
          ))}
        </View>
      </PlaceContext>
      <Buttons>
        <Button kind="secondary" style={half} title={translate('no')} onPress={state.close} />
        <Button style={half} title={translate('yes')} onPress={() => onYes?.()} />
      </Buttons>
    </Card>
  )
}

const Host = () => {
  const content = state.useContent()
  return content ? (
    <Layer label={translate('confirmation')} onClose={state.close}>
      <WhileIdle>
        <Body {...content} />
      </WhileIdle>
    </Layer>
  ) : null
}

/** A question about a record, which the user can still change. */
export const FieldsConfirmDialog = Object.assign(Host, {
  show: (showFields: FieldMeta[], value: Dict, mainConfig: ScreenConfig, onYes?: () => unknown) =>
    state.open({ showFields, value, mainConfig, onYes }),
  hide: state.close,
})
