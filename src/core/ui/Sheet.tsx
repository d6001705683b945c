import { type ReactNode, useContext } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { SafeAreaInsetsContext } from 'react-native-safe-area-context'
import { translate } from '../language'
import { Icon } from './Icon'
import { Layer } from './Layer'
import { gutter, palette, space, touch } from './look'
import { useSheet } from './opener'
import { Press } from './Press'
import { Txt } from './Txt'
import { pullIsOurs, usePull } from './usePull'

export const CloseButton = ({ onPress, color = palette.soft }: { onPress?: () => void; color?: string }) => (
  <Press label={translate('close')} style={styles.close} onPress={onPress}>
    <Icon name="times" size={18} color={color} />
  </Press>
)

interface HeadProps {
  title?: string
  /** How many of the title's lines show: a record's name can be a page long, and what is to be chosen stands below it. */
  lines?: number
  onClose: () => void
}

const Head = ({ title, lines, onClose }: HeadProps) => (
  <View style={styles.head}>
    <Txt kind="heading" role={title ? 'heading' : undefined} numberOfLines={lines} style={styles.title}>
      {title}
    </Txt>
    <CloseButton onPress={onClose} />
  </View>
)

interface Props extends HeadProps {
  children: ReactNode
  testID?: string
}

/** From here on a sheet at the lower edge would be far from what was pressed. */
const wide = 700

/** A window from below: choices and short forms. A long content scrolls by itself; at its head it is pulled away. */
export const Sheet = ({ children, title, lines = 8, onClose, testID }: Props) => {
  useSheet()
  const isBelow = useWindowDimensions().width < wide
  const { offset, panHandlers } = usePull(onClose)
  return (
    <Layer place={isBelow ? 'below' : 'sheet'} label={title} onClose={onClose} offset={offset} testID={testID}>
      <View {...(isBelow && panHandlers)} style={isBelow && [styles.grip, pullIsOurs]}>
        {isBelow ? <View style={styles.handle} /> : null}
        <Head title={title} lines={lines} onClose={onClose} />
      </View>
      <View style={[styles.body, { paddingBottom: (useContext(SafeAreaInsetsContext)?.bottom ?? 0) + space.s }]}>
        {children}
      </View>
    </Layer>
  )
}

/** A window as large as the screen: something to work in, and below it the buttons that end it. */
export const WorkSheet = ({ title, children, buttons, onClose }: Props & { buttons: ReactNode }) => {
  useSheet()
  const { top, bottom } = useContext(SafeAreaInsetsContext) ?? { top: 0, bottom: 0 }
  return (
    <Layer place="full" label={title} onClose={onClose}>
      <View style={{ paddingTop: top }}>
        <Head title={title} onClose={onClose} />
      </View>
      {children}
      <View style={[styles.buttons, { paddingBottom: bottom + space.m }]}>{buttons}</View>
    </Layer>
  )
}

const styles = StyleSheet.create({
  grip: { paddingTop: space.s },
  handle: {
    position: 'absolute',
    top: 6,
    alignSelf: 'center',
    width: 36,
    height: 4,
    borderRadius: 2,
    backgroundColor: palette.edge,
  },
  buttons: { flexDirection: 'row', gap: space.s, paddingHorizontal: gutter, paddingTop: space.m },
  head: { flexDirection: 'row', alignItems: 'center', paddingLeft: gutter, paddingRight: space.s },
  title: { flex: 1, marginVertical: space.xs },
  close: { width: touch, height: touch, alignItems: 'center', justifyContent: 'center' },
  body: { flexShrink: 1 },
})
