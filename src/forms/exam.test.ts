import type { Dict } from '@/core/types'
import { giveAnswer, isFinished, questionsOf } from './exam'
import { openFormSession } from './session'

const group = { paramrealpath: 'answers', datatype: 'group', recordtype: 'rows' }
const answer = (examquestionid: string, more: Dict = {}) => ({ examquestionid, iscorrect: '0', ...more })

const exam = (...answers: Dict[]) => {
  const form = openFormSession({ attrLink: [group] }, { data: { answers: { ...answers } } })
  return {
    form,
    questions: questionsOf(answers),
    press: (...indexes: number[]) => {
      for (const index of indexes) giveAnswer(form, group, index)
    },
    chosen: () =>
      Object.values<Dict>(form.data.answers)
        .map(({ iscorrect }) => iscorrect)
        .join(''),
  }
}

test.each([
  ['numbers in their order', ['7', '3', '10', '3'], ['3', '7', '10']],
  ['long ids as they come', ['1667000000000009', '1667000000000002'], ['1667000000000009', '1667000000000002']],
])('questions follow each other: %s', (_, ids, order) =>
  expect(questionsOf(ids.map((id) => answer(id))).map(({ id }) => id)).toEqual(order),
)

test('one answer replaces the other, several stand together, and each is taken back by itself', () => {
  const several = { ismulti: '1' }
  const { press, chosen } = exam(answer('1'), answer('1'), answer('2', several), answer('2', several))
  press(0, 1)
  expect(chosen()).toBe('0100')
  press(2, 3, 2)
  expect(chosen()).toBe('0101')
})

test('an exam is finished when each question was answered, and another form knows nothing of it', () => {
  const { form, questions, press } = exam(answer('1'), answer('1'), answer('2', { isdescription: '1' }))
  press(0)
  expect(isFinished(form, questions)).toBe(false)
  giveAnswer(form, group, 2, 'Малгай')
  expect(form.data.answers[2]).toMatchObject({ description: 'Малгай', iscorrect: '0' })
  expect(isFinished(form, questions)).toBe(true)
  expect(isFinished(exam(answer('1')).form, questions)).toBe(false)
})

test('what scripts have decided about an answer stays when it is given', () => {
  const { form, press } = exam(answer('1'), answer('1'))
  const hidden = { answers: { 1: { answernamehideShow: 'hide' } } }
  form.now.expression = structuredClone(hidden)
  press(1, 0)
  expect(form.expression).toEqual(hidden)
})
