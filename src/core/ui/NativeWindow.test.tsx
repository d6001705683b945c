import { render, screen } from '@testing-library/react-native'
import { type ReactNode, useContext } from 'react'
import { Keyboard } from 'react-native'
import { Guard } from './Guard'
import { Layer } from './Layer'
import { Txt } from './Txt'
import { windowContext } from './windowContext'

const Place = windowContext('nowhere')
const Where = () => <Txt>{useContext(Place)}</Txt>
const Broken = (): ReactNode => {
  throw new Error('It cannot be drawn')
}
const windowOf = (name: string, more?: ReactNode) => (
  <Layer key={name} onClose={() => {}}>
    <Txt>{name}</Txt>
    {more}
  </Layer>
)

test('a window that opens in the moment in which another one closes is shown', async () => {
  await render(windowOf('first'))
  await screen.rerender(windowOf('second'))
  expect(screen.getByText('second')).toBeTruthy()
})

test('a window that opens from another one stands in the same place of the app, also when it breaks', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {})
  await render(
    windowOf(
      'form',
      <Place value="in the form">
        {windowOf('list', <Where />)}
        <Guard instead={() => <Txt>its own failure</Txt>}>{windowOf('broken', <Broken />)}</Guard>
      </Place>,
    ),
  )
  for (const text of ['form', 'list', 'in the form', 'its own failure']) expect(screen.getByText(text)).toBeTruthy()
})

test('the keyboard goes when a window opens whose buttons it would cover, and stays while the app is busy', async () => {
  const dismiss = jest.spyOn(Keyboard, 'dismiss')
  await render(
    <Layer onTop role="progressbar">
      <Txt>busy</Txt>
    </Layer>,
  )
  expect(dismiss).not.toHaveBeenCalled()
  await screen.rerender(windowOf('form'))
  expect(dismiss).toHaveBeenCalledTimes(1)
  await screen.rerender(windowOf('form', windowOf('list')))
  expect(dismiss).toHaveBeenCalledTimes(2)
})
