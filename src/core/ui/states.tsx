import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { translate, useLanguage } from '../language'
import { Button } from './Button'
import { Icon } from './Icon'
import { gutter, palette, space } from './look'
import { Spinner } from './Spinner'
import { Txt } from './Txt'

interface Props {
  icon?: string
  /** Dictionary keys or texts. */
  title?: string
  text?: string
  /** What the user can do about it. */
  children?: ReactNode
}

/** Stands where there is nothing to show, and says so. */
export const EmptyState = ({ icon = 'inbox', title, text = 'noData', children }: Props) => {
  useLanguage()
  return (
    <View style={styles.state}>
      <View style={styles.disc}>
        <Icon name={icon} size={30} color={palette.faint} />
      </View>
      {title ? (
        <Txt kind="heading" style={styles.text}>
          {translate(title)}
        </Txt>
      ) : null}
      <Txt style={[styles.text, { color: palette.soft }]}>{translate(text)}</Txt>
      {children}
    </View>
  )
}

/** Stands where something could not be loaded, with the way to try again. */
export const ErrorState = ({ text = 'requestError', onRetry }: { text?: string; onRetry?: () => void }) => (
  <EmptyState icon="exclamation-triangle" text={text}>
    {onRetry ? <Button kind="secondary" icon="redo" title={translate('retry')} onPress={onRetry} /> : null}
  </EmptyState>
)

/** Stands over what is there when it could not be loaded, or not all of it. */
export const FailureBar = ({ text = 'requestError', onRetry }: { text?: string; onRetry?: () => void }) => {
  useLanguage()
  return (
    <View role="status" aria-live="polite" style={styles.bar}>
      <Txt kind="label" style={styles.barText}>
        {translate(text)}
      </Txt>
      <Button kind="quiet" icon="redo" title={translate('retry')} onPress={onRetry} />
    </View>
  )
}

export const LoadingState = () => <Spinner style={styles.state} label={translate('wait')} />

const styles = StyleSheet.create({
  state: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: space.m, padding: space.xl },
  disc: {
    width: 72,
    height: 72,
    borderRadius: 36,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.fill,
  },
  // The button brings room of its own.
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: gutter,
    paddingRight: gutter - space.m,
    backgroundColor: palette.card,
  },
  barText: { flex: 1, color: palette.danger },
  text: { textAlign: 'center', maxWidth: 320 },
})
