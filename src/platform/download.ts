import { File } from 'expo-file-system'

/**
 * Phones take no address as people name their files: Android none with a blank, a bracket or a "%" that stands for itself,
 * older iPhones only Latin letters.
 */
const encoded = (address: string) =>
  address.replace(/[^!-~]|["<>[\\\]^`{|}]|%(?![\dA-Fa-f]{2})/gu, (sign, at) =>
    at > address.indexOf('/', 8) ? encodeURIComponent(sign) : sign,
  )

/** Brings a file into the place of one that is there already. */
export const download = (address: string, place: File, signal?: AbortSignal): Promise<File> =>
  File.downloadFileAsync(encoded(address), place, { idempotent: true, signal })
