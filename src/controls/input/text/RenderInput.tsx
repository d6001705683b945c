import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import type { FieldMeta, ScreenConfig } from '@/core/types'
import { palette, radius, shadow, space, Txt } from '@/core/ui'
import { isOn } from '@/core/values'
import { type ControlProps, fieldTestID } from '../../field'
import { OwnPosition } from './OwnPosition'
import { SearchBox, type SearchKind } from './SearchBox'
import { type BoxKind, TextBox } from './TextBox'
import { useTextField } from './useTextField'

type Variant = { box: BoxKind } | { search: SearchKind } | 'card'

const variants: Record<string, Variant> = {
  input: { box: {} },
  loginInput: { box: { secret: true } },
  inputRightIcon: { box: { rightIcon: 'check' } },
  inputLeftIcon: { box: { leftIcon: 'check' } },
  textRightInput: { box: { label: 'beside' } },
  inputSuggestionRows: { box: { label: 'none', searches: true } },
  searchInput: { search: {} },
  searchInputRightIcon: { search: {} },
  searchInputGradient: { search: { iconLeft: true, gradient: true } },
  searchInputLeftIconSquare: { search: { iconLeft: true, square: true } },
  card: 'card',
}

const variantOf = (item: FieldMeta, config: ScreenConfig): Variant => {
  if (Object.hasOwn(variants, String(item.rendertype))) return variants[item.rendertype!]
  if (!isOn(item.iscriteria)) return variants.input
  if (isOn(config.widget?.filterGradient)) return variants.searchInputGradient
  return String(config.widget?.filterInputType) === '2' ? variants.searchInputLeftIconSquare : variants.searchInput
}

const Drawn = ({ item, expressionControl }: ControlProps) => {
  const field = useTextField(item)
  const variant = variantOf(item, field.place.config())
  if (variant === 'card') {
    return (
      <View style={[styles.card, item.containerStyle]} testID={fieldTestID(field.place, item)}>
        <Txt kind="label">{item.labelname}</Txt>
        <Txt style={[item.style, expressionControl]}>{field.text}</Txt>
      </View>
    )
  }
  const props = { item, field, expressionControl }
  return 'search' in variant ? (
    <SearchBox kind={variant.search} {...props} />
  ) : (
    <TextBox kind={variant.box} {...props} />
  )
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
