import { openFile } from '@/controls/abilities'
import { url } from '@/core/config'
import { LoaderModal, showToast, WidgetModal, whileWaiting } from '@/core/dialogs'
import { OpenCamera, pickFiles, storedFileAddress } from '@/core/files'
import { globValue } from '@/core/globValue'
import { fileUploadServer } from '@/core/request'
import { setLoginUserInfo } from '@/core/sessionUser'
import type { AttachmentRecord, Dict } from '@/core/types'
import { asList } from '@/core/values'
import { openDocument } from '@/platform/documents'
import { endSession } from '@/session/end'
import { settled, success, until } from '@/session/testServer'
import {
  addRow,
  deleteRowsColumn,
  type FormSession,
  formPlace,
  leaveAddRows,
  openNewRow,
  openRow,
  resumeForm,
  rowEditorPlace,
  rowPlace,
  runProcess,
  saveButton,
  saveForm,
  screenForm,
} from '..'
import { comingFiles, rowComplaints } from '../missing'
import { field, rowsGroup, type TestForms, testForms } from '../testForms'
import { transfersOf } from '../transfers'
import { addAttachments, addFileRows } from './addFile'
import { attach, filesOf, getFiles, loadAttachments } from './attachments'
import { waysOf } from './kinds'

jest.mock('@/platform/documents', () => ({ openDocument: jest.fn(async () => true) }))
jest.mock('@/platform/smallerPicture', () => ({
  smallerPicture: jest.fn(async (item: { mime: string }) => (item.mime === 'image/jpeg' ? { ...item, size: 9 } : item)),
}))
jest.mock('@/core/dialogs', () => ({ ...jest.requireActual('@/core/dialogs'), showToast: jest.fn() }))
jest.mock('@/core/files', () => ({
  ...jest.requireActual('@/core/files'),
  OpenCamera: jest.fn(),
  pickFiles: jest.fn(),
}))
jest.mock('@/core/request', () => ({ ...jest.requireActual('@/core/request'), fileUploadServer: jest.fn() }))

/** What else the viewer is told. */
const named = [expect.anything(), whileWaiting] as const

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())
beforeEach(async () => {
  await forms.reset()
  jest.mocked(OpenCamera).mockResolvedValue({ path: 'file:///p.jpg', mime: 'image/jpeg', size: 9, name: 'p.jpg' })
  jest.mocked(fileUploadServer).mockResolvedValue({ status: 'success', files: '/srv/erp/storage/1.jpeg' } as never)
})

test.each([
  ['', 'takePhoto file audio video'],
  ['jpeg', 'takePhoto'],
  ['jpeg,png', 'takePhoto choosePhoto'],
  ['audio,pdf,jpeg,mp4', 'takePhoto choosePhoto video file audio'],
  ['pdf,jpeg', 'file choosePhoto takePhoto'],
  ['pdf', 'file'],
  ['audio', 'audio'],
  ['mp4', 'video'],
  ['docx', 'takePhoto file audio video'],
])('a field for "%s" offers: %s', (fileextension, ways) => {
  expect(waysOf({ fileextension }).join(' ')).toBe(ways)
})

test('a photo is written into its field, with what the server wants to know of it', async () => {
  await forms.open([field('photo', { datatype: 'file' }), field('name')])
  const form = screenForm()
  formPlace(form).file!({ ...field('photo'), datatype: 'file' }, 'takePhoto')
  await until(() => form.data.photo)
  const name = expect.stringMatching(/^mobile.+\.jpe?g$/)
  expect(form.data).toMatchObject({ photo: 'storage/1.jpeg', photofilename: name, photosize: 9 })
  formPlace(form).file!(field('photo'), 'remove')
  expect(form.data.photo).toBe('storage/1.jpeg')
  await forms.confirm()
  await until(() => !form.data.photo)
  expect([form.data.photofilename, form.data.photofilelocalpath]).toEqual(['', ''])
})

test.each([
  ['picture', 'goes as it is, to the last point', 'png', 5_000_000],
  ['photo', 'is made smaller, as one that was taken', 'jpeg', 9],
])('a %s that was chosen %s', async (_name, _end, kind, size) => {
  await forms.open([field('scan', { datatype: 'file' })])
  const form = screenForm()
  const scan = { path: `file:///scan.${kind}`, mime: `image/${kind}`, size: 5_000_000, name: `scan.${kind}` }
  jest.mocked(pickFiles).mockResolvedValue([scan])
  formPlace(form).file!(field('scan'), 'choosePhoto')
  await until(() => form.data.scan)
  expect(form.data).toMatchObject({ scansize: size, scanfileextension: kind })
})

test.each([
  ['plan.dwg', 'dwg'],
  ['Contract 2026.12.24', 'pdf'],
])('of a file without a type of its own the ending counts, if it has one: %s', async (name, kind) => {
  await forms.open([field('scan', { datatype: 'file' })])
  const form = screenForm()
  jest.mocked(pickFiles).mockResolvedValue([{ path: 'file:///1', mime: 'application/octet-stream', size: 3, name }])
  formPlace(form).file!(field('scan'), 'choosePhoto')
  await until(() => form.data.scan)
  expect(form.data.scanfileextension).toBe(kind)
})

test('scripts hear of a document that was read, and of no picture', async () => {
  const file = { ...field('rules'), datatype: 'file' }
  await forms.open([file, field('read')], { eventexpressionstring: "[rules].change(){ [read] = [read] + '!' }" })
  const form = screenForm()
  Object.assign(url, { imageUrl: 'https://images/', javaUrl: 'https://files/' })
  for (const kind of ['png', 'pdf']) {
    form.data.rules = `storage/rules.${kind}`
    void openFile(formPlace(form), file)
    // That of a picture would be heard first.
    await new Promise((done) => setTimeout(done, 20))
  }
  await until(() => form.data.read)
  expect(form.data.read).toBe('!')
  expect(openDocument).toHaveBeenCalledWith('https://images/storage/rules.pdf', 'pdf', ...named)
  Object.assign(url, { imageUrl: '', javaUrl: '' })
})

test('a bill that a script shows after the save comes also to who has left the form by then', async () => {
  await forms.open([field('a')], { saveexpressionstring: "showFile('https://erp.mn/bill.pdf', 'pdf')" })
  await forms.change('a', '1')
  await saveButton(screenForm())
  // Nobody has to wait for it.
  expect(openDocument).toHaveBeenLastCalledWith('https://erp.mn/bill.pdf', 'pdf', '', undefined)
})

test.each(['pdf', 'PDF'])('a document in the record as %s is shown without the file service', async (tag) => {
  const file = { ...field('rules'), datatype: 'file' }
  await forms.open([file])
  const form = screenForm()
  form.data.rules = `${tag}♠JVBERi0x`
  jest.mocked(openDocument).mockClear()
  void openFile(formPlace(form), file)
  await until(() => jest.mocked(openDocument).mock.calls.length)
  expect(openDocument).toHaveBeenLastCalledWith('data:application/pdf;base64,JVBERi0x', 'pdf', ...named)
})

test('a file that a script names by its address in the file service opens as the stored one', async () => {
  const file = field('rules', { datatype: 'file' })
  await forms.open([file])
  Object.assign(url, { imageUrl: 'https://images/', javaUrl: 'https://files/' })
  screenForm().data.rules = storedFileAddress('storage/rules.pdf')
  await openFile(formPlace(screenForm()), file)
  expect(openDocument).toHaveBeenLastCalledWith('https://images/storage/rules.pdf', 'pdf', ...named)
  Object.assign(url, { imageUrl: '', javaUrl: '' })
})

test.each<[what: string, row: Dict, path: string, kind: string]>([
  ['says its kind', { doc: 'storage/12345', fileextension: 'pdf' }, 'storage/12345', 'pdf'],
  [
    'has a small picture before it',
    { doc: 'storage/rules_sm.png', physicalpath: 'storage/rules.pdf', fileextension: 'pdf' },
    'storage/rules.pdf',
    'pdf',
  ],
  [
    'was sent anew',
    { doc: 'storage/n.docx', docfilelocalpath: 'storage/n.docx', physicalpath: 'storage/o.pdf', fileextension: 'pdf' },
    'storage/n.docx',
    'docx',
  ],
])('the file of a row that %s opens', async (_, row, path, kind) => {
  await forms.open([rowsGroup('dtl'), field('dtl.doc', { datatype: 'file' })], {}, { dtl: [row] })
  const form = screenForm()
  await openFile(rowPlace(form, forms.fieldAt('dtl'), form.data.dtl[0]), forms.fieldAt('dtl.doc'))
  expect(openDocument).toHaveBeenLastCalledWith(path, kind, ...named)
})

test('who takes a photo by a button is told that it has come', async () => {
  const button = field('photo', { datatype: 'button', rendertype: 'imagepicker' })
  await forms.open([button])
  await formPlace(screenForm()).press!(button, 'takePhoto')
  await until(() => jest.mocked(showToast).mock.calls.length)
  expect(showToast).toHaveBeenCalledWith('Зураг амжилттай хуулагдлаа')
})

test('a form is not saved without a file that did not arrive: the save tries again, unless the server refuses it', async () => {
  forms.server.answers.SAVE_001 = success({ id: '1' })
  await forms.open([field('photo', { datatype: 'file' }), field('name')], {}, { name: 'a' })
  const form = screenForm()
  const send = jest.mocked(fileUploadServer)
  send.mockClear()
  const isStuck = () => send.mockRejectedValueOnce(new Error('no connection'))
  isStuck()
  formPlace(form).file!(field('photo'), 'takePhoto')
  await until(() => transfersOf(form).failed.length)
  isStuck()
  await saveButton(form)
  const refusal = { response: { status: 'error', text: 'Файл хэт том байна' } }
  send.mockResolvedValueOnce(refusal as never)
  await saveButton(form)
  expect(transfersOf(form).failed[0].reason).toBe(refusal.response.text)
  await saveButton(form)
  expect([send.mock.calls.length, forms.server.commands()]).toEqual([3, expect.not.arrayContaining(['SAVE_001'])])
  isStuck()
  transfersOf(form).now()[0].again()
  await until(() => transfersOf(form).failed.length)
  await saveButton(form)
  expect(forms.server.sent.find(({ command }) => command === 'SAVE_001')?.parameters.photo).toBe('storage/1.jpeg')
})

test('a save that waits for a large file can be given up, and begins anew with the next press', async () => {
  forms.server.answers.SAVE_001 = success({ id: '1' })
  await forms.open([field('photo', { datatype: 'file' })])
  const form = screenForm()
  let arrive = () => {}
  const answer = { status: 'success', files: '/srv/erp/storage/1.jpeg' } as never
  jest.mocked(fileUploadServer).mockReturnValueOnce(new Promise((done) => (arrive = () => done(answer))))
  formPlace(form).file!(field('photo'), 'takePhoto')
  await until(() => transfersOf(form).now().length)
  const wait = jest.spyOn(LoaderModal, 'show')
  const save = saveButton(form)
  wait.mock.lastCall![0]!()
  await save
  arrive()
  await form.work.ended()
  await settled()
  expect([form.data.photo, forms.server.commands()]).toEqual([
    'storage/1.jpeg',
    expect.not.arrayContaining(['SAVE_001']),
  ])
  await saveButton(form)
  expect(forms.server.commands()).toContain('SAVE_001')
  wait.mockRestore()
})

test('a recording that does not arrive waits in the form for another try, with what the server has against it', async () => {
  await forms.open([field('note', { datatype: 'file' })])
  const form = screenForm()
  const refusal = { response: { status: 'error', text: 'Файл хэт том байна' } }
  jest.mocked(fileUploadServer).mockResolvedValueOnce(refusal as never)
  formPlace(form).take!(field('note'), { name: 'a.mp3', path: 'file:///a.mp3' })
  await until(() => transfersOf(form).failed.length)
  const [{ reason, again }] = transfersOf(form).now()
  again()
  await until(() => form.data.note)
  expect([reason, form.data.note, transfersOf(form).now()]).toEqual([refusal.response.text, 'storage/1.jpeg', []])
})

test('a save waits for a recording that the phone is still writing; where that fails, nobody waits for it', async () => {
  await forms.open([field('note', { datatype: 'file' }), field('other', { datatype: 'file' })])
  const place = formPlace(screenForm())
  let write = (_: AttachmentRecord) => {}
  place.take!(field('note'), new Promise((done) => (write = done)))
  place.take!(field('other'), Promise.resolve(undefined))
  const saved = saveButton(screenForm())
  await settled()
  expect(forms.server.commands()).not.toContain('SAVE_001')
  write({ name: 'a.mp3', path: 'file:///a.mp3' })
  await saved
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', { note: 'storage/1.jpeg' }])
})

test('a recording that got stuck does not take the place of a later one when the form is saved', async () => {
  await forms.open([field('note', { datatype: 'file' })])
  const form = screenForm()
  const send = jest.mocked(fileUploadServer)
  send.mockRejectedValueOnce(new Error('no connection'))
  formPlace(form).take!(field('note'), { name: 'a.mp3', path: 'file:///a.mp3' })
  await until(() => transfersOf(form).failed.length)
  send.mockResolvedValueOnce({ status: 'success', files: 'storage/later.mp3' } as never)
  formPlace(form).take!(field('note'), { name: 'b.mp3', path: 'file:///b.mp3' })
  await saveButton(form)
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', expect.objectContaining({ note: 'storage/later.mp3' })])
})

test.each<[who: string, takeOut: (form: FormSession) => unknown]>([
  ['the user', (form) => deleteRowsColumn(form, 1, forms.fieldAt('lots'))],
  ['a script', () => forms.change('name', 'none')],
])(
  'a list says whose file is on its way, and whose has not arrived, also for a row within a row, until %s takes that out',
  async (_, takeOut) => {
    const photo = field('lots.pallets.photo', { datatype: 'file' })
    const pallets = { 0: { name: 'whole' }, 1: { name: 'wet' } }
    await forms.open(
      [field('name'), rowsGroup('lots'), rowsGroup('lots.pallets'), field('lots.pallets.name'), photo],
      { eventexpressionstring: "[name].change(){ detailRowsRemove('lots') }" },
      { lots: { 0: { pallets: { 0: { name: 'dry' } } }, 1: { pallets } } },
    )
    const form = screenForm()
    const lots = forms.fieldAt('lots')
    let fail = () => {}
    const answer = new Promise<never>((_, reject) => (fail = () => reject(new Error('no connection'))))
    jest.mocked(fileUploadServer).mockReturnValueOnce(answer)
    openRow(form, lots, 1)
    const [, wet] = asList<Dict>(rowEditorPlace(form).record().pallets)
    rowPlace(form, forms.fieldAt('lots.pallets'), wet).file!(photo, 'takePhoto')
    await until(() => transfersOf(form).now().length)
    const added = addRow(form)
    await until(() => comingFiles(form, lots).length)
    expect(comingFiles(form, lots)).toMatchObject([{ index: 1 }])
    fail()
    await added
    expect(comingFiles(form, lots)).toEqual([])
    expect(rowComplaints(form, lots)).toEqual([{ index: 1, text: expect.stringContaining('Илгээгдсэнгүй') }])
    jest.mocked(fileUploadServer).mockRejectedValueOnce(new Error('no connection'))
    await saveButton(form)
    expect(forms.server.commands()).not.toContain('SAVE_001')
    // Without the row there is nothing to send any more.
    await takeOut(form)
    await saveButton(form)
    expect(forms.server.commands()).toContain('SAVE_001')
  },
)

test.each([
  ['photo', () => void formPlace(screenForm()).file!(field('photo'), 'takePhoto')],
  ['recording', () => void formPlace(screenForm()).take!(field('photo'), { name: 'a.mp3', path: 'file:///a.mp3' })],
])('a %s whose upload ends the session comes back with its form, and is sent again', async (_, add) => {
  await forms.open([field('photo', { datatype: 'file' }), field('name')])
  const form = screenForm()
  jest.mocked(fileUploadServer).mockImplementationOnce(async () => {
    await settled()
    setLoginUserInfo({})
    endSession('lost')
    throw new Error('sessionLost')
  })
  add()
  await until(() => transfersOf(form).failed.length)
  setLoginUserInfo({ sessionid: 'new', id: '7' })
  resumeForm()
  const [item, json] = forms.navigator.open.mock.calls[0]
  await forms.show(await runProcess(item, json))
  await saveButton(screenForm())
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', expect.objectContaining({ photo: 'storage/1.jpeg' })])
  expect(forms.told()).toEqual([['success', 'success']])
})

test('what somebody says while the session ends waits with the form, and is sent with it', async () => {
  await forms.open([field('note', { datatype: 'file' }), field('name')])
  await forms.change('name', 'x')
  const place = formPlace(screenForm())
  setLoginUserInfo({})
  endSession('lost')
  jest.mocked(fileUploadServer).mockRejectedValueOnce(new Error('sessionLost'))
  // Its recorder ends with the screen.
  place.take!(field('note'), { name: 'a.mp3', path: 'file:///a.mp3' })
  await settled()
  setLoginUserInfo({ sessionid: 'new', id: '7' })
  resumeForm()
  const [item, json] = forms.navigator.open.mock.calls[0]
  await forms.show(await runProcess(item, json))
  await saveButton(screenForm())
  expect(forms.sent().at(-1)).toEqual(['SAVE_001', expect.objectContaining({ note: 'storage/1.jpeg' })])
})

test('what somebody was saying in a row comes when something else has taken its screen, and not once the row is given up', async () => {
  await forms.open([rowsGroup('dtl'), field('dtl.note', { datatype: 'file' })])
  const form = screenForm()
  openNewRow(form, forms.fieldAt('dtl'))
  const place = rowEditorPlace(form)
  const say = () => place.take!(forms.fieldAt('dtl.note'), { name: 'a.mp3', path: 'file:///a.mp3' })
  say()
  await until(() => place.record().note)
  await leaveAddRows(form, forms.fieldAt('dtl'))
  jest.mocked(fileUploadServer).mockClear()
  say()
  await settled()
  expect(fileUploadServer).not.toHaveBeenCalled()
})

describe('photos that take their time', () => {
  let arrive: Record<string, () => void>
  const photo = async (name: string) => {
    jest.mocked(OpenCamera).mockResolvedValue({ path: `file:///${name}`, mime: 'image/jpeg', size: 9, name })
    rowEditorPlace(screenForm()).file!(forms.fieldAt('dtl.photo'), 'takePhoto')
    await until(() => arrive[name])
  }
  const type = (code: string) => void rowEditorPlace(screenForm()).commit(forms.fieldAt('dtl.code'), { code })
  const saved = async () => {
    await saveButton(screenForm())
    return forms.sent().at(-1)![1].dtl
  }
  beforeEach(async () => {
    arrive = {}
    jest.mocked(fileUploadServer).mockImplementation(
      ({ uri }, { signal } = {}) =>
        new Promise((resolve, reject) => {
          const name = uri.replace('file:///', '')
          const answer = { status: 'success', files: `storage/${name}` } as never
          arrive[name] = () => (signal?.aborted ? reject(new Error()) : resolve(answer))
        }),
    )
    await forms.open([rowsGroup('dtl'), field('dtl.code'), field('dtl.photo', { datatype: 'file' })])
  })

  test('come to the rows that they were taken for; the last one of a row stays', async () => {
    for (const code of ['20', '30']) {
      openNewRow(screenForm(), forms.fieldAt('dtl'))
      await photo(`${code}a`)
      await photo(`${code}b`)
      type(code)
      void addRow(screenForm())
    }
    for (const name of ['30b', '30a', '20b', '20a']) arrive[name]()
    expect(await saved()).toMatchObject({
      0: { code: '20', photo: 'storage/20b' },
      1: { code: '30', photo: 'storage/30b' },
    })
  })

  test.each([
    ['given up', 'storage/first'],
    ['taken over', 'storage/second'],
  ])('stay until another one takes their place, which is %s', async (end, expected) => {
    openNewRow(screenForm(), forms.fieldAt('dtl'))
    type('20')
    await photo('first')
    void addRow(screenForm())
    openRow(screenForm(), forms.fieldAt('dtl'), 0)
    await photo('second')
    void (end === 'given up' ? leaveAddRows(screenForm(), forms.fieldAt('dtl')) : addRow(screenForm()))
    arrive.second()
    arrive.first()
    expect(await saved()).toMatchObject({ 0: { photo: expected } })
  })
})

test('files become the rows of a group for files, behind those that it has', async () => {
  const group = rowsGroup('docs_multiFile')
  await forms.open([group, field('docs_multiFile.physicalpath')], {}, { docs_multifile: { 0: { filename: 'old' } } })
  jest.spyOn(WidgetModal, 'show').mockImplementation((_list, _kind, options) => {
    options!.select!({ code: 'file' }, 0, undefined)
  })
  const item = (name: string) => ({ path: `file:///${name}`, mime: 'application/pdf', size: 3, name })
  jest.mocked(pickFiles).mockResolvedValue([item('a.pdf'), item('b.pdf')])
  const form = screenForm()
  addFileRows(form, group)
  await until(() => form.data.docs_multifile[2])
  const path = 'storage/1.jpeg'
  expect(form.data.docs_multifile).toMatchObject({
    0: { filename: 'old' },
    1: { physicalpath: path },
    2: { rowsIndex: 2 },
  })
  expect(globValue.data).toBe(form.data)
})

test.each([
  ['rows', ''],
  ['rows', ', also when a save sends them again'],
  ['rows', ', also when they were taken one by one, and a save sends them again'],
  ['files of the record', ''],
])('pages stay in their order, whichever arrives first: %s%s', async (kind, again) => {
  const group = rowsGroup('docs_multiFile')
  await forms.open([group, field('docs_multiFile.physicalpath')], { refmetagroupid: '5' })
  jest.spyOn(WidgetModal, 'show').mockImplementation((_list, _kind, options) => {
    options!.select!({ code: 'file' }, 0, undefined)
  })
  const page = (size: number) => ({
    path: `file:///${size}.pdf`,
    mime: 'application/pdf',
    size,
    name: 'p.pdf',
    data: 'AAAA',
  })
  const pages = [page(1), page(2), page(3)]
  const taken = again.includes('one by one') ? pages.map((each) => [each]) : [pages]
  for (const each of taken) jest.mocked(pickFiles).mockResolvedValueOnce(each)
  const slow = () => new Promise((done) => setTimeout(done, 60))
  if (again) for (const _ of [1, 2, 3]) jest.mocked(fileUploadServer).mockRejectedValueOnce(new Error('no connection'))
  jest.mocked(fileUploadServer).mockImplementationOnce(async () => {
    await slow()
    return { status: 'success', files: '/srv/erp/storage/1.jpeg' } as never
  })
  forms.server.answers.FILE_CREATE_001 = async ({ parameters }) => {
    if (parameters.filesize === 1) await slow()
    return success({ id: String(parameters.filesize) })
  }
  const form = screenForm()
  for (const _ of taken) {
    if (kind === 'rows') addFileRows(form, group)
    else addAttachments(form, { at: () => 'multifile' }, false)
  }
  if (again) {
    await until(() => transfersOf(form).failed.length === 3)
    void saveButton(form)
  }
  const sizes = () =>
    kind === 'rows'
      ? Object.values<any>(form.data.docs_multifile ?? {}).map(({ filesize }) => filesize)
      : filesOf(form).map(({ size }) => size)
  await until(() => sizes().length === 3)
  expect(sizes()).toEqual([1, 2, 3])
})

test('files of the record are sent one after the other, and one that is too large for the phone is refused', async () => {
  await forms.open([field('name')], { refmetagroupid: '5' })
  jest.spyOn(WidgetModal, 'show').mockImplementation((_list, _kind, options) => {
    options!.select!({ code: 'file' }, 0, undefined)
  })
  const item = (size: number, data?: string) => ({
    path: 'file:///a.mp4',
    mime: 'video/mp4',
    size,
    name: 'a.mp4',
    data,
  })
  jest.mocked(pickFiles).mockResolvedValue([item(1, 'AAAA'), item(400_000_000), item(2, 'AAAA'), item(3, 'AAAA')])
  let running = 0
  const atOnce: number[] = []
  forms.server.answers.FILE_CREATE_001 = async ({ parameters }) => {
    atOnce.push(++running)
    await new Promise((done) => setTimeout(done, 5))
    running--
    return success({ id: String(parameters.filesize), physicalpath: `storage/${parameters.filesize}` })
  }
  const form = screenForm()
  addAttachments(form, { at: () => 'multifile' }, false)
  await until(() => filesOf(form).length === 3)
  expect(atOnce).toEqual([1, 1, 1])
  expect(transfersOf(form).failed).toMatchObject([{ reason: expect.stringContaining('30 МБ') }])
})

test('a file of the record that is added in a row is on its way there, where it can be seen', async () => {
  const files = field('lines.files', { datatype: 'multi_file' })
  await forms.open([rowsGroup('lines'), files], { refmetagroupid: '5', isaddonfile: '1' }, { lines: [{ id: '1' }] })
  jest.spyOn(WidgetModal, 'show').mockImplementation((_list, _kind, options) => {
    options!.select!({ code: 'takePhoto' }, 0, undefined)
  })
  const form = screenForm()
  rowPlace(form, forms.fieldAt('lines'), form.data.lines[0]).file!(forms.fieldAt('lines.files'), 'pick')
  await until(() => transfersOf(form).isAt('lines.0.files'))
})

test('what the scripts of a file write elsewhere goes with the row that is given up', async () => {
  const group = rowsGroup('dtl.docs_multiFile')
  const fields = [rowsGroup('dtl'), field('dtl.code'), group, field('dtl.docs_multiFile.physicalpath'), field('last')]
  await forms.open(fields, { eventexpressionstring: "[dtl.docs_multiFile.physicalpath].change(){ [last] = 'a file' }" })
  const form = screenForm()
  openNewRow(form, forms.fieldAt('dtl'))
  jest.mocked(pickFiles).mockResolvedValue([{ path: 'file:///a.pdf', mime: 'application/pdf', size: 3, name: 'a.pdf' }])
  addFileRows(form, group)
  await until(() => form.data.last)
  await leaveAddRows(form, forms.fieldAt('dtl'))
  expect(form.data.last).toBeFalsy()
})

test('a file that the server has stored is only linked when it has to be tried again', async () => {
  await forms.open([field('name')], { actiontype: 'view', refmetagroupid: '5' })
  const form = screenForm()
  form.data.id = '9'
  forms.server.answers.FILE_CREATE_001 = success({ id: '3' })
  const item = { path: 'file:///p.jpg', mime: 'image/jpeg', size: 9, name: 'p.jpg', data: 'AAAA' }
  const send = () => attach(form, item, true, {})
  await expect(send()).rejects.toThrow()
  forms.server.answers.ecmContentMapHdr_001 = success({ id: '9' })
  await send()
  expect(forms.sent().map(([command]) => command)).toEqual([
    'FILE_CREATE_001',
    'ecmContentMapHdr_001',
    'ecmContentMapHdr_001',
  ])
})

describe('the files of a record', () => {
  const photo = { path: 'file:///p.jpg', mime: 'image/jpeg', size: 2048, name: 'p.jpg', data: 'AAAA' }
  const widget = [rowsGroup('pfprocessfilewidget', { isrequired: '1' }), field('pfprocessfilewidget.filename')]
  const strip = field('multifile', { datatype: 'multifile', isrequired: '1' })
  const several = field('docs', { datatype: 'multi_file', isrequired: '1' })
  const sent = (command: string) => forms.sent().flatMap(([name, parameters]) => (name === command ? [parameters] : []))
  beforeEach(() => {
    forms.server.answers.FILE_CREATE_001 = success({ id: '3', physicalpath: 'storage/3.jpg' })
    forms.server.answers.ecmContentMapHdr_001 = success({ id: '100' })
  })

  test.each([
    ['a group', widget, {}, { filename: 'p.jpg' }],
    ['a field', [strip], { isaddonfile: '1' }, undefined],
    ['a field of another name', [several], { isaddonfile: '1' }, undefined],
  ])('of a new one are linked to it when it is saved; %s that requires one has it', async (_, fields, more, row) => {
    await forms.open([field('name'), ...fields], { refmetagroupid: '5', ...more }, { name: 'a' })
    const form = screenForm()
    await saveButton(form)
    expect([forms.told().length, sent('SAVE_001')]).toEqual([1, []])
    await attach(form, photo, 'filename' in (row ?? {}), {})
    expect(form.hasUnsaved()).toBe(true)
    await saveButton(form)
    expect(sent('SAVE_001')).toEqual([{ name: 'a', ...(row && { pfprocessfilewidget: { 0: row } }) }])
    const link = { contentId: '3', refStructureId: '5', recordId: '100' }
    expect(sent('ecmContentMapHdr_001')).toEqual([{ ecmContentMapDtl: [link] }])
  })

  test('of which one was added by mistake can be taken out again before the save', async () => {
    await forms.open([field('name'), strip], { refmetagroupid: '5', isaddonfile: '1' }, { name: 'a' })
    const form = screenForm()
    await attach(form, photo, false, {})
    forms.server.answers.FILE_CREATE_001 = success({ id: '4', physicalpath: 'storage/4.jpg' })
    await attach(form, { ...photo }, false, {})
    formPlace(form).file!(forms.fieldAt('multifile'), 'remove', filesOf(form)[0])
    await forms.confirm()
    await saveButton(form)
    const [{ ecmContentMapDtl }] = sent('ecmContentMapHdr_001')
    expect(ecmContentMapDtl.map(({ contentId }: any) => contentId)).toEqual(['4'])
  })

  test.each([
    ['alone', (answer: Dict) => answer],
    ['in a list', (answer: Dict) => [answer]],
  ])('that the server only shows, %s, are there once, and are not linked again', async (_, written) => {
    const stored = { filename: 'old.pdf', filesize: '9', fileextension: 'pdf', physicalpath: 'storage/old.pdf' }
    forms.server.answers.GET_004 = success({ id: '9', name: 'a' })
    const filedtl = { 0: stored, 1: { ...stored, physicalpath: 'storage/b.pdf' } }
    forms.server.answers.getFile_004 = success(written({ filedtl }))
    forms.server.answers.PL_MDVIEW_004 = success({ 0: { ...stored, id: '1' } })
    const read = { actiontype: 'update', getdataprocesscode: 'GET_004', refmetagroupid: '5', isaddonfile: '1' }
    await forms.open([field('id'), field('name'), ...widget], read)
    const form = screenForm()
    await Promise.all([getFiles(form), loadAttachments(form)])
    expect(filesOf(form).map(({ physicalpath }) => physicalpath)).toEqual(['storage/old.pdf', 'storage/b.pdf'])
    expect(form.hasUnsaved()).toBe(false)
    await saveButton(form)
    expect(sent('ecmContentMapHdr_001')[0].ecmContentMapDtl.map(({ contentId }: any) => contentId)).toEqual(['1'])
  })

  test('of which one was linked at once are not linked again when it is saved', async () => {
    await forms.open([field('name')], { refmetagroupid: '5' }, { name: 'a' })
    const form = screenForm()
    form.data.id = '9'
    await attach(form, photo, true, {})
    await saveForm(form)
    expect([sent('SAVE_001').length, sent('ecmContentMapHdr_001').length]).toEqual([1, 1])
  })

  test('are all named again by the next save, when the form stays', async () => {
    const stored = { filename: 'old.pdf', physicalpath: 'storage/old.pdf', id: '1' }
    forms.server.answers.GET_004 = success({ id: '9', name: 'a' })
    forms.server.answers.PL_MDVIEW_004 = success({ 0: stored })
    const read = { actiontype: 'update', getdataprocesscode: 'GET_004', refmetagroupid: '5', isaddonfile: '1' }
    await forms.open([field('id'), field('name')], read)
    const form = screenForm()
    await loadAttachments(form)
    await saveForm(form)
    await attach(form, photo, false, {})
    await saveForm(form)
    const linked = sent('ecmContentMapHdr_001').map(({ ecmContentMapDtl }) =>
      ecmContentMapDtl.map(({ contentId }: any) => contentId),
    )
    expect(linked).toEqual([['1'], ['1', '3']])
  })
})
