import { ReportTemplateModal } from '@/controls/bill/ReportTemplateModal'
import { ImageViewer } from '@/controls/display'
import { AudioPlayer, AudioRecordModal, VideoPlayerModal } from '@/controls/media'
import { WidgetModal } from '@/core/dialogs'
import { OpenCamera, OpenImagePicker, pickFiles } from '@/core/files'
import { translate } from '@/core/language'
import { GlobPopupModal } from '@/forms'
import { addContact } from '@/platform/contacts'
import { openDocument } from '@/platform/documents'
import { openSignInPage } from '@/platform/signInPage'
import { metaId } from '../../sample-server/metadata/ids'
import { around, enterAs, press, reachable, startApp, wait } from './company'
import { phone } from './phone'

beforeEach(phone.reset)

const serverForm = () => GlobPopupModal.show(metaId('form task.insert'))
const menu = async (area: string, ...names: string[]) => {
  await press(area)
  await press('Цэс')
  for (const name of names) await press(name)
}

const places: Record<string, () => unknown> = {
  'a page': () => {},
  'a list': () => menu('Борлуулалт', 'Борлуулалтын тайлан'),
  'a form': () => menu('Бараа, агуулах', 'Бараа татах', 'Нэмэх'),
  'a row editor': () => menu('Бараа, агуулах', 'Бараа татах', 'Нэмэх', 'Мөр нэмэх'),
  'a form that the server has opened': serverForm,
}

interface Opener {
  open: () => unknown
  /** In a list of the app, which closes with that. */
  isChosen?: boolean
  /** Of a window of the app: what it is called, and how it closes. */
  name?: string
  close?: () => void
}
const person = { givenName: 'Болд', familyName: 'Бат', email: '', phone: '99112233' }
/** Everything that opens, the phone's own windows first. */
const openers: Record<string, Opener> = {
  'the photos': { open: () => pickFiles('photo', true) },
  'the camera': { open: () => OpenCamera('photo') },
  'the photos, chosen in a window that closes': { open: () => pickFiles('photo', true), isChosen: true },
  'the camera, chosen in a window that closes': { open: () => OpenCamera('video'), isChosen: true },
  'the files, chosen in a window that closes': { open: () => OpenImagePicker('any'), isChosen: true },
  'the form for a contact': { open: () => addContact(person) },
  'the sign-in page of another service': { open: () => openSignInPage('https://example.com') },
  'the viewer for documents': { open: () => openDocument('data:application/pdf;base64,0JA=', 'pdf', 'Гэрээ') },
  'what other apps do with a document': { open: () => openDocument('data:x/y;base64,0JA=', 'odd', 'Гэрээ') },
  'the recorder, chosen in a window that closes': {
    open: () => AudioRecordModal.show(async () => true),
    isChosen: true,
    name: 'recordAudio',
    close: AudioRecordModal.hide,
  },
  'a picture': {
    open: () => ImageViewer.show([{ physicalpath: 'a.png' }], { paramrealpath: 'physicalpath' }),
    name: 'picture',
    close: ImageViewer.hide,
  },
  'a film': { open: () => VideoPlayerModal.show('a.mp4'), name: 'video', close: VideoPlayerModal.hide },
  'a sound': { open: () => AudioPlayer.show('a.mp3'), name: 'audioPlayer', close: AudioPlayer.hide },
  'a bill': {
    open: () => ReportTemplateModal.show('iVBORw0KGgo='),
    name: 'printBill',
    close: ReportTemplateModal.hide,
  },
  'a choice': {
    open: () => WidgetModal.show([{ name: 'энэ' }], 'workflow', { displayField: 'name' }),
    name: 'choose',
    close: WidgetModal.hide,
  },
}

/** The windows but for messages, which are some on Android. */
const windows = () => phone.windows().filter((name) => !/^message/.test(name))
const canReach = (name: string) => around(reachable(() => true)[0]).some(({ props }) => props?.['aria-label'] === name)

test.each(Object.keys(places))('from %s every window opens, while another one closes, too', async (place) => {
  await startApp()
  await enterAs()
  await places[place]()
  await wait(4000)
  const around = windows()
  const found: Record<string, unknown> = {}
  const expected: typeof found = {}
  for (const [what, { open, isChosen, name, close }] of Object.entries(openers)) {
    if (isChosen) {
      WidgetModal.show([{ name: 'энэ' }], 'workflow', { displayField: 'name', select: () => void open() })
      await wait(1500)
      await press('энэ')
    } else void open()
    await wait(3000)
    expected[what] = [true, []]
    found[what] = [name ? canReach(translate(name)) : phone.isOwn(), phone.faults().splice(0)]
    // The next one opens in the same moment.
    if (close) close()
    else phone.user()
  }
  await wait(3000)
  expect({ ...found, 'at the end': windows() }).toEqual({ ...expected, 'at the end': around })
})
