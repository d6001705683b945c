import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { translate } from '@/core/language'
import { useSlice } from '@/core/store'
import { palette, Spinner, space, Txt, useLate } from '@/core/ui'

interface Props {
  style?: StyleProp<ViewStyle>
  /** Once the sign is to be seen. */
  lateStyle?: StyleProp<ViewStyle>
}

/** Stands in a screen's place while it loads. What loads quickly never shows it. */
export const LoadingView = ({ style, lateStyle }: Props) => {
  const late = useLate()
  return (
    <View role="progressbar" aria-label={translate('wait')} style={[styles.view, style, late && lateStyle]}>
      {late ? (
        <>
          <Spinner delay={0} label="" />
          <Txt aria-hidden kind="label">
            {translate('wait')}
          </Txt>
        </>
      ) : null}
    </View>
  )
}

/** Over a screen that works on something: presses wait at once, the sign comes when it takes long. */
export const BusyOverlay = () =>
  useSlice('loaderReducer').loader ? <LoadingView style={styles.over} lateStyle={styles.veil} /> : null

const styles = StyleSheet.create({
  view: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m },
  over: { ...StyleSheet.absoluteFill, zIndex: 20 },
  veil: { backgroundColor: `${palette.ground}B3` },
})
