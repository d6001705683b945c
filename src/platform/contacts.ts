import { Contact, requestPermissionsAsync } from 'expo-contacts'
import { Platform } from 'react-native'
import { inOwnWindow } from './windows'

export interface Person {
  givenName: string
  familyName: string
  email: string
  phone: string
}

/** Opens the phone's form for a new contact, filled in. True when the user has saved it; fails with what to tell them. */
export const addContact = async ({ givenName, familyName, email, phone }: Person): Promise<boolean> => {
  // Android's own form asks for nothing.
  if (Platform.OS === 'ios' && !(await requestPermissionsAsync()).granted) throw new Error('contactsRefused')
  const entry = {
    givenName,
    familyName,
    emails: email ? [{ label: 'work', address: email }] : [],
    phones: phone ? [{ label: 'work', number: phone }] : [],
  }
  return inOwnWindow(() => Contact.presentCreateForm(entry))
}
