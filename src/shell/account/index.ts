import { registerRoutes } from '@/core/screens'
import { lazyPart } from '@/core/ui'

/** Most users seldom open these: they come when they are first needed. */
registerRoutes({
  Profile: lazyPart(async () => ({ default: (await import('./Profile')).Profile })),
  Register: lazyPart(async () => ({ default: (await import('./Register')).Register })),
  QRScanner: lazyPart(async () => ({ default: (await import('../scanner/QRScanner')).QRScanner })),
  Working: lazyPart(async () => ({ default: (await import('./notices')).Working })),
  Viro: lazyPart(async () => ({ default: (await import('./notices')).Viro })),
})
