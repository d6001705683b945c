import '@/controls'
import '@/dataview'
import '@/forms/views'
import { isDrawn } from '@/controls/field'
import { allTemplates } from '@/themes'

/** Words for a control's plain look, and buttons that the form itself places. */
const plain = ['picker', 'radio', 'checkbox', 'multiFile', 'floatingActionButton']

test('whatever look a template asks for, some control has it', () => {
  const missing = allTemplates().flatMap(([name, { showFields = [], defaultFieldView = [], criterias = [] }]) =>
    [...showFields, ...defaultFieldView, ...criterias]
      .flatMap(({ rendertype, diagramtype }) => [rendertype, diagramtype])
      .filter((variant) => variant && !plain.includes(variant) && !isDrawn(variant))
      .map((variant) => `${name}: ${variant}`),
  )
  expect(missing).toEqual([])
})
