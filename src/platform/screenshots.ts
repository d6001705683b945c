import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture'

export const blockScreenshots = (blocked: boolean): Promise<void> =>
  blocked ? preventScreenCaptureAsync() : allowScreenCaptureAsync()
