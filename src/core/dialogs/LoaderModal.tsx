import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { translate } from '../language'
import { Button } from '../ui/Button'
import { Layer } from '../ui/Layer'
import { palette, radius, shadow } from '../ui/look'
import { Spinner, useLate } from '../ui/Spinner'
import { alertState } from './alertState'
import { appDialog } from './appDialog'

interface Wait {
  leave?: () => void
}

const state = appDialog<Wait>()
const hide = () => state.close()
const change: Wait = {}
/** After so long a wait for something to read, the user may want to do something else. */
const longWait = 5000
/** A load that hangs while the app starts must not shut the user out. */
const longestStart = 30_000

const Overlay = ({ leave }: Wait) => {
  // Input is blocked at once; what ends quickly does not flicker.
  const late = useLate()
  const wayOut = useLate(longWait) ? leave : undefined
  return (
    <Layer
      onTop
      role="progressbar"
      label={translate('wait')}
      shade={late ? 'rgba(17, 24, 39, 0.5)' : 'transparent'}
      onClose={wayOut}
      onBack={leave}
    >
      {late ? (
        <View aria-hidden={!wayOut} style={styles.card}>
          <Spinner delay={0} label="" />
          {wayOut ? <Button kind="quiet" title={translate('cancel')} onPress={wayOut} /> : null}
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
  const wait = state.useNow()
  // What it waits for can be an answer of the user: a question stays in reach.
  const isAsked = !!alertState.useNow()
  return wait && !isAsked ? <Overlay leave={wait.leave} /> : null
}

export const LoaderModal = Object.assign(Host, {
  /** With `leave`, the user can go back, or end a long wait, and that is called. Only for what is read: a change can't be left. */
  show: (leave?: () => void) => state.open(leave ? { leave } : change),
  hide,
  isLoading: () => !!state.current(),
})

const styles = StyleSheet.create({
  card: {
    minWidth: 96,
    minHeight: 96,
    padding: 12,
    justifyContent: 'center',
    borderRadius: radius.l,
    backgroundColor: palette.card,
    ...shadow.raised,
  },
})
