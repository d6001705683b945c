/*
 * Describes, reads, saves and deletes the records of indicators, and serves the dashboards,
 * charts, menus and step logs around them. To describe, save or delete, a command first finds the
 * indicator or method by its id in the model, then demands the right to its area, then does the
 * work. A save writes the record, its status and, if asked, its log in one transaction. The steps
 * of a request are kept as rows of `steplink`: one command adds them, and two others read them
 * back by the source record.
 */
import { inLanguage } from '../company/english.ts'
import { now } from '../company/made.ts'
import type { Mode, SaveContext } from '../definitions.ts'
import { indicatorMetadata, methodMetadata } from '../metadata/indicator.ts'
import type { KnownForm, KnownIndicator } from '../model.ts'
import { pointer } from '../opens.ts'
import { numbered, Refusal } from '../protocol/answers.ts'
import { deleteRecord, readRecord, saveRecord, singles } from '../records/form.ts'
import { type Call, type Commands, type Dict, demand, mayOpen, userOf } from './call.ts'
import { readRowsOf } from './rows.ts'
import { changeSavedStatus } from './workflow.ts'

const known = ({ model }: Call, id: unknown): KnownIndicator => {
  const found = model.indicators.get(String(id))
  if (!found) throw new Refusal('Үзүүлэлтийн тохиргоо олдсонгүй')
  return found
}

/** A method by its id: "inspections.update". */
const methodOf = (call: Call, id: unknown): { indicator: KnownIndicator; mode: Mode } => {
  const opened = call.model.openedById.get(String(id))
  if (opened?.kind !== 'method') throw new Refusal('Үзүүлэлтийн тохиргоо олдсонгүй')
  // The name holds both parts: "inspections.update" gives the indicator "inspections" and the mode
  // "update". The model keeps indicators by id, so the name is opened first to get one.
  const [name, mode] = opened.name.split('.')
  return { indicator: known(call, call.model.open(name).id), mode: mode as Mode }
}

/**
 * An indicator may have no form. Describing its methods, saving and deleting need the fields, so
 * they are refused here before they reach for them.
 */
const formOf = ({ form }: KnownIndicator): KnownForm => {
  if (!form) throw new Refusal('Үзүүлэлтийн тохиргоо олдсонгүй')
  return form
}

/**
 * Only "view" is content with the right to see the area; inserting, updating and deleting need the
 * right to edit it. It throws on a missing right, so callers have no result to check.
 */
const mayDo = (call: Call, { area, definition }: KnownIndicator, mode: Mode) =>
  demand(call, area, mode === 'view' ? 'sees' : 'edits', definition.title)

/** Server texts keep the line breaks of who wrote them, also where JSON has none. */
const asText = ({ jsonconfig, ...definition }: Dict) => ({
  ...definition,
  jsonconfig: JSON.stringify(jsonconfig).replaceAll('\\n', '\n'),
})
/**
 * The translation has to come first: afterwards `jsonconfig` is one long string, and its labels
 * are no longer values of their own.
 */
const described = (call: Call, definition: Dict) => ({ result: asText(inLanguage(definition, call.language)) })

const method = (call: Call, id: unknown) => {
  const { indicator, mode } = methodOf(call, id)
  mayDo(call, indicator, mode)
  return methodMetadata(call.model, indicator, formOf(indicator), mode)
}

/** Rows of an indicator; plain lists answer under their ids too. */
const rows = (call: Call, id: unknown, criteria: unknown, paging?: Dict) => {
  const list = call.model.indicators.get(String(id))?.list ?? call.model.listsById.get(String(id))
  if (!list) throw new Refusal('Үзүүлэлтийн тохиргоо олдсонгүй')
  // `readRowsOf` takes its input from a call's parameters, so it gets a copy of the call with just
  // these in place of what the client sent.
  const parameters = { criteria, paging, pagingWithoutAggregate: paging ? '2' : '1' }
  // Aggregates and paging are taken out so that only rows remain in `found`. A search for a single
  // record takes the first value there as its row, and anything else left inside could be mistaken
  // for one.
  const { aggregatecolumns: _, paging: counted, ...found } = readRowsOf({ ...call, parameters }, list).result as Dict
  return { rows: found, paging: counted }
}

/** A record as forms take it: beside each lookup its name. */
const recordOf = ({ model, store }: Call, form: KnownForm, id: unknown): Dict | null => {
  const record = readRecord(model, store, form, String(id))
  const shown = record && readRecord(model, store, form, String(id), true)
  // The second reading supplies the names. If the record holds 7 under `customer` and the second
  // reading "Bat", the answer gets `customer_desc: "Bat"` beside the 7. An empty name adds
  // nothing. `record!` holds because `shown` has values only when the record was found.
  for (const [path, column, field] of singles(form.fields))
    if (shown?.[path] && model.choicesOf(form.table, column, field)) record![`${path}_desc`] = shown[path]
  return record
}

/** What clients send beside the fields: names of lookups, and how the save belongs to a request or a status. */
const ownFields = (form: KnownForm, sent: Dict) =>
  Object.fromEntries(
    Object.entries(sent).filter(
      ([path]) => path === 'id' || path === 'setrowwfmstatus' || Object.hasOwn(form.fields, path),
    ),
  )

/** The log of a request's steps begins with its first save. */
const logOf = ({ store }: Call, indicatorid: string, recordid: unknown) => {
  // The record's id is made a number for the search just as for the insert below, so "12" and 12
  // lead to the same log and a second call finds the first one's row.
  const values = [indicatorid, Number(recordid)]
  const [log] = store.all('SELECT id FROM steplog WHERE indicatorid = ? AND recordid = ?', ...values)
  return String(log?.id ?? store.insert('steplog', { indicatorid, recordid: Number(recordid) }))
}

const save = (call: Call, indicator: KnownIndicator, mode: Mode, sent: Dict) => {
  const { model, store } = call
  mayDo(call, indicator, mode)
  // Rules of the form get the mode, the employee, one time for the whole save, and the means to
  // query and change the database. `userOf` refuses when nobody is signed in, before the
  // transaction begins.
  const context: SaveContext = {
    mode,
    employeeid: userOf(call).employeeid,
    now: now(),
    find: store.all,
    change: store.run,
  }
  return store.transaction(() => {
    // The form gets only its own fields, while the status change below gets everything sent,
    // because what it needs may be no field of the form. The log comes last, as it needs the id
    // that the save gives to a new record.
    const saved = saveRecord(model, store, formOf(indicator), ownFields(formOf(indicator), sent), context)
    changeSavedStatus({ ...call, parameters: sent })
    const log = sent.endToEndLog && { endtoendloghdrid: logOf(call, indicator.id, saved.id) }
    return { ...saved, ...log }
  })
}

export const indicatorCommands: Commands = {
  getChecklistInfo_004: {
    for: 'user',
    run: (call) => {
      const { filtermainid, filtercrudid } = call.parameters
      // `filtermainid` may hold an indicator's id or a method's. An explicit `filtercrudid` wins;
      // otherwise an id that no indicator has is tried as a method, and `methodOf` refuses it if
      // it is none.
      const crud = filtercrudid ?? (call.model.indicators.has(String(filtermainid)) ? undefined : filtermainid)
      if (crud) return described(call, method(call, crud))
      const indicator = known(call, filtermainid)
      mayDo(call, indicator, 'view')
      return described(
        call,
        indicatorMetadata(call.model, indicator, (name) => mayOpen(call, call.model.open(name))),
      )
    },
  },
  mobileMethodInfo_004: {
    for: 'user',
    // Asked for alone, a method goes by its own id.
    run: (call) => {
      const id = String(call.parameters.filtermainid)
      return described(call, { ...method(call, id), id })
    },
  },
  kpiIndicatorDataList: {
    for: 'user',
    run: (call) => ({
      result: rows(call, call.parameters.indicatorId, call.parameters.criteria, call.parameters.paging),
    }),
  },
  kpiIndicatorGetData: {
    for: 'user',
    run: (call) => {
      const { indicatorId, recordId, crudIndicatorId: _, isLookupRowData: __, ...values } = call.parameters
      const indicator = known(call, indicatorId)
      mayDo(call, indicator, 'view')
      // Only names that are columns of the indicator's list become conditions, in lower case:
      // `CustomerId: 5` turns into `customerid = 5`, and an unknown name is dropped. An indicator
      // without a list yields no conditions.
      const criteria = Object.fromEntries(
        Object.entries(values)
          .filter(([name]) => indicator.list?.columns[name.toLowerCase()])
          .map(([name, operand]) => [name.toLowerCase(), [{ operator: '=', operand }]]),
      )
      // With neither an id nor a condition the search would match any row, and an unrelated record
      // would fill the form.
      if (!recordId && !Object.keys(criteria).length) return { result: null }
      const id = recordId ?? (Object.values(rows(call, indicatorId, criteria).rows)[0] as Dict | undefined)?.id
      return { result: id ? recordOf(call, formOf(indicator), id) : null }
    },
  },
  kpiIndicatorDataSave: {
    for: 'user',
    run: (call) => {
      // Fields come either directly beside the ids or packed in `json_config`. In the packed case
      // the outer `id` is set after the parsed text and replaces any id inside it; if it is
      // missing, the record counts as new.
      const { indicatorId, crudIndicatorId, ...sent } = call.parameters
      // What a relation stores comes whole in one text, and names the method that it is for.
      const [crud, record] = sent.json_config
        ? [sent.crud_Id, { ...JSON.parse(String(sent.json_config)), id: sent.id }]
        : [crudIndicatorId, sent]
      const { indicator, mode } = crud
        ? methodOf(call, crud)
        : { indicator: known(call, indicatorId), mode: 'insert' as const }
      // An id decides before the method does: a record with id 12 sent to "inspections.insert" is
      // updated, and one without an id sent to "inspections.update" is inserted.
      return { result: save(call, indicator, record.id ? 'update' : mode === 'update' ? 'insert' : mode, record) }
    },
  },
  kpiIndicatorRemoveData: {
    for: 'user',
    run: (call) => {
      const { indicatorId, listIndicatorId, selectedRows = {} } = call.parameters
      const indicator = known(call, indicatorId ?? listIndicatorId)
      mayDo(call, indicator, 'delete')
      // One row or several may come: `{ id: 5 }` is taken as a single row, `{ 0: { id: 5 }, 1: {
      // id: 6 } }` as two. Nothing selected gives an empty list and a refusal, so `selected[0]`
      // below exists.
      const selected: Dict[] = selectedRows.id ? [selectedRows] : Object.values(selectedRows)
      if (!selected.length) throw new Refusal('Бичлэг сонгоно уу')
      call.store.transaction(() => {
        for (const { id } of selected) deleteRecord(call.model, call.store, formOf(indicator), String(id))
      })
      return { result: { id: String(selected[0].id) } }
    },
  },
  kpiIndicatorDashboardConfig: {
    for: 'user',
    run: (call) => {
      const found = call.model.defined('dashboards', call.parameters.indicatorId)
      if (!found) throw new Refusal('Үзүүлэлтийн тохиргоо олдсонгүй')
      demand(call, found.area, 'sees', found.title)
      // Positions are texts counted from 1 in the order of the definition: of three charts the
      // last gets "3".
      const positiondata = found.definition.charts.map((name, place) => ({
        position: String(place + 1),
        related_indicator_id: call.model.open(name).id,
      }))
      const { chat } = found.definition
      return {
        result: {
          id: found.id,
          name: inLanguage(found.title, call.language),
          positiondata,
          ...(chat && { chat: '1' }),
        },
      }
    },
  },
  kpiIndicatorChartDataConfig: {
    for: 'user',
    run: (call) => {
      const found = call.model.defined('charts', call.parameters.indicatorId)
      if (!found) throw new Refusal('Үзүүлэлтийн тохиргоо олдсонгүй')
      demand(call, found.area, 'sees', found.title)
      const { title, rows, option, damaged } = found.definition
      const data = call.store.all(rows)
      const name = inLanguage(title, call.language)
      // `dataset` stands after the chart's own options, so the queried rows replace any dataset
      // given there.
      const drawn = inLanguage({ name, ...option, dataset: { source: data } }, call.language)
      const text = JSON.stringify(drawn)
      // A chart marked `damaged` loses the last character of its text, the closing brace, so that
      // it no longer parses as JSON.
      return { result: {}, chartconfig: { name, buildcharconfig: damaged ? text.slice(0, -1) : text }, data }
    },
  },
  kpiIndicatorChildMenu: {
    for: 'user',
    run: (call) => {
      const { definition } = known(call, call.parameters.menuId)
      // `sign` falls back to `icon`, so an entry needs it only where this menu should show another
      // picture. Entries are numbered after those the user may not open have been dropped.
      const entries = (definition.entries ?? []).flatMap(({ name, icon, sign = icon, open }) => {
        const opened = call.model.open(open)
        const entry = { ...pointer(opened), actionmetadataid: opened.id, actionmetatypeid: opened.type }
        return mayOpen(call, opened)
          ? [{ id: opened.id, metadataid: opened.id, ...entry, menu_name: name, icon: sign }]
          : []
      })
      return { result: inLanguage(numbered(entries), call.language) }
    },
  },
  getEnd2EndLogInfo_004: {
    for: 'user',
    run: (call) => {
      const { filterId, filterdatasetid } = call.parameters
      const done = call.store.all('SELECT * FROM steplink WHERE sourceid = ? ORDER BY id', Number(filterId))
      const logdetail = done.map(({ structureid }) => ({ stepindicatorid: structureid }))
      // Asking for the log also creates it when there is none yet, so this command can write.
      return { result: { id: logOf(call, String(filterdatasetid), filterId), logdetail: numbered(logdetail) } }
    },
  },
  /** The record that did a step of a request before. */
  Get_MDRM_velmorant_004: {
    for: 'user',
    run: ({ store, parameters }) => {
      const { filtertrgrefstructureid, filtersrcrecordid } = parameters
      // A step may have been done more than once. The newest link wins: after records 4 and 9 the
      // answer is "9".
      const sql = 'SELECT recordid FROM steplink WHERE structureid = ? AND sourceid = ? ORDER BY id DESC'
      const [link] = store.all(sql, String(filtertrgrefstructureid), Number(filtersrcrecordid))
      return { result: link ? { trgrecordid: String(link.recordid) } : null }
    },
  },
  Create_MDRM_velmorant_001: {
    for: 'user',
    run: ({ store, parameters }) => {
      const { srcRecordId, trgRefStructureId, trgrecordid } = parameters
      if (!srcRecordId || !trgrecordid) throw new Refusal('Бичлэг олдсонгүй')
      // Numbers for the records and text for the step match how the queries above look them up.
      // Each call adds a row; earlier links of the same step stay.
      const link = {
        sourceid: Number(srcRecordId),
        structureid: String(trgRefStructureId),
        recordid: Number(trgrecordid),
      }
      return { result: { id: String(store.insert('steplink', link)) } }
    },
  },
}
