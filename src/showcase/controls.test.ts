import '@/controls'
import '@/dataview'
import '@/forms/views'
import { missingControls } from '@/controls/field'

test('every field has a control, but for those that still show their value as a text', () => {
  expect(missingControls()).toEqual(['RenderSignature'])
})
