import { fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { PlaceContext, recordPlace } from '@/controls/field'
import { AppStore } from '@/core/store'
import { Pic } from '@/platform/Pic'
import { success } from '@/session/testServer'
import { screenForm } from '../../session'
import { field, type TestForms, testForms } from '../../testForms'
import { CommentInput, commentBox } from './CommentInput'
import { CommentList } from './CommentList'

jest.mock('@/platform/Pic', () => ({ Pic: jest.fn(() => null) }))

let forms: TestForms
beforeAll(async () => {
  forms = await testForms()
})
afterAll(() => forms.server.close())

test('the comments of years are not drawn again with each letter of the next one', async () => {
  await forms.reset()
  forms.server.answers.getComment_004 = success({ ecmcommentdtl: { 0: { id: '1', commenttext: 'Sold' } } })
  await forms.open([field('name')], { actiontype: 'view', isaddoncomment: '1', refmetagroupid: '5' })
  const { config, data } = screenForm()
  data.id = '9'
  await render(
    <Provider store={AppStore}>
      <PlaceContext.Provider value={recordPlace(data, { config: () => config })}>
        <CommentList />
        <CommentInput />
      </PlaceContext.Provider>
    </Provider>,
  )
  await screen.findByText('Sold')
  const drawn = jest.mocked(Pic).mock.calls.length
  await fireEvent.changeText(screen.getByTestId(commentBox), 'On my way')
  expect(screen.getByTestId(commentBox).props.value).toBe('On my way')
  expect(jest.mocked(Pic).mock.calls).toHaveLength(drawn)
})
