/**
 * For developers of a server: on the phone an answer that lacks something looks like any other failure. SERVER.md shows what
 * the app needs.
 */
export const noteLack = (command: string, lack: string): void =>
  console.warn(`The server's answer to "${command}" has no ${lack}: see SERVER.md`)
