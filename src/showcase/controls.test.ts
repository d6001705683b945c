import '@/controls'
import '@/dataview'
import '@/forms/views'
import { missingControls } from '@/controls/field'

test('every field has a control, but for those that still show their value as a text', () => {
<<<<<<< HEAD
  expect(missingControls()).toEqual(['RenderSignature'])
=======
  expect(missingControls()).toEqual(['RenderCalendar'])
>>>>>>> e1bc5b1 (Signatures are drawn or typed, formatted texts are written with a toolbar, codes are scanned and drawn, and bills are shown and printed)
})
