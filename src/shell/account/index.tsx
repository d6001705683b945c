import { type ComponentType, lazy, Suspense } from 'react'
import { registerRoutes } from '@/core/screens'
import { LoadingState } from '@/core/ui'

/** Most users seldom open these: they come when they are first needed. */
const later = <Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> => {
  const Screen = lazy(async () => ({ default: await load() })) as unknown as ComponentType<Props>
  return (props) => (
    <Suspense fallback={<LoadingState />}>
      <Screen {...props} />
    </Suspense>
  )
}

registerRoutes({
  Profile: later(async () => (await import('./Profile')).Profile),
  Register: later(async () => (await import('./Register')).Register),
  QRScanner: later(async () => (await import('../scanner/QRScanner')).QRScanner),
  Working: later(async () => (await import('./notices')).Working),
  Viro: later(async () => (await import('./notices')).Viro),
})
