import type { ImageSourcePropType } from 'react-native'
import { appDialog } from '@/core/dialogs'
import { pictureSource } from '@/core/files'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import type { AttachmentRecord, Dict, FieldMeta } from '@/core/types'
import { Layer, lazyPart, pictures } from '@/core/ui'
import { asList } from '@/core/values'
import { endViewTime } from '@/session'

const PicturePages = lazyPart(() => import('./PicturePages'))

export interface Gallery {
  sources: ImageSourcePropType[]
  start: number
}
const gallery = appDialog<Gallery>()

/** Lists hold the small copies of pictures, such as photo_sm.png; the server has larger ones beside them. */
const larger = (path: string) => path.replace(/_sm(?![A-Za-z])/, '_mid')

const sourceOf = (path: unknown) =>
  pictureSource(typeof path === 'string' ? larger(path) : path) ?? pictures['unnamed.png']

/**
 * Opens pictures over the screen: those of all rows, of the files added to the open record, or the one at the path.
 * Each row has its page, so that its number is the page's.
 */
const show = (
  rows: Dict[] | Dict | null | undefined,
  field?: FieldMeta | null,
  index: number | string = 0,
  path?: unknown,
  added?: boolean,
) => {
  const paths = Array.isArray(rows)
    ? rows.map((row) => row[String(field?.paramrealpath).toLowerCase()])
    : added
      ? asList<AttachmentRecord>(globValue.uploadedfiles).map((file) => file.physicalpath)
      : [path]
  const start = Math.min(Math.max(0, Math.trunc(Number(index)) || 0), paths.length - 1)
  if (paths.length) gallery.open({ sources: paths.map(sourceOf), start })
}

const hide = () => {
  gallery.close()
  endViewTime()
}

const Host = () => {
  const content = gallery.useContent()
  return content ? (
    <Layer place="full" shade="#000" label={translate('picture')} onClose={hide}>
      <PicturePages {...content} onClose={hide} />
    </Layer>
  ) : null
}

/** The one full-screen view of pictures. */
export const ImageViewer = Object.assign(Host, { show, hide })
