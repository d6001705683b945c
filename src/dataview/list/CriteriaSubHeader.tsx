import { type Dispatch, type ReactNode, type SetStateAction, useEffect, useMemo } from 'react'
import { ScrollView, StyleSheet, View, type ViewStyle } from 'react-native'
import { shownText } from '@/controls/display'
import { criteriaPlace, Field, fieldLabel, PlaceContext, switchItems, usePlace, useWatched } from '@/controls/field'
import { globFunctions, globValue } from '@/core/globValue'
import { translate, useLanguage } from '@/core/language'
import { heightPixel } from '@/core/sizes'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { barInk, Gradient, gutter, Icon, Press, palette, radius, Sheet, space, Txt, touch } from '@/core/ui'
import { asList, isEmpty, isObject, isOn } from '@/core/values'
import { checkIsShow } from '@/expressions'
import { getBackgroundColor } from '@/themes'
import { operandsOf } from '../criteria'
import { sessionOf } from '../listSession'
import { CriteriaChange, chooseRange } from '../openDataView'
import { useListWidth } from './listWidth'

/** So many filters have room above the list. */
const mostInPanel = 4

/** Filters as they are drawn: some in a look that the template has for their place. The config's own stay as they are. */
const drawnCriteria = (fields: unknown, { widget }: ScreenConfig, expression?: ExpressionState): FieldMeta[] => {
  // Their names stand on the gradient itself.
  const label = isOn(widget?.criteriaGradient) ? { color: barInk() } : undefined
  return asList<FieldMeta>(fields as FieldMeta[])
    .map((field): FieldMeta => {
      const slots = asList<FieldMeta>(widget?.criterias).filter(
        ({ position }) => field.themepositionno && String(position) === String(field.themepositionno),
      )
      return Object.assign(label ? { labelStyle: label, inputLabelStyle: label } : {}, field, ...slots)
    })
    .filter((field) => isOn(field.isshow) || checkIsShow(field, expression))
}

/** What always stands above a list asks for its value by its name, and so takes one line. */
const inOneLine = (field: FieldMeta): FieldMeta =>
  ['combo', 'popup'].includes(String(field.lookuptype))
    ? { ...field, labelnameshow: '0', placeholderlabel: '1' }
    : field

/** What is one box. A week, or choices that are all in sight, take the whole width. */
const isBox = (field: FieldMeta) =>
  isEmpty(field.jsonConfig?.widget?.rendertype || field.rendertype) &&
  (['combo', 'popup'].includes(String(field.lookuptype)) ||
    ['RenderInput', 'RenderDatePicker'].includes(String(switchItems(field))))

const widthOf = (field: FieldMeta, columns: number): ViewStyle => {
  const percent = Number.parseFloat(String(field.columnwidth))
  if (percent > 0) return { width: `${Math.min(100, percent)}%` }
  return columns > 1 && isBox(field) ? { flexBasis: `${100 / columns}%`, flexGrow: 1 } : { width: '100%' }
}

const Fields = ({ fields, columns = 1 }: { fields: FieldMeta[]; columns?: number }) => (
  <View style={[styles.fields, { maxWidth: useListWidth().width }]}>
    {fields.map((field) => (
      <View key={field.id} style={[styles.field, widthOf(field, columns)]}>
        <Field field={field} />
      </View>
    ))}
  </View>
)

/** Covers the room that the page leaves above its first row, so that scrolled rows end at some distance. */
const Above = ({ children, fitted }: { children: ReactNode; fitted?: boolean }) => {
  const config = usePlace().config()
  const { bodyStyle = {}, criteriaGradient } = config.widget ?? {}
  const { padding = 0, paddingVertical = padding, paddingTop = paddingVertical } = bodyStyle as ViewStyle
  const cover = {
    // A list as high as its rows leaves no such room.
    marginBottom: fitted ? 0 : -Math.min(space.m, Number(paddingTop) || 0),
    backgroundColor: getBackgroundColor(config),
  }
  return <View style={[styles.above, !criteriaGradient && cover]}>{children}</View>
}

const textOf = (value: unknown): string => {
  if (Array.isArray(value)) return value.map(textOf).join(', ')
  return isObject(value) ? (value as Dict).name || operandsOf(value)[0] : String(value)
}

const isAsking = ({ defaultvalue }: FieldMeta) => operandsOf(defaultvalue).length > 0

/** A switch that asks for what is not so looks as one that asks for nothing. */
const asksForNo = (field: FieldMeta) =>
  switchItems(field) === 'RenderSwitch' && isAsking(field) && !isOn(field.defaultvalue)

interface ActiveProps {
  fields: FieldMeta[]
  which?: (field: FieldMeta) => boolean
  fitted?: boolean
}

/** What the list is narrowed to and no field above it shows, each with the way to take it back. */
const ActiveFilters = ({ fields, which = isAsking, fitted }: ActiveProps) => {
  const place = usePlace()
  useWatched((place) => JSON.stringify(place.record()))
  const { width } = useListWidth()
  const active = fields.filter(which)
  if (!active.length) return null
  return (
    <Above fitted={fitted}>
      <View style={[styles.chips, { maxWidth: width }]}>
        {active.map((field) => (
          <Press
            key={field.id}
            label={`${translate('clear')}: ${fieldLabel(field)}`}
            style={styles.chip}
            onPress={() => void place.commit(field, { [place.pathOf(field)]: '' })}
          >
            <Txt kind="label" numberOfLines={1} style={styles.chipText}>
              {fieldLabel(field)}:{' '}
              {typeof field.defaultvalue === 'object' ? textOf(field.defaultvalue) : shownText(place, field)}
            </Txt>
            <Icon name="times" size={12} />
          </Press>
        ))}
      </View>
    </Above>
  )
}

interface Props {
  config: ScreenConfig
  expression?: ExpressionState
  /** The list below is as high as its rows. */
  fitted?: boolean
  /** The panel is open. */
  open: boolean
  setOpen: Dispatch<SetStateAction<boolean>>
}

/** The filters above a list. Where it has a panel of them, the filter button in the header opens and closes that. */
export const CriteriaSubHeader = ({ config, expression, fitted, open, setOpen }: Props) => {
  useLanguage()
  const place = useMemo(() => {
    const place = criteriaPlace(config, (value, criterion) => CriteriaChange(value, criterion, config), {
      expression: () => expression,
      chooseRange: (field, start, end) => {
        const loaded = chooseRange(config, field, start, end)
        place.publish()
        return loaded
      },
      chosenRange: () => sessionOf(config)?.range,
      hasFailed: () => !!sessionOf(config)?.state.failed,
    })
    return place
  }, [config, expression])
  useEffect(() => {
    const session = sessionOf(config)
    if (session) session.filter = place
  }, [place])
  const { columns } = useListWidth()
  const panel = asList<FieldMeta>(config.CriteriaAdvanced)
  useEffect(() => {
    if (!panel.length) return
    const toggle = () => setOpen((open) => !open)
    globFunctions.DataViewCriteriaAdvanced = toggle
    return () => {
      if (globFunctions.DataViewCriteriaAdvanced === toggle) globFunctions.DataViewCriteriaAdvanced = undefined
    }
  }, [panel.length])

  const always = asList<FieldMeta>(config.Criteria).filter(({ ismandatorycriteria }) => isOn(ismandatorycriteria))
  const fields = drawnCriteria(panel.length ? panel : always, config, expression)
  if (!fields.length) return null
  globValue.subHeaderRendered = true

  const { criteriaGradient } = config.widget ?? {}
  const close = () => setOpen(false)
  const content = (): ReactNode => {
    if (panel.length && !open) return <ActiveFilters fields={panel} fitted={fitted} />
    if (!panel.length || fields.length <= mostInPanel) {
      return (
        <>
          <Above fitted={fitted}>
            {/* As the rows below: one above the other, they would leave a desk hardly any of those. */}
            <Fields fields={panel.length ? fields : fields.map(inOneLine)} columns={columns} />
          </Above>
          <ActiveFilters fields={panel.length ? panel : always} which={asksForNo} fitted={fitted} />
        </>
      )
    }
    return (
      <Sheet title={translate('filter')} onClose={close}>
        <ScrollView keyboardShouldPersistTaps="handled">
          {/* The template's looks are for the gradient. */}
          <Fields fields={isOn(criteriaGradient) ? drawnCriteria(panel, {}, expression) : fields} />
        </ScrollView>
      </Sheet>
    )
  }
  return (
    <PlaceContext.Provider value={place}>
      {isOn(criteriaGradient) ? (
        <Gradient style={{ paddingBottom: heightPixel(10) }}>{content()}</Gradient>
      ) : criteriaGradient ? null : (
        content()
      )}
    </PlaceContext.Provider>
  )
}

const styles = StyleSheet.create({
  above: { zIndex: 1, paddingVertical: space.m },
  fields: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    width: '100%',
    alignSelf: 'center',
    paddingHorizontal: gutter - space.xs,
    rowGap: space.m,
  },
  field: { paddingHorizontal: space.xs },
  chips: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: space.s,
    width: '100%',
    alignSelf: 'center',
    paddingHorizontal: gutter,
  },
  chip: {
    minHeight: touch,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderRadius: radius.round,
    backgroundColor: palette.card,
  },
  chipText: { flexShrink: 1, color: palette.ink },
})
