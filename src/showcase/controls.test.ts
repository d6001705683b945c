import '@/controls'
import '@/dataview'
import '@/forms/views'
import '@/shell/signIn'
import { missingControls } from '@/controls/field'

test('every field has a control', () => {
  expect(missingControls()).toEqual([])
})
