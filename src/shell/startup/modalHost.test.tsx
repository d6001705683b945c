import { act, render, screen } from '@testing-library/react-native'
import { Platform } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { ReportTemplateModal } from '@/controls/bill/ReportTemplateModal'
import { ImageViewer } from '@/controls/display'
import { AudioPlayer, AudioRecordModal, VideoPlayerModal } from '@/controls/media'
import { AppStore } from '@/core/store'
import { GlobPopupModal } from '@/forms'
import { ModalHost } from './ModalHost'

jest.mock('@/platform/sound', () => ({ openSound: jest.fn() }))
jest.mock('@/platform/microphone', () => ({}))

const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }

/** Native windows, and how many of them stand in each other. */
const windows = (node: any = screen.toJSON(), depth = 0): number[] => {
  if (Array.isArray(node)) return node.flatMap((each) => windows(each, depth))
  if (!node || typeof node === 'string') return []
  const isWindow = /Modal/.test(node.type)
  return [...(isWindow ? [depth] : []), ...windows(node.children ?? [], depth + (isWindow ? 1 : 0))]
}

const dialogs: [string, () => unknown][] = [
  ['a picture', () => ImageViewer.show({ a: 'x.png' }, { paramrealpath: 'a' }, 0, 'x.png')],
  ['a recording', () => AudioRecordModal.show(async () => true)],
  ['a sound', () => AudioPlayer.show('x.mp3')],
  ['a film', () => VideoPlayerModal.show('x.mp4')],
  ['a bill', () => ReportTemplateModal.show('x.png')],
]

test.each(dialogs)(
  'over a form of the server %s opens within its window, where an iPhone shows it',
  async (_, open) => {
    await render(
      <SafeAreaProvider initialMetrics={metrics}>
        <Provider store={AppStore}>
          <ModalHost />
        </Provider>
      </SafeAreaProvider>,
    )
    const before = JSON.stringify(screen.toJSON()).length
    await act(async () => {
      GlobPopupModal.show('7')
      await new Promise((resolve) => setTimeout(resolve, 700))
    })
    const form = JSON.stringify(screen.toJSON()).length
    await act(async () => void open())
    expect([form > before, JSON.stringify(screen.toJSON()).length > form]).toEqual([true, true])
    expect(windows().filter((depth) => depth === 0)).toHaveLength(Platform.OS === 'ios' ? 1 : 2)
    // The form goes; what was opened over it stays.
    await act(async () => GlobPopupModal.hide())
    expect(windows()).toHaveLength(1)
  },
)
