import type { Dict } from '../types'

/** Texts that only this client has: no server dictionary holds their keys. */
export const ownTexts: Dict<[mongolian: string, english: string]> = {
  serverSilent: ['Серверээс хариу ирсэнгүй. Дахин оролдоно уу', 'The server did not answer. Please try again'],
  serverUnreachable: [
    'Сервертэй холбогдож чадсангүй. Интернэт холболтоо шалгана уу',
    'The server cannot be reached. Please check your connection',
  ],
}
