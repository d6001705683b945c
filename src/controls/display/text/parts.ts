import type { ReactElement } from 'react'
import type { StyleProp, TextStyle } from 'react-native'
import type { Dict, FieldMeta } from '@/core/types'
import { colourIn, getIconName } from '@/core/values'
import { pressField } from '../../abilities/press'
import type { FieldPlace } from '../../field/place'

/** What a layout draws a text from. */
export interface TextParts {
  field: FieldMeta
  text: string
  place: FieldPlace
  /** The record around the value: its colours may dress the text. */
  record: Dict
  /** Laid over the text last: an expression's style for the field. */
  override?: StyleProp<TextStyle>
  /** On lists and in row groups titles may stand in the colour of the record's state. */
  showsState?: boolean
  /** The text holds markup. */
  isRich?: boolean
}
/** Layouts are plain functions: a cell of a list costs no component of its own. */
export type Layout = (parts: TextParts) => ReactElement | null

/** A row's colour comes as a text or as a style record. */
export const colourOf = (colour: unknown): string | undefined =>
  colourIn(typeof colour === 'string' ? colour : (colour as Dict | null)?.backgroundColor)

export const iconOf = ({ defaultIconName, iconname, showIcon }: FieldMeta): string | undefined =>
  String(showIcon) === '0' ? undefined : defaultIconName || getIconName(iconname) || undefined

/** In a list a text that can be pressed stands for its row: a finger may press it, but it is no button of its own. */
export const asRow = ({ place }: TextParts) =>
  place.kind === 'listRow' ? ({ accessible: false, accessibilityRole: 'none', tabIndex: -1 } as const) : undefined

/** A press on a text, which changes nothing itself. */
export const report = ({ place, field }: Pick<TextParts, 'place' | 'field'>) => void pressField(place, field)
