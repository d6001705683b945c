/** As on phones. Not by crypto.randomUUID: a page that came over plain http has none. */
export const secretText = (): string =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join('')
