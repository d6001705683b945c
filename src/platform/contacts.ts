import { Contact, requestPermissionsAsync } from 'expo-contacts'

export interface Person {
  givenName: string
  familyName: string
  email: string
  phone: string
}

/** Opens the phone's form for a new contact, filled in. True when the user has saved it. */
export const addContact = async ({ givenName, familyName, email, phone }: Person): Promise<boolean> => {
  const { granted } = await requestPermissionsAsync()
  if (!granted) return false
  return Contact.presentCreateForm({
    givenName,
    familyName,
    emails: email ? [{ label: 'work', address: email }] : [],
    phones: phone ? [{ label: 'work', number: phone }] : [],
  })
}
