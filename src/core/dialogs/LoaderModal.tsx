import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { translate } from '../language'
import { Layer } from '../ui/Layer'
import { palette, radius, shadow } from '../ui/look'
import { Spinner, useLate } from '../ui/Spinner'
import { appDialog } from './appDialog'

const state = appDialog<true>()
const hide = () => state.close()
/** A load that hangs while the app starts must not shut the user out. */
const longestStart = 30_000

const Overlay = () => {
  // Input is blocked at once; what ends quickly does not flicker.
  const late = useLate()
  return (
    <Layer onTop role="progressbar" label={translate('wait')} shade={late ? 'rgba(17, 24, 39, 0.5)' : 'transparent'}>
      {late ? (
        <View aria-hidden style={styles.card}>
          <Spinner delay={0} />
        </View>
      ) : null}
    </Layer>
  )
}

/** Blocks the whole app while a long step runs. */
const Host = () => {
  useEffect(() => {
    const timer = setTimeout(hide, longestStart)
    return () => clearTimeout(timer)
  }, [])
  return state.useContent() ? <Overlay /> : null
}

export const LoaderModal = Object.assign(Host, {
  show: () => state.open(true),
  hide,
  isLoading: () => !!state.current(),
})

const styles = StyleSheet.create({
  card: {
    width: 96,
    height: 96,
    justifyContent: 'center',
    borderRadius: radius.l,
    backgroundColor: palette.card,
    ...shadow.raised,
  },
})
