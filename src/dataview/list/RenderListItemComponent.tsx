import { cloneElement, Fragment, memo, type ReactElement, useMemo, useState } from 'react'
import { ScrollView, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native'
import { RenderText, spokenText, textCell } from '@/controls/display'
import { type FieldPlace, isShown, lookOf, PlaceContext, stateEntry } from '@/controls/field'
import { translate } from '@/core/language'
import type { Dict, ExpressionState, FieldMeta, ScreenConfig } from '@/core/types'
import { Ground, Guard, Icon, Press, PressAround, palette, space, touch } from '@/core/ui'
import { isBlank, isEmpty, isOn } from '@/core/values'
import { checkIsShow, givenName } from '@/expressions'
import type { WidgetTemplate } from '@/themes'
import type { ListHost } from './host'
import { RowBackground } from './RowBackground'
import { cardLook, darkGround, groundOf, type RowPosition, readOn, rowColour } from './rowLook'
import { type Cell, type RowPlan, rowPlan } from './rowPlan'

interface Props {
  /** Of the row's title: it names what stands beside the row. */
  id?: string
  mainConfig: ScreenConfig
  widget: WidgetTemplate
  /** The list's columns, merged with the template, and where they stand. */
  itemConfig: FieldMeta[]
  plan: RowPlan
  value: Dict
  index: number
  place: RowPosition
  host: ListHost
  expression?: ExpressionState
  /** A child below its parent's row. */
  nested?: boolean
  /** The way to the row's actions stands over its right edge. */
  hasMenu?: boolean
  /** One of its values cannot be drawn: each cell fails alone. */
  guarded?: boolean
  /** How far the row is moved aside. */
  offset?: number
}

/** Buttons and the like under the row: they scroll sideways, or stand one below the other. */
const BottomArea = ({ cells, widget }: { cells: ReactElement[]; widget: WidgetTemplate }) => {
  const { bottomItemsDirection, bottomRowStyle, bottomSideStyle, bottomScrollContainer } = widget
  const drawn = cells.map((cell) => (
    <View key={cell.key} style={bottomSideStyle as ViewStyle}>
      {cell}
    </View>
  ))
  // One cell has the whole width: its text can end where the card does.
  if (bottomItemsDirection === 'col' || cells.length === 1)
    return <View style={bottomScrollContainer as ViewStyle}>{drawn}</View>
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={[{ flexGrow: 1 }, bottomScrollContainer as ViewStyle]}
    >
      <View style={[styles.line, styles.grown, bottomRowStyle as ViewStyle]}>{drawn}</View>
    </ScrollView>
  )
}

const isTypedIn = ({ datatype, rendertype }: FieldMeta) =>
  datatype === 'input' || datatype === 'description' || /counterButton$/i.test(rendertype ?? '')

/** As they are read. */
const textsIn = ({ top, left, lines, right, bottom }: RowPlan, texts: Map<FieldMeta, string>): string | undefined => {
  const cells = [...top, ...left, ...lines.flatMap(({ cells }) => cells), ...right, ...bottom]
  return cells.flatMap(({ column }) => texts.get(column) ?? []).join(', ') || undefined
}

/** How the cells of a row are drawn: texts and controls in colours that can be read where they lie. */
const cellDrawer = (
  { id, widget, value: row, index, expression, guarded }: Props,
  plan: RowPlan,
  place: FieldPlace,
  colour: ViewStyle | undefined,
  chevron: (column: FieldMeta) => ReactElement,
  said: Map<FieldMeta, string> | undefined,
) => {
  const styled = (column: FieldMeta) =>
    isBlank(expression) ? undefined : lookOf(stateEntry(place, column, 'style')?.css)
  // Texts were given their colours for the card's own ground.
  const ground = groundOf(colour, widget)
  const ownGround = plan.background || ground ? undefined : darkGround(widget)
  // Templates darken a picture for the white texts on it.
  const shade = (plan.background || plan.isPictured) && isOn(widget.backgroundImageGradient) ? palette.ink : undefined
  const drawText = (column: FieldMeta, given: FieldMeta) => {
    const drawn = textCell(place, column)
    const nativeID = given === plan.title ? id : undefined
    const text = said && spokenText(drawn)
    if (!drawn || (!nativeID && !text)) return drawn
    // The row's own button says it: nobody wants to hear it twice.
    if (text) said.set(given, text)
    return cloneElement(drawn as ReactElement<ViewProps>, { nativeID, 'aria-hidden': !!text || undefined })
  }
  const drawOn = (under: string | undefined, { column: given, Control, opens }: Cell, key: number): ReactElement => {
    if (opens) return chevron(given)
    const look = styled(given)
    const labelname = givenName(place.config(), given)
    const named = labelname === undefined ? given : { ...given, labelname }
    const column = under && Control === RenderText && !isOn(named.rowcolor) ? readOn(under, named) : named
    // What is half typed belongs to this row: the next one that is drawn here begins anew.
    const ownKey = place.kind === 'listRow' && isTypedIn(given) ? `${key} ${row.id ?? index}` : key
    if (guarded) {
      return (
        <Guard key={ownKey} subject={row} instead={() => null}>
          <Control item={column} expressionControl={look} />
        </Guard>
      )
    }
    // Texts, which most cells are, cost no component of their own.
    if (Control === RenderText && place.kind === 'listRow')
      return <Fragment key={key}>{drawText(column, given)}</Fragment>
    // Where the row's button lies behind the texts, it is named by itself.
    const isTitle = given === plan.title && !plan.holdsButtons
    return <Control key={ownKey} item={column} expressionControl={look} {...(isTitle && { nativeID: id })} />
  }
  return (cell: Cell, key: number, isOnPicture = false): ReactElement => {
    const under = isOnPicture ? undefined : (ground ?? ownGround)
    const drawn = drawOn(under, cell, key)
    // Texts are given their colours, other controls ask for them.
    const asks = cell.opens || cell.Control !== RenderText
    const asked = under ?? shade
    if (!asked || !asks) return drawn
    return (
      <Ground.Provider key={key} value={asked}>
        {drawn}
      </Ground.Provider>
    )
  }
}

type Area = 'top' | 'left' | 'right' | 'bottom'

/** The drawn cells in their places: around the body of the card, and all but the top ones before its picture. */
const inPlaces = (
  { top, left, right, bottom }: Record<Area, ReactElement[]>,
  body: ReactElement[],
  plan: RowPlan,
  { widget, value: row, index }: Props,
) => {
  const main = (
    <>
      {left.length || right.length ? (
        <View style={[styles.line, !bottom.length && styles.grown]}>
          {left.length ? <View style={[styles.left, widget.leftItemsStyle as ViewStyle]}>{left}</View> : null}
          <View style={[styles.body, styles.centred]}>{body}</View>
          {right.length ? <View style={[styles.right, widget.rightItemsStyle as ViewStyle]}>{right}</View> : null}
        </View>
      ) : (
        body
      )}
      {bottom.length ? <BottomArea cells={bottom} widget={widget} /> : null}
    </>
  )
  return (
    <>
      {top.length > 1 ? (
        <View style={styles.top}>
          {top.map((cell, index) => (
            <View key={cell.key} style={plan.top[index].box}>
              {cell}
            </View>
          ))}
        </View>
      ) : (
        top
      )}
      {plan.background ? (
        <RowBackground column={plan.background} row={row} index={index} gradient={isOn(widget.backgroundImageGradient)}>
          {main}
        </RowBackground>
      ) : (
        main
      )}
    </>
  )
}

/** One row of a list: its cells in the places that the template gives them. */
export const RenderListItemComponent = memo((props: Props) => {
  const { mainConfig, widget, itemConfig, value: row, index, host, expression, nested = false, offset } = props
  const place = useMemo(() => host.placeOf(row, index), [host, row, index])
  // An area that the user has closed. Rows are drawn by components that belonged to others before.
  const [closed, setClosed] = useState<{ row: unknown; area: string }>()
  const hidden = closed?.row === row.id ? closed?.area : undefined

  const isSeen = (column: FieldMeta) => (place.row ? isShown(place, column) : checkIsShow(column, expression, row))
  const shown = isBlank(expression) ? itemConfig : itemConfig.filter(isSeen)
  const plan = shown.length === itemConfig.length ? props.plan : rowPlan(shown, mainConfig, props.plan)

  const chevron = (column: FieldMeta) => {
    const toggle = () => setClosed(hidden ? undefined : { row: row.id, area: String(column.hideShowArea) })
    return (
      <Press
        key="opens"
        label={translate('more')}
        aria-expanded={!hidden}
        style={styles.chevron}
        onPress={isOn(column.showArrowIcon) ? toggle : () => host.press(row, column)}
      >
        <Icon
          name={hidden ? 'chevron-down' : 'chevron-right'}
          size={16}
          color={palette.faint}
          style={column.iconStyle}
        />
      </Press>
    )
  }
  // Behind a picture it would show at the corners alone.
  const colour = plan.background ? undefined : rowColour(row, widget, nested)
  const opens = host.opens?.(row) !== false
  // Takes the texts that the row's own button says, where that lies behind them.
  const said = opens && plan.holdsButtons ? new Map<FieldMeta, string>() : undefined
  const draw = cellDrawer(props, plan, place, colour, chevron, said)
  const drawArea = (area: Area) => (hidden === area ? [] : plan[area].map((cell, key) => draw(cell, key)))
  const areas = { top: drawArea('top'), left: drawArea('left'), right: drawArea('right'), bottom: drawArea('bottom') }
  // Side by side, the first one stands nearest to the body; one below the other, it stands above.
  if (widget.leftItemsStyle?.flexDirection !== 'column') areas.left.reverse()
  const body = (hidden === 'body' ? [] : plan.lines).map(({ key, cells, box, isPlain }) =>
    isPlain ? (
      draw(cells[0], key, plan.isPictured)
    ) : (
      <View key={key} style={box}>
        {cells.map((cell) => (
          <View key={itemConfig.indexOf(cell.column)} style={cell.box}>
            {draw(cell, 0, plan.isPictured)}
          </View>
        ))}
      </View>
    ),
  )
  const content = inPlaces(areas, body, plan, props)

  const isBelowOthers = !widget.horizontal && widget.type !== 'grid' && widget.type !== 'carousel'
  const card = cardLook(widget, props.place, !!host.tick && isBelowOthers, !!props.hasMenu)
  const moved = offset ? { transform: [{ translateX: offset }] } : undefined
  const look = { testID: `row-${index}`, style: colour || moved ? [card, colour, moved] : card }
  // Where no text tells the row from others, what stands beside it refers to the whole of it.
  const whole = plan.title ? look : { ...look, nativeID: props.id }
  const button = {
    disabled: isOn(row.fillEmptyData),
    ...(host.ticksByPress && { role: 'checkbox' as const, 'aria-checked': row.checkType === true }),
    'aria-expanded': widget.subWidget && Number(row.childrecordcount) > 0 ? !!row.subData : undefined,
    onPress: () => host.press(row),
  }
  const saysNothing = !props.guarded && plan.names?.every((name) => isEmpty(row[name]))
  const drawn = !opens ? (
    <View {...whole}>{content}</View>
  ) : said ? (
    <PressAround
      {...look}
      {...button}
      title={place.rowName?.()}
      titleId={props.id}
      showsTitle={!!plan.title && said.has(plan.title)}
      label={textsIn(plan, said)}
    >
      {content}
    </PressAround>
  ) : (
    <Press {...whole} {...button} label={saysNothing ? place.rowName?.() : undefined}>
      {content}
    </Press>
  )
  const hasOwnTexts = plan.isText && place.kind === 'listRow' && !props.guarded
  return hasOwnTexts ? drawn : <PlaceContext.Provider value={place}>{drawn}</PlaceContext.Provider>
})

const styles = StyleSheet.create({
  line: { flexDirection: 'row' },
  top: { flexDirection: 'row', alignItems: 'center', columnGap: space.s },
  grown: { flexGrow: 1 },
  left: { flexDirection: 'row', alignItems: 'center', maxWidth: '60%' },
  body: { flex: 1, minWidth: 0 },
  centred: { justifyContent: 'center' },
  right: { alignItems: 'flex-end', justifyContent: 'center', marginLeft: space.s },
  chevron: { minWidth: touch, minHeight: touch, alignItems: 'flex-end', justifyContent: 'center' },
})
