import { useRef, useState } from 'react'
import { Animated, type GestureResponderEvent, PanResponder, StyleSheet } from 'react-native'
import { translate } from '@/core/language'
import { Box, fingerDown, Icon, isSideways, movedBy, Press, palette, radius, sidewaysIsOurs, Txt } from '@/core/ui'
import { isEmpty } from '@/core/values'
import type { ButtonProps } from './buttonKinds'

const thumb = 52
/** Between the thumb and the rail. */
const gap = 2

/** A press by a key or a screen reader: browsers count clicks only, phones name the spot of a touch. */
const isMeant = ({ nativeEvent }: GestureResponderEvent) =>
  (nativeEvent as unknown as UIEvent).detail === 0 || nativeEvent.pageX === undefined

/** A rail to swipe along: it confirms what must not happen by a chance touch. Keys and screen readers just press it. */
export const SliderButton = ({ item, testID, disabled, onPress }: ButtonProps) => {
  const position = useRef(new Animated.Value(0)).current
  const way = useRef(0)
  const press = useRef(onPress)
  press.current = onPress
  const goBack = () => Animated.spring(position, { toValue: 0, useNativeDriver: false }).start()
  const [pan] = useState(() =>
    PanResponder.create({
      onStartShouldSetPanResponderCapture: fingerDown,
      onMoveShouldSetPanResponderCapture: (_, gesture) => isSideways(gesture),
      onPanResponderMove: (_, gesture) => position.setValue(Math.min(way.current, Math.max(0, movedBy(gesture)))),
      onPanResponderTerminationRequest: () => false,
      onPanResponderTerminate: goBack,
      onPanResponderRelease: (_, gesture) => {
        if (way.current > 0 && movedBy(gesture) > way.current / 2) press.current()
        goBack()
      },
    }),
  )
  const title = translate(isEmpty(item.label) ? 'save' : item.label)
  return (
    <Box
      style={[styles.rail, disabled && styles.off, item.containerStyle]}
      onLayout={({ nativeEvent }) => {
        way.current = nativeEvent.layout.width - thumb - 2 * gap
      }}
    >
      <Txt allowFontScaling={false} style={styles.title}>
        {title}
      </Txt>
      <Animated.View
        style={[styles.thumb, sidewaysIsOurs, { transform: [{ translateX: position }] }]}
        {...(disabled ? {} : pan.panHandlers)}
      >
        <Press
          label={title}
          testID={testID}
          disabled={disabled}
          style={styles.arrows}
          onAccessibilityTap={() => onPress()}
          onPress={(event) => isMeant(event) && onPress()}
        >
          <Icon name="chevron-right" size={14} />
          <Icon name="chevron-right" size={14} />
        </Press>
      </Animated.View>
    </Box>
  )
}

const styles = StyleSheet.create({
  rail: {
    height: thumb + 2 * gap,
    padding: gap,
    alignSelf: 'stretch',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: '#F6D139',
  },
  off: { opacity: 0.45 },
  title: { textAlign: 'center', color: '#585858' },
  thumb: {
    position: 'absolute',
    top: gap,
    left: gap,
    width: thumb,
    height: thumb,
    borderRadius: radius.round,
    backgroundColor: palette.card,
  },
  arrows: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
})
