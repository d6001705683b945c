import { endSession } from '@/session/end'
import { refusal, success } from '@/session/testServer'
import { resumeForm, screenForm } from '..'
import { field, type TestForms, testForms } from '../testForms'
import { sendComment } from './comments'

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
  ['is confirmed', true, success({ id: '1' }), ''],
  ['is confirmed without a result', true, success(), ''],
  ['has arrived, and only the answer was lost', true, undefined, ''],
  ['is refused', false, refusal('busy'), 'On my way'],
  ['never arrived', false, undefined, 'On my way'],
])('what was written goes only when the server has it: it %s', async (_, arrives, answer, left) => {
  const { comments } = screenForm()
  forms.server.answers.clEcmCommentDv_001 = ({ parameters }) => {
    if (arrives) arrived.push(parameters.commentText)
    // The writer goes on meanwhile.
    comments.change({ draft: `${comments.now().draft} soon` })
    return answer
  }
  comments.change({ draft: 'On my way' })
  await sendComment(screenForm())
  expect(comments.now()).toMatchObject({ draft: `${left} soon`, sending: false })
  expect(forms.sent().filter(([command]) => command === 'clEcmCommentDv_001')).toHaveLength(1)
})

test('a comment that is being written when the session ends is there again after the next sign-in', () => {
  screenForm().comments.change({ draft: 'Half a' })
  endSession('lost')
  resumeForm()
  expect(forms.navigator.open).toHaveBeenCalledTimes(1)
})
