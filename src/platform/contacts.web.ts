import type { Person } from './contacts'

const escaped = (text: string) => text.replace(/([\\,;])/g, '\\$1').replace(/[\r\n]+/g, ' ')

/** A browser knows no contacts: it gives the user a card that every contacts app takes in. Nobody says if one did. */
export const addContact = async ({ givenName, familyName, email, phone }: Person): Promise<boolean> => {
  const name = `${givenName} ${familyName}`.trim() || email || phone
  const card = [
    'BEGIN:VCARD',
    'VERSION:3.0',
    `N:${escaped(familyName)};${escaped(givenName)};;;`,
    `FN:${escaped(name)}`,
    email && `EMAIL;TYPE=WORK:${escaped(email)}`,
    phone && `TEL;TYPE=WORK:${escaped(phone)}`,
    'END:VCARD',
  ]
  const address = URL.createObjectURL(new Blob([card.filter(Boolean).join('\r\n')], { type: 'text/vcard' }))
  const link = Object.assign(document.createElement('a'), { href: address, download: `${name || 'contact'}.vcf` })
  link.click()
  setTimeout(() => URL.revokeObjectURL(address), 1000)
  return false
}
