import { Platform } from 'react-native'
import { storedFileAddress } from '@/core/files'
import type { Dict } from '@/core/types'
import { AudioPlayer } from './AudioPlayer'
import { mediaAddress } from './address'
import { VideoPlayerModal } from './VideoPlayerModal'

/** The player of iPhones takes no address with a question in it. */
const videoAddress = (path: string) =>
  Platform.OS === 'ios' || /^\w+:/.test(path) ? mediaAddress(path) : storedFileAddress(path)

/** Plays a stored sound or video in a window of its own. False for every other kind of file. */
export const showMedia = (extension: string, path: string, title?: string, record?: Dict): boolean => {
  if (extension === 'mp4') VideoPlayerModal.show(videoAddress(path), record)
  else if (extension === 'mp3' || extension === 'm4a') AudioPlayer.show(mediaAddress(path), title)
  else return false
  return true
}
