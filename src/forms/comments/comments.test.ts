import { LoaderModal } from '@/core/dialogs'
import type { Dict } from '@/core/types'
import { wfmStatusSetModel } from '@/dataview'
import { endSession } from '@/session/end'
import { refusal, success, until } from '@/session/testServer'
import { resumeForm, saveButton, screenForm } from '..'
import { field, type TestForms, testForms } from '../testForms'
import { commentsOf, deleteComment, getComments, sendComment } from './comments'

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())

let arrived: string[]
beforeEach(async () => {
  await forms.reset()
  arrived = []
  forms.server.answers.getComment_004 = () =>
    success({ ecmcommentdtl: { ...arrived.map((commenttext, at) => ({ id: String(at + 1), commenttext })) } })
  await forms.open([field('name')], { actiontype: 'view', isaddoncomment: '1', refmetagroupid: '5' })
  screenForm().data.id = '9'
})

test.each([
  ['is confirmed', true, success({ id: '1' }), '', []],
  ['is confirmed without a result', true, success(), '', []],
  ['has arrived, and only the answer was lost', true, undefined, '', []],
  ['is refused', false, refusal('busy'), 'On my way', [['error', 'busy']]],
  ['never arrived', false, undefined, 'On my way', [['error', 'serverSilent']]],
])('what was written goes only when the server has it: it %s', async (_, arrives, answer, left, told) => {
  const comments = commentsOf(screenForm())
  const cancel = jest.fn()
  forms.shown.mockReturnValue({ cancel })
  forms.server.answers.clEcmCommentDv_001 = ({ parameters }) => {
    if (arrives) arrived.push(parameters.commentText)
    // The writer goes on meanwhile.
    comments.change({ draft: `${comments.now().draft} soon` })
    return answer
  }
  comments.change({ draft: 'On my way' })
  await sendComment(screenForm())
  expect(comments.now()).toMatchObject({ draft: `${left} soon`, sending: undefined })
  expect(forms.sent().filter(([command]) => command === 'clEcmCommentDv_001')).toHaveLength(1)
  expect(cancel.mock.calls.length ? [] : forms.told()).toEqual(told)
})

test('what is being written about a record is sent with it; with a new one it waits until that has an id', async () => {
  for (const [id, recordId] of [
    ['9', '9'],
    [undefined, '100'],
  ]) {
    arrived = []
    forms.server.answers.clEcmCommentDv_001 = ({ parameters }) => {
      arrived.push(parameters.commentText)
      return success({ id: '1' })
    }
    const actiontype = id ? 'update' : 'insert'
    await forms.open([field('name')], { actiontype, isaddoncomment: '1', refmetagroupid: '5' }, { id, name: 'A' })
    const form = screenForm()
    commentsOf(form).change({ draft: 'Urgent' })
    if (!id) await sendComment(form)
    expect([arrived, commentsOf(form).now().draft]).toEqual([[], 'Urgent'])
    await saveButton(form)
    expect([arrived, commentsOf(form).now().draft]).toEqual([['Urgent'], ''])
    expect(forms.sent().findLast(([command]) => command === 'clEcmCommentDv_001')![1]).toMatchObject({ recordId })
  }
})

test('what is being written about a record goes with a change of its status, which waits for it', async () => {
  const form = screenForm()
  const sent = () => forms.sent().flatMap(([command]) => (/^getC/.test(command) ? [] : [command]))
  commentsOf(form).change({ draft: 'Bring the papers' })
  forms.server.answers.clEcmCommentDv_001 = refusal('busy')
  wfmStatusSetModel({ wfmstatusid: '2', processname: 'Approve' })
  expect(forms.told()).toEqual([['confirmation', 'sureChangeStatus']])
  forms.confirm()
  await until(() => sent().length && !commentsOf(form).now().sending)
  expect([sent(), commentsOf(form).now().draft]).toEqual([['clEcmCommentDv_001'], 'Bring the papers'])

  forms.server.answers.clEcmCommentDv_001 = success({ id: '1' })
  forms.server.answers.SET_ROW_WFM_STATUS = success()
  wfmStatusSetModel({ wfmstatusid: '2', processname: 'Approve' })
  forms.confirm()
  await until(() => forms.navigator.back.mock.calls.length)
  expect(sent().slice(1)).toEqual(['clEcmCommentDv_001', 'SET_ROW_WFM_STATUS'])

  // With another one on its way it cannot, and the user is asked.
  commentsOf(form).change({ sending: { draft: 'Bring the papers' }, draft: 'And the keys' })
  wfmStatusSetModel({ wfmstatusid: '2', processname: 'Approve' })
  expect(forms.told().at(-1)).toEqual(['warning', 'leaveUnsaved'])
  forms.confirm()
  forms.confirm()
  await until(() => forms.navigator.back.mock.calls.length > 1)
})

test('a change of status does not wait for a comment about a record that is not there yet', async () => {
  forms.server.answers.SET_ROW_WFM_STATUS = success()
  commentsOf(screenForm()).change({ draft: 'Hello' })
  screenForm().data.id = ''
  wfmStatusSetModel({ wfmstatusid: '2', processname: 'Approve' })
  expect(forms.told()).toEqual([['warning', 'leaveUnsaved']])
  forms.confirm()
  forms.confirm()
  await until(() => forms.navigator.back.mock.calls.length)
})

test('a comment whose answer was lost is looked for before it is sent again, also that of a new record', async () => {
  const { answers } = forms.server
  const read = answers.getComment_004
  answers.getComment_004 = answers.clEcmCommentDv_001 = ({ command, parameters }) => {
    if (command === 'clEcmCommentDv_001') arrived.push(parameters.commentText)
    return undefined
  }
  await forms.open([field('name')], { actiontype: 'insert', isaddoncomment: '1', refmetagroupid: '5' }, { name: 'A' })
  const form = screenForm()
  commentsOf(form).change({ draft: 'Urgent' })
  await saveButton(form)
  expect(forms.told().at(-1)?.[1]).toBe('linksNotSaved')
  // There is no connection yet.
  forms.confirm()
  await until(() => forms.told().length > 2)
  answers.getComment_004 = read
  forms.confirm()
  await until(() => !commentsOf(form).now().draft && !commentsOf(form).now().sending)
  expect(arrived).toEqual(['Urgent'])
})

test('who deletes a comment sees that this is under way, until it has gone', async () => {
  const form = screenForm()
  arrived = ['Hello']
  await getComments(form)
  const [busy, ready] = [jest.spyOn(LoaderModal, 'show'), jest.spyOn(LoaderModal, 'hide')]
  const signs = () => [busy, ready].map(({ mock }) => mock.calls.length)
  let during: number[] = []
  forms.server.answers.clEcmCommentDv_005 = () => {
    arrived = []
    during = signs()
    return success()
  }
  deleteComment(form, { id: '1' })
  forms.confirm()
  await until(() => !commentsOf(form).now().list?.length)
  expect([during, ready.mock.calls.length]).toEqual([[1, 0], 1])
  // It is deleted by now: nobody has to wait until those that are left have come.
  expect(busy).toHaveBeenLastCalledWith(expect.any(Function))
})

test('a comment that is being written when the session ends is there again after the next sign-in', () => {
  commentsOf(screenForm()).change({ draft: 'Half a' })
  endSession('lost')
  resumeForm()
  expect(forms.navigator.open).toHaveBeenCalledTimes(1)
})

test('what was said is found also where the server writes it in a list', async () => {
  forms.server.answers.getComment_004 = success([{ ecmcommentdtl: [{ id: '1', commenttext: 'Hello' }] }])
  await getComments(screenForm())
  expect(commentsOf(screenForm()).now().list).toEqual([{ id: '1', commenttext: 'Hello' }])
})

test('a comment that was sent stays, also when what was asked before it is answered last', async () => {
  const form = screenForm()
  let answer = (_: Dict) => {}
  const late = new Promise<Dict>((done) => {
    answer = done
  })
  let asked = 0
  forms.server.answers.getComment_004 = () =>
    asked++ ? success({ ecmcommentdtl: [{ id: '1', commenttext: 'Hello' }] }) : late
  const first = getComments(form)
  await until(() => asked)
  await getComments(form)
  answer(success({ ecmcommentdtl: [] }))
  await first
  expect(commentsOf(form).now().list).toHaveLength(1)
})

test('the next comment is not taken for the one on its way, though it says the same and the session ends meanwhile', async () => {
  const comments = commentsOf(screenForm())
  forms.server.answers.clEcmCommentDv_001 = () => {
    comments.change({ draft: 'Done' })
    return success({ id: '1' })
  }
  forms.server.answers.getComment_004 = () => {
    endSession('lost')
    return refusal('Who are you?')
  }
  comments.change({ draft: 'Done' })
  await sendComment(screenForm())
  resumeForm()
  expect([comments.now().draft, forms.navigator.open.mock.calls.length]).toEqual(['Done', 1])
})
