/*
 * Keeps the files and comments that belong to records. A file arrives in two steps: its content is
 * stored and given a row, and a later command ties that row to a structure and a record, by which
 * it can then be listed. A comment names its structure and record from the start. Its author is
 * the key of the session, and that key also decides who may delete it.
 */
import { day, now } from '../company/made.ts'
import type { Row } from '../definitions.ts'
import { numbered, Refusal } from '../protocol/answers.ts'
import { wireRow } from '../records/query.ts'
import { type Call, type Commands, type Dict, userOf } from './call.ts'

/** Content travels as "png♠" and its base64. */
const storeContent = ({ files }: Call, parameters: Dict) => {
  // Needs at least one base64 character after the mark: "png♠QUJD" gives "QUJD", while "png♠" or a
  // missing parameter leaves content undefined. The part before the mark is not used, as the
  // file's name takes its extension from fileextension.
  const [, content] = /^[^♠]*♠([A-Za-z0-9+/]+=*)$/.exec(String(parameters.physicalPath ?? '')) ?? []
  if (!content) throw new Refusal('Файлын агуулга ирсэнгүй')
  return files.keep(`file.${parameters.fileextension}`, Buffer.from(content, 'base64'))
}

/**
 * The condition goes into the SQL as it stands, so callers write it as fixed text and hand request
 * values over separately, in the order of the question marks.
 */
const attachments = ({ store }: Call, where: string, ...values: string[]) =>
  store.all(`SELECT * FROM attachment WHERE ${where} ORDER BY id`, ...values).map(wireRow)

/** The files of a record as a list view. */
export const attachmentRows = (call: Call) =>
  userOf(call) && attachments(call, 'recordid = ?', String(call.parameters.recid))

export const remarkCommands: Commands = {
  FILE_CREATE_001: {
    for: 'user',
    run: (call) => {
      const { fileName, filesize, fileextension, isphoto } = call.parameters
      const physicalpath = storeContent(call, call.parameters)
      // The row has no structure or record yet. The client sends the returned id back as contentId
      // to link it.
      const id = call.store.insert('attachment', {
        filename: String(fileName),
        filesize: String(filesize),
        fileextension: String(fileextension),
        isphoto: String(isphoto),
        physicalpath,
        createddate: day(),
      })
      return { result: { id: String(id), physicalpath } }
    },
  },
  ecmContentMapHdr_001: {
    for: 'user',
    run: ({ store, parameters }) => {
      const links = Object.values((parameters.ecmContentMapDtl ?? {}) as Record<string, Dict>)
      for (const { contentId, refStructureId, recordId } of links) {
        // Checked before the update because Number(null) and Number('') are both 0, which would
        // tie the file to a record 0.
        if (!recordId) throw new Refusal('Файл хавсаргах бичлэг алга')
        store.update('attachment', String(contentId), {
          structureid: String(refStructureId),
          recordid: Number(recordId),
        })
      }
      // The answer names the record of the first link, or an empty id when no links came.
      return { result: { id: String(links[0]?.recordId ?? '') } }
    },
  },
  getFile_004: {
    for: 'user',
    run: (call) => {
      const { filterStructureId, filterRecordId } = call.parameters
      const rows = attachments(
        call,
        'structureid = ? AND recordid = ?',
        String(filterStructureId),
        String(filterRecordId),
      )
      // What can be shown of a file, and nothing to link it by.
      const shown = rows.map(({ filename, filesize, fileextension, physicalpath }) => ({
        filename,
        // Kilobytes are shown, though bytes were sent.
        filesize: String(Math.ceil(Number(filesize) / 1024)),
        fileextension,
        physicalpath,
      }))
      return { result: { filedtl: numbered(shown) } }
    },
  },
  getComment_004: {
    for: 'user',
    run: ({ store, parameters }) => {
      // The name and picture are reached from key to user to employee. These are inner joins, so a
      // comment that lacks one of those rows is not listed.
      const sql = `SELECT c.id, c.parentid, c.commenttext, c.createddate, c.userkeyid AS createduserid, e.fullname AS username,
        e.picture AS profilephoto FROM comment c JOIN userkey k ON k.id = c.userkeyid JOIN user u ON u.id = k.userid
        JOIN employee e ON e.id = u.employeeid WHERE c.structureid = ? AND c.recordid = ? ORDER BY c.id DESC`
      const rows: Row[] = store.all(sql, String(parameters.filterStructureId), String(parameters.filterRecordId))
      // Set after the spread so that it wins: a comment that answers no other is stored with null
      // and sent with ''.
      const comments = rows.map((row) => ({ ...wireRow(row), parentid: row.parentid ? String(row.parentid) : '' }))
      return { result: { ecmcommentdtl: numbered(comments) } }
    },
  },
  clEcmCommentDv_001: {
    for: 'user',
    run: ({ store, parameters, session }) => {
      const { refStructureId, recordId, commentText, parentid } = parameters
      // Text of blanks alone counts as empty, though accepted text is stored untrimmed.
      if (!recordId || !String(commentText ?? '').trim()) throw new Refusal('Сэтгэгдлээ бичнэ үү')
      const id = store.insert('comment', {
        structureid: String(refStructureId),
        recordid: Number(recordId),
        parentid: parentid ? Number(parentid) : null,
        commenttext: String(commentText),
        userkeyid: session!.key!.id,
        createddate: now(),
      })
      return { result: { id: String(id) } }
    },
  },
  clEcmCommentDv_005: {
    for: 'user',
    run: ({ store, parameters, session }) => {
      const id = String(parameters.id)
      const [comment] = store.all('SELECT * FROM comment WHERE id = ?', id)
      // A comment that does not exist has an undefined key here, so it is refused just like
      // somebody else's.
      if (comment?.userkeyid !== session!.key!.id) throw new Refusal('Зөвхөн өөрийн сэтгэгдлийг устгана')
      // Direct replies go with the comment, whoever wrote them.
      store.run('DELETE FROM comment WHERE id = ? OR parentid = ?', id, id)
      return { result: { id } }
    },
  },
}
