/** For requests that must not be sent twice. Phones need nothing here: iOS repeats no POST, and Android has SendOnce.kt. */
export const sendOnce = (address: string, init: RequestInit): Promise<Response> => fetch(address, init)
