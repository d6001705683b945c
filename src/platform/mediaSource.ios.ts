import { ActionSheetIOS } from 'react-native'
import type { MediaSource } from './mediaSource'
import { inOwnWindow } from './windows'

/** An iPhone keeps its photos apart from the files, so the user says which of the two to open. */
export const chooseMediaSource = ({ photos, files, cancel }: Record<'photos' | 'files' | 'cancel', string>) =>
  inOwnWindow(
    () =>
      new Promise<MediaSource>((resolve) => {
        ActionSheetIOS.showActionSheetWithOptions({ options: [photos, files, cancel], cancelButtonIndex: 2 }, (index) =>
          resolve((['photos', 'files', undefined] as const)[index]),
        )
      }),
  )
