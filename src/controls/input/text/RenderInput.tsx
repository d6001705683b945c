import { type ComponentType, memo, useMemo } from 'react'
import { StyleSheet, View } from 'react-native'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { palette, radius, shadow, space, Txt } from '@/core/ui'
import { isEmpty, isOn } from '@/core/values'
import {
  type ControlProps,
  type FieldPlace,
  fieldTestID,
  ownField,
  readField,
  usePlace,
  useWatched,
  variantsOf,
} from '../../field'
import { StoredSound } from '../../media'
import { InputWithNumberKeyboard, InputWithNumberKeyboard2 } from '../keypads/AmountKeypad'
import { TextPicker } from '../keypads/TextPicker'
import { isNumeric } from './numbers'
import { OwnPosition } from './OwnPosition'
import { SearchBox, type SearchKind } from './SearchBox'
import { type BoxKind, TextBox } from './TextBox'
import { useTextField } from './useTextField'

/** A box to type in, a search, or a component that brings its own ways of filling the field. */
type InputVariant = { box: BoxKind } | { search: SearchKind } | { Component: ComponentType<ControlProps> }

const Card = ({ item, expressionControl }: ControlProps) => {
  const { place, text } = useTextField(item)
  return (
    <View style={[styles.card, item.containerStyle]} testID={fieldTestID(place, item)}>
      <Txt kind="label">{item.labelname}</Txt>
      <Txt style={[item.style, expressionControl]}>{text}</Txt>
    </View>
  )
}

/** What Android phones and browsers record, and iPhones. */
const sound = /\.(mp3|m4a)$/

/** A stored recording is played; any other text is typed. */
const InputOrAudio = (props: ControlProps) => {
  const isSound = useWatched((place) => sound.test(String(readField(place, props.item) ?? '')))
  return isSound ? <StoredSound item={props.item} /> : <Box variant={plain} {...props} />
}

const plain = { box: {} } satisfies InputVariant
const search = {
  plain: { search: {} },
  onGradient: { search: { iconLeft: true, gradient: true } },
  square: { search: { iconLeft: true, square: true } },
} satisfies Record<string, InputVariant>

const inputVariants = variantsOf<InputVariant>('RenderInput', {
  input: plain,
  loginInput: { box: { secret: true } },
  inputRightIcon: { box: { rightIcon: 'check' } },
  inputLeftIcon: { box: { leftIcon: 'check' } },
  textRightInput: { box: { label: 'beside' } },
  inputSuggestionRows: { box: { label: 'none', searches: true } },
  searchInput: search.plain,
  searchInputRightIcon: search.plain,
  searchInputGradient: search.onGradient,
  searchInputLeftIconSquare: search.square,
  card: { Component: Card },
  inputWithNumberKeyboard: { Component: InputWithNumberKeyboard },
  inputWithNumberKeyboard2: { Component: InputWithNumberKeyboard2 },
  textpicker: { Component: TextPicker },
  inputOrAudio: { Component: InputOrAudio },
})

const variantOf = (item: FieldMeta, { widget }: ScreenConfig): InputVariant => {
  const own = inputVariants.of(item.rendertype)
  if (own || !isOn(item.iscriteria)) return own ?? plain
  if (isOn(widget?.filterGradient)) return search.onGradient
  return String(widget?.filterInputType) === '2' ? search.square : search.plain
}

const Box = ({ variant, ...rest }: ControlProps & { variant: Exclude<InputVariant, { Component: unknown }> }) => {
  const props = { ...rest, field: useTextField(rest.item) }
  return 'search' in variant ? (
    <SearchBox kind={variant.search} {...props} />
  ) : (
    <TextBox kind={variant.box} {...props} />
  )
}

/** A template may have made a plain box of it: what can be typed is for the screen's own field to say. */
const withOwnKind = (item: FieldMeta, place: FieldPlace): FieldMeta => {
  const { datatype, lookuptype } = ownField(item, place)
  return datatype !== item.datatype && isNumeric({ datatype }) && isEmpty(lookuptype) ? { ...item, datatype } : item
}

const Drawn = (given: ControlProps) => {
  const place = usePlace()
  const config = place.config()
  const item = useMemo(() => withOwnKind(given.item, place), [given.item, config])
  const props = { ...given, item }
  const variant = variantOf(item, config)
  return 'Component' in variant ? <variant.Component {...props} /> : <Box variant={variant} {...props} />
}

/** Every field that is typed into, and each one that has no control of its own. */
export const RenderInput = memo((props: ControlProps) => (
  <>
    <Drawn {...props} />
    {props.item.datatype === 'coordinate_auto' ? <OwnPosition item={props.item} /> : null}
  </>
))

const styles = StyleSheet.create({
  card: { padding: space.m, gap: space.xs, borderRadius: radius.m, backgroundColor: palette.card, ...shadow.card },
})
