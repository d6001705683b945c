import { type FieldPlace, recordPlace } from '@/controls/field'
import type { Dict, FieldMeta } from '@/core/types'
import { lookup } from '../testForms'
import { nameValue, type RowFinder } from './names'

test('of thousands of ids in one field the server is asked for no more than somebody can have chosen', async () => {
  const field = {
    paramrealpath: 'people',
    lookupmetadataid: '5',
    choosetype: 'multi',
    valuefield: 'id',
    displayfield: 'name',
  }
  const people = Array.from({ length: 3000 }, (_, index) => `p${index}`).join()
  const record: Dict = { people }
  const find = jest.fn(async (_: FieldPlace, __: FieldMeta, id: string) => ({ id, name: `Name of ${id}` }))
  await nameValue({ field: field as FieldMeta, place: recordPlace(record) }, find as RowFinder)
  expect(find).toHaveBeenCalledTimes(200)
  expect([record.people, record.peoplecombo[199].name, record.peoplecombo[200]]).toEqual([
    people,
    'Name of p199',
    { id: 'p200' },
  ])
})

test('a name that comes late does not stand beside another choice', async () => {
  let answer = (_row: Dict) => {}
  const record: Dict = { item: '1' }
  const find = () => new Promise((resolve) => (answer = resolve))
  const naming = nameValue({ field: lookup('item'), place: recordPlace(record) }, find as RowFinder)
  Object.assign(record, { item: '2', itemcombo: { id: '2', name: 'Milk' } })
  answer({ id: '1', name: 'Bread' })
  await naming
  expect(record).toEqual({ item: '2', itemcombo: { id: '2', name: 'Milk' } })
})
