import { Journal } from './journal'
import { Turns } from './turns'

test('who asks what the user has changed since learns of all of it, whoever else has begun to ask meanwhile', () => {
  const turns = new Turns()
  const journal = new Journal(turns)
  journal.noteTouched('customer')
  const saveBegins = turns.tick()
  journal.noteTouched('amount')
  const readingBegins = turns.tick()
  journal.noteTouched('comment')
  expect(journal.touchedSince(saveBegins)).toEqual(['amount', 'comment'])
  expect(journal.touchedSince(readingBegins)).toEqual(['comment'])
})
