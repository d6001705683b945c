import type { FieldPlace } from '@/controls/field'
import { AudioRecordModal } from '@/controls/media'
import { showToast } from '@/core/dialogs'
import { convertToMimeType, getToMimeType, noteStoredAs, OpenCamera, type PickedItem, pickFiles } from '@/core/files'
import { translate } from '@/core/language'
import { queue } from '@/core/order'
import type { Dict, FieldMeta } from '@/core/types'
import { getUID, isBlank, isRecord, newRow, readPath } from '@/core/values'
import type { Sending } from '@/platform/sendForm'
import { smallerPicture } from '@/platform/smallerPicture'
import { ChangeEventInput } from '../change'
import { publishData } from '../publish'
import { appended, groupPath, rowsOf } from '../rowGroup'
import { notePartChanged } from '../rows/layers'
import { groupNow, putGroup, refAround, refOf } from '../rows/openGroups'
import { type FormSession, forEachForm } from '../session'
import { type FileTurn, transfersOf } from '../transfers'
import { attach } from './attachments'
import { anyWay, chooseWay, type FileWay } from './kinds'
import { fileValues, stopSending, storedPath, type Where, whereIn } from './takeFile'

type Named = PickedItem & { name: string; type: string }

/** The type of a document can stand for several kinds, or for any: its own ending says which. */
const kindOf = ({ mime, name }: PickedItem): string => {
  // "Contract 2026.12.24" has none.
  const [, ending] = /\.(\d*[a-z]\w{0,6})$/.exec(name.toLowerCase()) ?? []
  const isDocument = !/^(?:image|video|audio)\//.test(mime) && !!getToMimeType(ending)
  const isVague = isDocument || mime === 'application/octet-stream'
  return (isVague && ending) || convertToMimeType(mime) || name.slice(name.lastIndexOf('.') + 1).toLowerCase()
}

/** Files go under names of their own: a camera gives the same one again and again. */
const named = (item: PickedItem): Named => {
  const type = kindOf(item)
  const name = `mobile${getUID()}.${type}`
  noteStoredAs(name, item.name)
  return { ...item, type, name }
}

/** Lets the user take or choose; recordings come by a window of their own. */
const filesBy = async (way: Exclude<FileWay, 'audio'>, several: boolean): Promise<PickedItem[]> => {
  if (way === 'choosePhoto') return pickFiles('photo', several)
  if (way === 'file') return pickFiles('any', several)
  const taken = await OpenCamera(way === 'video' ? 'video' : 'photo')
  return taken ? [taken] : []
}

type Send = (item: Named, sending: Sending, turn: FileTurn) => Promise<unknown>

/** A photo takes much of the phone's memory while it is made smaller. */
const oneByOne = queue()

/** The latest try of each file, by its row or by where it goes: after a failure a save sends them all again. */
const allTries = forEachForm(() => new Map<unknown, Promise<unknown>[]>())
const triesOf = (form: FormSession, { at, row }: Where) => {
  const place = row ?? at()
  const tries = allTries(form).get(place) ?? []
  allTries(form).set(place, tries)
  return tries
}

/**
 * They travel side by side, and come into the form as they were chosen, or photographed one after the other: the pages of a paper
 * must not be mixed.
 */
const sendAll = (form: FormSession, at: Where, items: PickedItem[], send: Send) => {
  const tries = triesOf(form, at)
  return Promise.all(
    items.map((given) => {
      const index = tries.push(Promise.resolve()) - 1
      const picture = given.mime.startsWith('image/') ? given.path : undefined
      // Made smaller once, however often it has to be sent.
      let item: Promise<Named> | undefined
      const about = { name: given.name || translateKind(given), picture, ...at }
      const attempt = async (sending: Sending) => {
        item ??= oneByOne(() => smallerPicture(given)).then(named)
        await send(await item, sending, async () => {
          await Promise.allSettled(tries.slice(0, index))
          return !sending.signal?.aborted
        })
      }
      return transfersOf(form).add(about, (sending) => {
        tries[index] = attempt(sending)
        return tries[index]
      })
    }),
  )
}
const translateKind = ({ mime }: PickedItem) => mime.split('/')[1] ?? mime

const take = (form: FormSession, at: Where, ways: FileWay[], several: boolean, send: Send) =>
  chooseWay(ways, async (way) => {
    // The phone can end the app while its camera is open: the user has begun with the form, and finds it again.
    form.values.turns.tick()
    const sendChosen = (items: PickedItem[]) => {
      if (!several && items.length) stopSending(form, at.at(), at.row)
      return sendAll(form, at, items, send)
    }
    if (way !== 'audio') {
      await sendChosen(await filesBy(way, several))
      return
    }
    AudioRecordModal.show((file) => {
      const item = {
        path: file.path ?? '',
        mime: file.mime ?? 'audio/mpeg',
        size: Number(file.size ?? 0),
        name: file.name ?? '',
      }
      void sendChosen([item])
    })
  })

/** The file of a field: it takes the place of the one before. */
export const uploadFile = (form: FormSession, place: FieldPlace, field: FieldMeta, ways: FileWay[]) =>
  take(form, whereIn(place, field), ways, false, async (item, sending) => {
    const path = await storedPath({ ...item, path: item.path }, sending)
    // The picture is here already: it need not come back from the server.
    if (!place.row)
      (field as Dict)[`${field.paramrealpath}local`] = item.mime.startsWith('image/') ? item.path : undefined
    await place.commit(field, fileValues(place.pathOf(field), path, item))
    // A button shows nothing of what has come through it.
    if (field.rendertype === 'imagepicker') showToast(translate('photoUploadedSuccess'))
  })

/** Files of the record, as many as the user likes. */
export const addAttachments = (form: FormSession, where: Where, isLinked: boolean) =>
  take(form, where, anyWay, true, (item, ...sending) => attach(form, item, isLinked, ...sending))

/** A row group whose rows are files. */
export const isFileGroup = ({ parampath }: FieldMeta) => String(parampath ?? '').includes('_multiFile')

export const addFileRows = (form: FormSession, group: FieldMeta) => {
  const around = refAround(form, group)
  return take(form, { at: () => groupPath(group), row: around?.row }, anyWay, true, async (item, sending, turn) => {
    const physicalpath = await storedPath(item, sending)
    if (!(await turn())) return
    const rows = groupNow(form, group, around)
    const index = rowsOf(rows).filter(isRecord).length
    const structure = readPath(form.data, `${groupPath(group)}refstructureid`)
    const row = newRow({
      filename: item.name,
      filesize: item.size,
      fileextension: item.type,
      physicalpath,
      filelocalpath: '',
      rowsIndex: index,
      ...(!isBlank(structure) && { ecmcontentmap: { refStructureid: structure, ordernum: index } }),
    })
    putGroup(form, group, appended(rows, row), around)
    notePartChanged(form, around)
    publishData(form)
    const path = `${group.paramrealpath}.physicalpath`
    const field = { ...group, parampath: path, paramrealpath: path }
    await ChangeEventInput(form, field, refOf(form, group, row, around))
  })
}
