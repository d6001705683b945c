import { fireEvent, render, screen } from '@testing-library/react-native'
import '@/controls'
import { Field, PlaceContext, recordPlace } from '@/controls/field'
import { getLocalStorage, setLocalStorage } from '@/core/storage'
import './inForms'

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
