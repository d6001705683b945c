import { registerRoutes } from '@/core/screens'
import { later } from '@/core/ui'

/** Most users seldom open these: they come when they are first needed. */
registerRoutes({
  Profile: later(async () => ({ default: (await import('./Profile')).Profile })),
  Register: later(async () => ({ default: (await import('./Register')).Register })),
  QRScanner: later(async () => ({ default: (await import('../scanner/QRScanner')).QRScanner })),
  Working: later(async () => ({ default: (await import('./notices')).Working })),
  Viro: later(async () => ({ default: (await import('./notices')).Viro })),
})
