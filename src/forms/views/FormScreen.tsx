import { memo, useContext, useEffect, useMemo } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { PlaceContext, useWatched } from '@/controls/field'
import { FontSize, Fonts } from '@/core/config'
import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { translate, useLanguage } from '@/core/language'
import { setHeight } from '@/core/sizes'
import { useSlice } from '@/core/store'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { Button, EmptyState, FailureBar, Gradient, Icon, Press, space, Txt, touch } from '@/core/ui'
import { asList, checkTypeAndTranslate, isBlank, readPath } from '@/core/values'
import { getBackgroundColor, getRowItems, useTemplates, type WidgetTemplate } from '@/themes'
import { formPlace } from '../places'
import { completeForm } from '../refresh'
import { drawForm, type FormSession, formOf, sessionFor } from '../session'
import { lacksBand } from './band'
import { CommentInput } from './comments/CommentInput'
import { FieldBlocks } from './FieldBlocks'
import { FormFoot } from './FormFoot'
import { FormPage } from './FormPage'
import { formParts, templateOf } from './formParts'
import { withNext } from './nextField'
import { BesideContext } from './page'

interface HeaderProps {
  template: WidgetTemplate
  config: ScreenConfig
  /** What is drawn below it. */
  fields: FieldMeta[]
}

/** A title bar of the template's own, in the place of the screen's. */
const CustomHeader = ({ template, config, fields }: HeaderProps) => {
  useLanguage()
  // Else it lies behind the title, too.
  const isBare = useWatched((place) => lacksBand(template, fields, place))
  const { headerTitle } = useSlice('headerReducerTitle')
  const marginHorizontal = -useContext(BesideContext)
  const { customHeader, customHeaderContainerStyle } = template
  if (!customHeader) return null
  // A part of a page stands below no title of the screen's: it has the form's own.
  const title = customHeader.title === 'configTitle' ? headerTitle || config.title : customHeader.title
  const leadsBack = config.widget?.customHeader?.leftIcon === 'back'
  return (
    <View
      style={[
        styles.header,
        { marginHorizontal, minHeight: Math.max(touch, setHeight(7)) },
        customHeaderContainerStyle as ViewStyle,
      ]}
    >
      {isBare ? <Gradient style={StyleSheet.absoluteFill} /> : null}
      <Press
        label={translate('back')}
        disabled={!leadsBack}
        style={styles.back}
        onPress={leadsBack ? () => navigator.back({ byUser: true }) : undefined}
      >
        <Icon name="chevron-left" color="#fff" />
      </Press>
      <Txt role="heading" numberOfLines={1} style={styles.title}>
        {checkTypeAndTranslate(title, translate)}
      </Txt>
      <View style={styles.back} />
    </View>
  )
}

/** Text boxes in the order in which the page shows them, those of groups of one record included. */
const inOrder = (fields: FieldMeta[], { showFields }: ScreenConfig) =>
  fields.flatMap((field) =>
    field.datatype === 'group' && field.recordtype !== 'rows' ? getRowItems(field, asList(showFields)) : [field],
  )

/** Part of the record could not be read when the form was opened. */
const Incomplete = ({ form }: { form: FormSession }) => {
  const isIncomplete = useWatched(() => form.isUnread || form.isNameless)
  return isIncomplete ? <FailureBar text="recordUnread" onRetry={() => completeForm(form)} /> : null
}

interface Props {
  config: ScreenConfig
  value?: Dict
  expression?: ExpressionState
  height?: number | 'auto'
}

/** Somebody has deleted the record that a notice leads to. */
const Gone = ({ config, height }: Props) => (
  <FormPage fitted={height === 'auto'}>
    <CustomHeader template={templateOf(config)} config={config} fields={[]} />
    <EmptyState icon="question-circle" text="recordGone">
      <Button kind="secondary" icon="redo" title={translate('refresh')} onPress={() => completeForm(formOf(config))} />
    </EmptyState>
  </FormPage>
)

/** A list hands over what it shows of a record: that is there to read, also when the server has no more of it. */
const wasHandedOver = ({ config, opening }: FormSession) =>
  asList<FieldMeta>(config.showFields).some(({ paramrealpath }) => !isBlank(readPath(opening?.json, paramrealpath)))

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
  const blocks = (
    <FieldBlocks
      fields={parts.fields}
      template={template}
      style={config.jsonConfig?.bodyStyle}
      whole={!!globValue.listScrollPositionHome}
    />
  )
  return (
    <FormPage
      fitted={height === 'auto'}
      background={getBackgroundColor(config)}
      foot={
        <>
          <CommentInput />
          <FormFoot config={config} parts={parts} />
        </>
      }
    >
      <CustomHeader template={template} config={config} fields={parts.fields} />
      <Incomplete form={formOf(config)} />
      {template.gradient ? <Gradient>{blocks}</Gradient> : blocks}
    </FormPage>
  )
}

const Shown = (props: Props) => {
  const form = formOf(props.config)
  const isGone = useWatched(() => form.isGone)
  useEffect(() => {
    // The list below still has it.
    if (isGone) form.now.refreshwillback = '1'
  }, [isGone])
  return isGone && !wasHandedOver(form) ? <Gone {...props} /> : <Form {...props} />
}

const keys = new WeakMap<ScreenConfig, number>()
let lastKey = 0
const keyOf = (config: ScreenConfig) => {
  if (!keys.has(config)) keys.set(config, ++lastKey)
  return keys.get(config)
}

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
    useEffect(() => drawForm(formOf(config)), [config])
    return (
      <PlaceContext.Provider value={place}>
        <Shown key={keyOf(config)} {...props} />
      </PlaceContext.Provider>
    )
  },
  (before, now) => before.config === now.config && before.height === now.height,
)

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', zIndex: 1 },
  back: { width: touch + space.s, height: touch, alignItems: 'center', justifyContent: 'center' },
  title: { flex: 1, textAlign: 'center', color: '#fff', fontFamily: Fonts.nunitoExtraBold, fontSize: FontSize[21] },
})
