/*
 * Declares a table of papers, a list that shows them and the menu entry that opens the list. The
 * rows come from the array at the top; the seed adds a file extension and a date to each, and the
 * list hands these on with the path and size.
 */
import type { Area, Row } from '../definitions.ts'
import { day } from './made.ts'

/**
 * Has no slash at the end; each path below adds its own.
 */
const samples = 'storage/uploads/samples'
/**
 * The second item, note, is stored in the column kind, and the kilobytes go unchanged into
 * filesize.
 */
const papers: [name: string, note: string, path: string, kilobytes: number][] = [
  ['Агуулахын журам', 'Журам', `${samples}/rules.pdf`, 1],
  ['Чөлөөний хүсэлтийн маягт', 'Маягт', `${samples}/leave.docx`, 1],
  ['Аюулгүй ажиллагааны гарын авлага', 'Вэб хуудас', 'https://ilo.org/safework', 1],
  ['Сэрээт ачигчийн заавар', 'Видео', `${samples}/forklift.mp4`, 86],
  ['Барааны зургийн загвар', 'Зураг', 'pictures/goods/tool-0.png', 12],
]

/** Rules and forms of the company. The server wants to know who has read them, and for how long. */
export const documents: Area = {
  tables: {
    document: {
      columns: {
        name: 'text',
        kind: 'text',
        physicalpath: 'file',
        fileextension: 'text',
        filesize: 'whole',
        changeddate: 'date',
      },
      words: ['kind'],
      // A path that starts with http becomes 'link'. That test has to come first, because the text
      // after the last dot of a web address is no extension. For other paths that text is taken,
      // so rules.pdf gives pdf; a path without a dot would give itself whole. The dates go back
      // from day(-3) in steps of 20: -3, -23, -43.
      seed: () =>
        papers.map(
          ([name, kind, physicalpath, filesize], place): Row => ({
            name,
            kind,
            physicalpath,
            fileextension: physicalpath.startsWith('http') ? 'link' : physicalpath.split('.').at(-1)!,
            filesize,
            changeddate: day(-place * 20 - 3),
          }),
        ),
    },
  },
  lists: {
    documents: {
      title: 'Журам, маягт',
      table: 'document',
      theme: 'DV_theme46',
      columns: {
        physicalpath: { label: 'Файл', at: 1 },
        name: { label: 'Нэр', at: 2, filter: 'always' },
        kind: { label: 'Төрөл', at: 3 },
        recordid: { sql: 't.id' },
        filename: { of: 'name' },
        fileextension: {},
        filesize: {},
      },
    },
  },
  menu: [{ under: 'Ажил', name: 'Журам, маягт', icon: 'fa-book', open: 'documents' }],
  english: {
    'Журам, маягт': 'Rules and forms',
    Файл: 'File',
    'Вэб хуудас': 'Web page',
    Видео: 'Video',
    Журам: 'Rules',
    Маягт: 'Form',
  },
}
