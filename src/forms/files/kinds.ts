import { WidgetModal } from '@/core/dialogs'
import { translate } from '@/core/language'
import type { FieldMeta } from '@/core/types'

/** Ways to a file, with the dictionary's names for them. */
const ways = {
  takePhoto: 'takePhoto',
  choosePhoto: 'choosePhoto',
  video: 'recordVideo',
  file: 'attachFile',
  audio: 'audio',
}
export type FileWay = keyof typeof ways

/** What a field's list of extensions offers: the first row whose kinds it names. One way alone is taken at once. */
const offers: [kinds: string[], FileWay[]][] = [
  [
    ['audio', 'pdf', 'jpeg'],
    ['takePhoto', 'choosePhoto', 'video', 'file', 'audio'],
  ],
  [
    ['pdf', 'jpeg', 'mp4'],
    ['takePhoto', 'choosePhoto', 'video', 'file'],
  ],
  [
    ['audio', 'jpeg', 'mp4'],
    ['takePhoto', 'choosePhoto', 'video', 'audio'],
  ],
  [
    ['audio', 'pdf', 'mp4'],
    ['file', 'video', 'audio'],
  ],
  [
    ['audio', 'pdf'],
    ['file', 'audio'],
  ],
  [
    ['pdf', 'jpeg'],
    ['file', 'choosePhoto', 'takePhoto'],
  ],
  [
    ['audio', 'jpeg'],
    ['takePhoto', 'choosePhoto', 'audio'],
  ],
  [['audio'], ['audio']],
  [['pdf'], ['file']],
  [['jpeg'], ['takePhoto', 'choosePhoto']],
  [['mp4'], ['video']],
]

/** Where no kind is named: any. */
export const anyWay: FileWay[] = ['takePhoto', 'file', 'audio', 'video']

export const waysOf = ({ fileextension }: FieldMeta): FileWay[] => {
  const text = String(fileextension ?? '')
  // Proof of what is there now: no older picture will do.
  if (text === 'jpeg') return ['takePhoto']
  return offers.find(([kinds]) => kinds.every((kind) => text.includes(kind)))?.[1] ?? anyWay
}

export const chooseWay = (offered: FileWay[], take: (way: FileWay) => unknown) => {
  if (offered.length < 2) {
    if (offered.length) take(offered[0])
    return
  }
  const list = offered.map((code) => ({ code, name: translate(ways[code]) }))
  WidgetModal.show(list, 'workflow', { displayField: 'name', select: ({ code }) => take(code) })
}
