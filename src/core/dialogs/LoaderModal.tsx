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
  /** A change waits for it, and has not begun: nobody gives that up by an impatient touch. */
  isChange?: boolean
}

const state = appDialog<Wait>()
const hide = () => state.close()
const change: Wait = {}
/** After so long a wait for something to read, the user may want to do something else. */
const longWait = 5000
/** A load that hangs while the app starts must not shut the user out. */
const longestStart = 30_000

const Overlay = ({ leave, isChange }: Wait) => {
  // Input is blocked at once; what ends quickly does not flicker.
  const late = useLate()
  const wayOut = useLate(longWait) ? leave : undefined
  return (
    <Layer
      onTop
      role="progressbar"
      label={translate('wait')}
      shade={late ? 'rgba(17, 24, 39, 0.5)' : 'transparent'}
      onClose={isChange ? undefined : wayOut}
      onBack={isChange ? wayOut : leave}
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
  return wait && !isAsked ? <Overlay {...wait} /> : null
}

export const LoaderModal = Object.assign(Host, {
  /**
   * With `leave`, the user can go back, or end a long wait, and that is called. For what is read, and for a change that has not
   * begun (`isChange`), which can be left only after a long wait. Any other can't be left.
   */
  show: (leave?: () => void, isChange = false) => state.open(leave ? { leave, isChange } : change),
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
