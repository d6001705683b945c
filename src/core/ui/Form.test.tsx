import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { useState } from 'react'
import { Button } from './Button'
import { Form } from './Form'

const sent = jest.fn()
const Sender = () => {
  const [busy, setBusy] = useState(false)
  const submit = () => {
    if (busy) return
    setBusy(true)
    sent()
  }
  return <Form onSubmit={submit}>{(send) => <Button busy={busy} title="Send" onPress={send} />}</Form>
}
test('two presses that a busy phone hands over together send once', async () => {
  await render(<Sender />)
  jest.useFakeTimers()
  await fireEvent.press(screen.getByText('Send'))
  await fireEvent.press(screen.getByText('Send'))
  await act(async () => jest.runAllTimers())
  jest.useRealTimers()
  expect(sent).toHaveBeenCalledTimes(1)
})
