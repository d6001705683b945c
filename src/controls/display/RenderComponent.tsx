import { View } from 'react-native'
import { type BodyProps, screenKindFor } from '@/core/screens'
import { EmptyState } from '@/core/ui'
import { isBlank } from '@/core/values'
import { getBackgroundColor, useTemplates } from '@/themes'

/** Draws whatever the configuration is one of: as a screen, as a section of a page, or in a window. */
export const RenderComponent = (props: BodyProps) => {
  const { config, value, height } = props
  // The ground is the template's, too.
  useTemplates(config ?? {})
  if (isBlank(config)) return null
  const limit = Number(config.layoutConfig?.dataLimit)
  const shown = limit > 0 && Array.isArray(value) ? value.slice(0, limit) : value
  const Body = screenKindFor(config, value)?.Body
  return (
    <View style={[{ backgroundColor: getBackgroundColor(config) }, height === undefined ? { flex: 1 } : { height }]}>
      {Body ? <Body {...props} value={shown} /> : <EmptyState icon="question-circle" text="unknownPage" />}
    </View>
  )
}
