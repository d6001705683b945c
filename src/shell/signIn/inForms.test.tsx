import { fireEvent, render, screen } from '@testing-library/react-native'
import '@/controls'
import { handleButtonPress } from '@/controls/abilities'
import { Field, PlaceContext, recordPlace } from '@/controls/field'
import { CustomAlert } from '@/core/dialogs'
import { getLocalStorage, setLocalStorage } from '@/core/storage'
import './inForms'

test('a form’s button for the sign-in signs in with what the form holds', async () => {
  const told = jest.spyOn(CustomAlert, 'show')
  const record = { username: 'dorj' }
  await handleButtonPress(recordPlace(record), { paramrealpath: 'loginButtons' })
  expect(told).toHaveBeenCalledWith(expect.objectContaining({ message: 'enterUserNamePassword' }))
})

test('a form’s switch for the sign-in by finger turns that off, and nothing in the record', async () => {
  setLocalStorage('loginFingerPrint', true)
  const record = {}
  const field = { paramrealpath: 'finger', datatype: 'boolean', lookuptype: '', type: 'fingerPrint' }
  await render(
    <PlaceContext value={recordPlace(record)}>
      <Field field={field} />
    </PlaceContext>,
  )
  await fireEvent.press(screen.getByRole('switch', { checked: true }))
  screen.getByRole('switch', { checked: false })
  expect([getLocalStorage('loginFingerPrint'), record]).toEqual([null, {}])
})
