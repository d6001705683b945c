import { type ComponentType, useState } from 'react'
import { StyleSheet, type TextStyle, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import { useSlice } from '@/core/store'
import type { Dict, FieldMeta } from '@/core/types'
import { Box, Button, Icon, OnItsOwn, Press, palette, radius, readable, space, Txt, textOn, touch } from '@/core/ui'
import { asList, isEmpty, isNo, isOn } from '@/core/values'
import { fieldLabel, useFieldValue, usePlace, variantsOf } from '../../field'
import { BigCounterButton, CounterButton } from './Counters'
import { ButtonFrame, buttonTitle, MyButton } from './MyButton'
import { SliderButton } from './SliderButton'

export interface ButtonProps {
  item: FieldMeta
  expressionControl?: TextStyle
  busy?: boolean
  disabled?: boolean
  testID: string
  /** Reports the press; some buttons have several and name them. */
  onPress: (argument?: unknown) => void
}

const accent = () => Colors.DEFAULT_COLOR

/** A sign's name with the figure or word beside it: who reads that says it. */
const withShown = (name: string | undefined, title: unknown) => {
  const shown = isEmpty(title) ? '' : translate(String(title))
  return name?.includes(shown) ? name : `${name ?? ''} ${shown}`.trim()
}

const TextButton = ({ item, onPress, ...rest }: ButtonProps) => (
  <Press
    testID={rest.testID}
    disabled={rest.disabled}
    style={[styles.text, item.containerStyle]}
    onPress={() => onPress()}
  >
    <Txt allowFontScaling={false} style={[{ color: readable(accent()) }, item.textStyle, rest.expressionControl]}>
      {buttonTitle(item)}
    </Txt>
  </Press>
)

const IconButton = ({ item, onPress, expressionControl, ...rest }: ButtonProps) => {
  const place = usePlace()
  const { basketShow } = useSlice('mainReducer')
  const inBasket = asList<Dict>(basketShow).some(({ id }) => !isEmpty(id) && String(id) === String(place.record().id))
  const gradient = isOn(item.isGradient)
  const color = item.iconColor || (inBasket || gradient ? textOn(accent()) : accent())
  const icon = <Icon name={item.iconname} size={item.iconSize ?? 18} color={color} style={item.iconStyle} />
  const frame = [styles.icon, item.containerStyle, expressionControl]
  return (
    <Press
      label={withShown(buttonTitle(item) || item.iconname, item.title)}
      aria-selected={inBasket || undefined}
      testID={rest.testID}
      disabled={rest.disabled}
      onPress={() => onPress()}
    >
      {gradient ? (
        <ButtonFrame gradient style={frame}>
          {icon}
        </ButtonFrame>
      ) : (
        <Box style={[frame, inBasket && { backgroundColor: accent() }]}>
          {icon}
          {item.title ? <Txt style={{ color }}>{translate(item.title)}</Txt> : null}
        </Box>
      )}
    </Press>
  )
}

const LabelNameButton = ({ item, onPress, ...rest }: ButtonProps) => (
  <Press
    testID={rest.testID}
    disabled={rest.disabled}
    style={[styles.line, item.containerStyle]}
    onPress={() => onPress()}
  >
    <Txt style={[styles.grow, item.labelStyle]}>{fieldLabel(item)}</Txt>
    {item.icon ? (
      <Icon name={item.icon} size={16} style={item.titleStyle} />
    ) : (
      <Txt style={item.titleStyle}>{translate(item.title)}</Txt>
    )}
  </Press>
)

const ChoosePhotoButton = ({ item, onPress, disabled }: ButtonProps) => {
  const takesFiles = !!usePlace().file
  return (
    <View style={[styles.photo, item.containerStyle]}>
      <Txt kind="label">{fieldLabel(item)}</Txt>
      <View style={styles.row}>
        {['takePhoto', 'insertPhoto'].map((way) => (
          <Button
            key={way}
            kind="secondary"
            icon={way === 'takePhoto' ? 'camera' : 'image'}
            title={translate(way)}
            disabled={disabled || !takesFiles}
            style={styles.grow}
            onPress={() => onPress(way)}
          />
        ))}
      </View>
    </View>
  )
}

const ListButton = ({ item, onPress, busy, disabled, testID }: ButtonProps) => (
  <Press
    testID={testID}
    disabled={disabled || busy}
    aria-busy={busy || undefined}
    style={[styles.listButton, item.containerStyle]}
    onPress={() => onPress()}
  >
    <Icon name={item.iconname} size={18} color={accent()} style={item.iconStyle} />
    <Txt kind="label" allowFontScaling={false} style={item.textStyle}>
      {item.processname || fieldLabel(item)}
    </Txt>
  </Press>
)

const HeartButton = ({ item, onPress, disabled, testID }: ButtonProps) => {
  const value = useFieldValue(item)
  const on = !isEmpty(value) && !isNo(value)
  return (
    <Press
      label={fieldLabel(item) || translate('like')}
      aria-pressed={on}
      testID={testID}
      disabled={disabled}
      style={[styles.heart, item.style]}
      onPress={() => onPress()}
    >
      <Icon name={on ? 'heart' : 'heart-o'} size={24} color="#F4586D" />
    </Press>
  )
}

const RatingButton = ({ item, testID }: ButtonProps) => {
  const stars = Number(useFieldValue(item)) || 0
  return (
    <View
      role="img"
      aria-label={`${fieldLabel(item)} ${stars}/5`.trim()}
      testID={testID}
      style={[styles.stars, item.containerStyle]}
    >
      {/* By their colours they are told apart. */}
      <OnItsOwn>
        {[1, 2, 3, 4, 5].map((star) => (
          <Icon
            key={star}
            name={stars >= star ? 'star' : stars > star - 1 ? 'star-half-alt' : 'star'}
            size={12}
            color={stars > star - 1 ? '#F5B301' : '#D5DBE2'}
          />
        ))}
      </OnItsOwn>
    </View>
  )
}

/** A round button in a pale ring of its colour. */
const CircleButton = ({ item, onPress, disabled, testID, expressionControl }: ButtonProps) => {
  const went = String(item.labelname).toLowerCase() === translate('went').toLowerCase()
  const ring = went ? '#8E309730' : '#33BC9630'
  return (
    <Press testID={testID} disabled={disabled} style={styles.centre} onPress={() => onPress()}>
      <View style={[styles.circle, { backgroundColor: ring }, item.containerStyle]}>
        <ButtonFrame
          gradient
          colors={went ? ['#8E3097', '#D93A78'] : ['#007F86', '#1B8A68']}
          style={[styles.disc, expressionControl]}
        >
          <Txt kind="heading" style={styles.onColor}>
            {item.labelname}
          </Txt>
        </ButtonFrame>
      </View>
    </Press>
  )
}

const LikedButton = ({ item, testID }: ButtonProps) => {
  const [liked, setLiked] = useState(false)
  const color = liked ? '#fff' : palette.soft
  return (
    <Press
      label={withShown(fieldLabel(item) || translate('like'), item.count)}
      aria-pressed={liked}
      testID={testID}
      style={[styles.liked, liked && { backgroundColor: '#2F81E5' }, item.style]}
      onPress={() => setLiked(!liked)}
    >
      <Icon name="thumbs-up" size={15} color={color} />
      <Txt style={{ color }}>{item.count}</Txt>
    </Press>
  )
}

export const ContactButton = ({ item, onPress, disabled, testID, expressionControl }: ButtonProps) => (
  <Press
    label={translate(item.label) || fieldLabel(item) || (item.openCallButton ? translate('call') : undefined)}
    testID={testID}
    disabled={disabled}
    style={[styles.contact, item.containerStyle, expressionControl]}
    onPress={() => onPress()}
  >
    <Icon name={item.icon} size={15} color={accent()} style={item.iconStyle} />
    {item.label ? (
      <Txt kind="label" style={item.textStyle}>
        {translate(item.label)}
      </Txt>
    ) : null}
  </Press>
)

export const PlainButton = (props: ButtonProps) => <MyButton {...props} onPress={() => props.onPress()} />

/** Buttons by render type; every other one is plain. */
export const buttonVariants = variantsOf<ComponentType<ButtonProps>>('RenderButton', {
  button: PlainButton,
  textButton: TextButton,
  iconButton: IconButton,
  labelNameButton: LabelNameButton,
  imagepicker: ChoosePhotoButton,
  DVBottomButton: ListButton,
  heartButton: HeartButton,
  starRating: RatingButton,
  circle: CircleButton,
  likedButton: LikedButton,
  contactButton: ContactButton,
  counterButton: CounterButton,
  bigCounterButton: BigCounterButton,
  slide: SliderButton,
})

const styles = StyleSheet.create({
  text: { minHeight: touch, justifyContent: 'center', paddingHorizontal: space.s },
  icon: {
    minWidth: touch,
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    borderRadius: radius.m,
  },
  line: { minHeight: touch, flexDirection: 'row', alignItems: 'center', gap: space.m },
  grow: { flex: 1 },
  row: { flexDirection: 'row', gap: space.m, alignSelf: 'stretch' },
  photo: { alignSelf: 'stretch', gap: space.s },
  listButton: { minHeight: touch, alignItems: 'center', justifyContent: 'center', gap: space.xs },
  heart: { minWidth: touch, minHeight: touch, alignItems: 'flex-end', justifyContent: 'center' },
  stars: { flexDirection: 'row', gap: 2 },
  centre: { alignSelf: 'center' },
  circle: { width: 120, height: 120, borderRadius: 60, padding: 8 },
  disc: { flex: 1, borderRadius: radius.round, alignItems: 'center', justifyContent: 'center', padding: space.xs },
  onColor: { color: '#fff', textAlign: 'center' },
  liked: {
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: space.s,
    paddingHorizontal: space.m,
    borderRadius: radius.round,
  },
  contact: {
    minWidth: touch,
    minHeight: touch,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
  },
})
