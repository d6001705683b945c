import { Contact, requestPermissionsAsync } from 'expo-contacts'
import { Platform } from 'react-native'
import type * as contacts from './contacts'

jest.mock('expo-contacts', () => ({
  Contact: { presentCreateForm: jest.fn(async () => true) },
  requestPermissionsAsync: jest.fn(async () => ({ granted: true })),
}))
const { addContact } = jest.requireActual<typeof contacts>('./contacts')
const person = { givenName: 'Болд', familyName: 'Дорж', email: '', phone: '99112233' }

test('a colleague is added with what is known of him, and only an iPhone asks whether it may', async () => {
  expect(await addContact(person)).toBe(true)
  expect(Contact.presentCreateForm).toHaveBeenCalledWith(
    expect.objectContaining({ givenName: 'Болд', emails: [], phones: [{ label: 'work', number: '99112233' }] }),
  )
  jest.mocked(requestPermissionsAsync).mockResolvedValue({ granted: false } as never)
  const refused = addContact(person).catch(({ message }) => message)
  expect(await refused).toBe(Platform.OS === 'android' ? true : 'contactsRefused')
})
