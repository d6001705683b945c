import { DrawerActions } from '@react-navigation/native'
import { navigationRef } from '@/core/navigationRef'

const dispatch = (action: Parameters<typeof navigationRef.dispatch>[0]) => {
  if (navigationRef.isReady()) navigationRef.dispatch(action)
}
export const closeDrawer = () => dispatch(DrawerActions.closeDrawer())
export const toggleDrawer = () => dispatch(DrawerActions.toggleDrawer())

export const isDrawerOpen = () => {
  const steps = (navigationRef.isReady() && navigationRef.getRootState()?.history) || []
  return steps.some((step) => (step as { type?: string; status?: string }).status === 'open')
}
