import { memo, useEffect, useMemo, useRef, useState } from 'react'
import { useWindowDimensions, View } from 'react-native'
import { fieldPath, isShown, PlaceContext, usePlace, useWatched } from '@/controls/field'
import { OwnPosition } from '@/controls/input'
import { globValue } from '@/core/globValue'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { FailureBar, Gradient, isLow, useKeyboardRoom } from '@/core/ui'
import { asList, isOn } from '@/core/values'
import { onComingBack } from '@/platform/comingBack'
import { getBackgroundColor, getRowItems, useTemplates } from '@/themes'
import { holdsWork } from '../keptForm'
import { formPlace } from '../places'
import { completeForm } from '../refresh'
import { drawForm, type FormSession, formOf, sessionFor } from '../session'
import { CommentInput } from './comments/CommentInput'
import { FieldBlocks } from './FieldBlocks'
import { FormFoot } from './FormFoot'
import { FormHead, headHeight, headOf } from './FormHead'
import { FormPage } from './FormPage'
import { foot } from './foot'
import { formParts, templateOf } from './formParts'
import { withNext } from './nextField'
import { useViewTime } from './useViewTime'

/** Text boxes in the order in which the page shows them, those of groups of one record included. */
const inOrder = (fields: FieldMeta[], { showFields }: ScreenConfig) =>
  fields.flatMap((field) =>
    field.datatype === 'group' && field.recordtype !== 'rows' ? getRowItems(field, asList(showFields)) : [field],
  )

/** Part of the record could not be read when the form was opened. */
const Incomplete = ({ form }: { form: FormSession }) => {
  const isIncomplete = useWatched(() => form.isUnread || form.isNameless || form.lacksStatuses)
  return isIncomplete ? <FailureBar text="recordUnread" onRetry={() => completeForm(form)} /> : null
}

/** Where a record of an indicator is made is noted also in fields that nobody sees. */
const HiddenPositions = ({ config }: { config: ScreenConfig }) => {
  const place = usePlace()
  const [hidden] = useState(() => {
    const isDrawn = (field: FieldMeta) => asList(config.showFields).includes(field) && isShown(place, field)
    const positions = asList<FieldMeta>(config.attrLink).filter(
      (field) => field.datatype === 'coordinate_auto' && !fieldPath(field).includes('.'),
    )
    return isOn(config.isIndicator) ? positions.filter((field) => !isDrawn(field)) : []
  })
  return hidden.map((field) => <OwnPosition key={fieldPath(field)} item={field} />)
}

/** An open keyboard makes a page low, too: a box would lose the focus in another place, and the keyboard would close again. */
const useLowPage = () => {
  const isNow = isLow(useWindowDimensions())
  const isTyping = useKeyboardRoom()
  const wasLow = useRef(isNow)
  if (!isTyping) wasLow.current = isNow
  return wasLow.current
}

interface Props {
  config: ScreenConfig
  value?: Dict
  expression?: ExpressionState
  height?: number | 'auto'
}

const Form = ({ config, height }: Props) => {
  // Scripts give fields new names: what is drawn is worked out again.
  const labels = useWatched(() =>
    asList<FieldMeta>(config.showFields)
      .map(({ labelname }) => labelname)
      .join(),
  )
  useTemplates(config)
  const template = templateOf(config)
  const parts = useMemo(() => formParts(config), [config, labels, template])
  const head = headOf(config)
  const endsWithComment = useLowPage()
  const fitted = height === 'auto'
  // On a page of several sections its buttons are at the form's end, not in a bar that stays in reach.
  const bar = fitted ? undefined : foot.bar
  const blocks = (
    <FieldBlocks
      fields={parts.fields}
      template={template}
      style={config.jsonConfig?.bodyStyle}
      above={head && headHeight()}
      whole={!!globValue.listScrollPositionHome}
    />
  )
  return (
    <FormPage
      fitted={fitted}
      background={getBackgroundColor(config)}
      foot={
        <>
          {endsWithComment ? null : <CommentInput />}
          {parts.atFoot.length ? (
            <View style={bar}>
              <View style={foot.page}>
                <FieldBlocks fields={parts.atFoot} template={template} />
              </View>
            </View>
          ) : null}
          <FormFoot config={config} parts={parts} style={bar} />
        </>
      }
    >
      <FormHead config={config} head={head} fields={parts.fields} />
      <Incomplete form={formOf(config)} />
      <HiddenPositions config={config} />
      {template.gradient ? <Gradient style={{ flexGrow: 1 }}>{blocks}</Gradient> : blocks}
      {endsWithComment ? <CommentInput /> : null}
    </FormPage>
  )
}

let lastKey = 0

/** Who comes back on another day to a new form that is still empty sees the dates with which it will be saved. */
const useNewDay = (config: ScreenConfig) =>
  useEffect(() => {
    const form = formOf(config)
    const follow = () => {
      if (form.isOfYesterday && !holdsWork(form)) form.followDay()
    }
    follow()
    return onComingBack(follow)
  }, [config])

/**
 * A process form as a screen. It is drawn once for its configuration: from then on each field follows the record by itself,
 * so that whatever is published neither takes the focus nor what is being typed.
 */
export const FormScreen = memo(
  (props: Props) => {
    const { config, value, expression } = props
    const place = useMemo(() => {
      const form = sessionFor(config, { data: value, expression })
      return withNext(formPlace(form), inOrder(formParts(config).fields, config))
    }, [config])
    const key = useMemo(() => ++lastKey, [config])
    useEffect(() => drawForm(formOf(config)), [config])
    useNewDay(config)
    useViewTime(config)
    return (
      <PlaceContext.Provider value={place}>
        <Form key={key} {...props} />
      </PlaceContext.Provider>
    )
  },
  (before, now) => before.config === now.config && before.height === now.height,
)
