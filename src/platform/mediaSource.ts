export type MediaSource = 'photos' | 'files' | undefined

/** Which of the two to pick from; nothing when the user gives up. The system's file picker shows photos as well. */
export const chooseMediaSource = async (_labels: Record<'photos' | 'files' | 'cancel', string>): Promise<MediaSource> =>
  'files'
