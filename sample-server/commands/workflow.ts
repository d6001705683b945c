/*
 * Moves records from one workflow status to another. Each path starts with placeOf, which finds
 * the list, the record and the statuses that can follow; allowed then narrows these to what the
 * employee may set. Applying one updates the record, writes a log entry and may notify the
 * record's employee. The function that does this opens no transaction, so its callers supply one:
 * the SET command here, or the form save that calls changeSavedStatus.
 */
import { inLanguage } from '../company/english.ts'
import { now } from '../company/made.ts'
import type { Row, Status } from '../definitions.ts'
import { metaId } from '../metadata/ids.ts'
import type { KnownList } from '../model.ts'
import { numbered, Refusal } from '../protocol/answers.ts'
import { wireValue } from '../records/query.ts'
import { type Call, type Commands, type Dict, demand, mayEdit, userOf } from './call.ts'
import { notify } from './notices.ts'

interface Place {
  list: KnownList
  record: Row
  /** Statuses that can follow, by code. */
  next: [string, Status][]
}

/**
 * Refuses a list that has no workflow, and checks the right to see the list's area before it reads
 * the record.
 */
const placeOf = (call: Call): Place => {
  const { model, store, parameters } = call
  const id = String(parameters.systemmetagroupid)
  const list = model.listsById.get(id) ?? model.indicators.get(id)?.list
  const statuses = list?.workflow && model.workflows[list.workflow]
  if (!list || !statuses) throw new Refusal('Төлөвийн тохиргоо олдсонгүй')
  demand(call, list.area, 'sees', list.title)
  // Table names come from the model and only the id is bound from the request. The inner join
  // means that a record without a matching status row is not found. The alias "#code" keeps the
  // status code apart from a code column that the record's own table may have.
  const sql = `SELECT t.*, s.code AS "#code" FROM "${list.table}" t JOIN "${list.workflow}status" s ON s.id = t.statusid WHERE t.id = ?`
  const [record] = store.all(sql, String(parameters.id ?? ''))
  if (!record) throw new Refusal('Бичлэг олдсонгүй')
  // A status without next ends the workflow and gives an empty list. With next ['approved'] the
  // result is one pair of that code and its definition.
  const next = (statuses[String(record['#code'])].next ?? []).map((code): [string, Status] => [code, statuses[code]])
  return { list, record, next }
}

/**
 * Clients see this derived id and never the code: workflow "leave" and code "approved" give the id
 * of "status leave.approved". It is matched again by deriving the id of each allowed status.
 */
const statusId = (list: KnownList, code: string) => metaId(`status ${list.workflow}.${code}`)

const statusRecord = (call: Call, list: KnownList, code: string, status: Status): Dict => {
  const target = status.form ? call.model.open(status.form) : undefined
  // A method is sent as indicatorid, any other target as wfmstatusprocessid with its metatypeid.
  // The members of the other way stay null, and all three are null when the status opens no form.
  const isMethod = target?.kind === 'method'
  return {
    wfmstatusid: statusId(list, code),
    // Clients write this on the button that leads to the status.
    wfmstatusname: status.action,
    wfmstatuscolor: status.color,
    processname: status.action,
    usedescriptionwindow: status.describe ? '1' : '0',
    wfmisdescrequired: status.describe === 'must' ? '1' : '0',
    wfmlogdescription: null,
    mobileprocessmetadataid: null,
    indicatorid: isMethod ? target.id : null,
    wfmstatusprocessid: isMethod ? null : (target?.id ?? null),
    metatypeid: isMethod ? null : (target?.type ?? null),
  }
}

/** Statuses that the signed-in employee may set: a status is a change of the record. */
const allowed = (call: Call, { list, record, next }: Place) => {
  // An empty list rather than a refusal, so someone who may only look still gets an answer, with
  // nothing offered.
  if (!mayEdit(call, list.area)) return []
  const { employeeid } = userOf(call)
  // The by member names a column of the record: with by "approverid", only the employee whose id
  // stands in record.approverid may set the status. Without it, everyone who may edit the area
  // can.
  return next.filter(([, { by }]) => !by || record[by] === employeeid)
}

const person = (call: Call, employeeid: Row[string]) => {
  const sql =
    'SELECT e.fullname AS username, say(e.positionname) AS positionname, say(d.name) AS departmentname FROM employee e JOIN department d ON d.id = e.departmentid WHERE e.id = ?'
  // Undefined when the employee or the department is missing. Callers spread it, which then adds
  // no members, so the log entry itself survives.
  return call.store.all(sql, employeeid)[0]
}

const change = (call: Call, newStatus: unknown, description: unknown) => {
  const { model } = call
  const place = placeOf(call)
  const { list, record } = place
  demand(call, list.area, 'edits', list.title)
  // Searching only the allowed statuses refuses an unknown id, a skipped step and a step that is
  // another employee's to take, all in the same way. The comparison is strict, so the id must
  // arrive in the type that metaId returns.
  const found = allowed(call, place).find(([code]) => statusId(list, code) === newStatus)
  if (!found) throw new Refusal('Энэ төлөвт шилжүүлэх боломжгүй байна')
  const [code, status] = found
  const text = String(description ?? '').trim()
  if (status.describe === 'must' && !text) throw new Refusal('Тайлбар заавал оруулна уу')
  // The record refers to the row id in the workflow's status table, which is looked up by code and
  // not taken from the client's id.
  const [known] = call.store.all(`SELECT id FROM "${list.workflow}status" WHERE code = ?`, code)
  call.store.update(list.table, record.id, { statusid: known.id })
  // The status name and colour are copied, so old entries keep them when the model's definitions
  // change.
  call.store.insert('statuslog', {
    tablename: list.table,
    recordid: record.id,
    statusname: status.name,
    statuscolor: status.color,
    description: text || null,
    employeeid: userOf(call).employeeid,
    createddate: now(),
  })
  // No notice goes to employees who change their own record, nor for a record that names no
  // employee.
  if (record.employeeid && record.employeeid !== userOf(call).employeeid) {
    // The record has another name for its owner than in the list of who decides.
    const form = Object.values(model.forms).find(({ table, modes }) => table === list.table && modes.includes('view'))
    // Title "Leave", status "Approved" and text "ok" give "Leave: Approved, ok"; without a text
    // the comma goes too.
    const said = `${form?.title ?? list.title}: ${status.name}${text ? `, ${text}` : ''}`
    notify(call, { to: record.employeeid, text: said, form: form && `${form.name}.view`, recordid: record.id })
  }
  return { id: wireValue(record.id), wfmstatusid: statusId(list, code), wfmstatusname: status.name }
}

/** A form that was opened to change a status carries the change along with its save. */
export const changeSavedStatus = (call: Call) => {
  // Only the first entry counts, and a save without one leaves the status alone.
  const [wanted] = Object.values((call.parameters.setrowwfmstatus ?? {}) as Record<string, Dict>)
  if (!wanted) return
  // The entry takes the place of the parameters, so placeOf reads the list and record ids from it
  // and not from the saved form's fields.
  change({ ...call, parameters: wanted }, wanted.newwfmstatusid, wanted.wfmlogdescription ?? wanted.newwfmdescription)
}

export const workflowCommands: Commands = {
  GET_ROW_WFM_STATUS: {
    for: 'user',
    run: (call) => {
      const place = placeOf(call)
      const offered = allowed(call, place).map(([code, status]) => statusRecord(call, place.list, code, status))
      return { result: inLanguage(numbered(offered), call.language) }
    },
  },
  SET_ROW_WFM_STATUS: {
    for: 'user',
    run: (call) => ({
      result: call.store.transaction(() =>
        change(call, call.parameters.newWfmStatusId, call.parameters.newWfmDescription),
      ),
    }),
  },
  GET_ROW_WFM_STATUS_LOG: {
    for: 'user',
    run: (call) => {
      const { list, record, next } = placeOf(call)
      const sql = 'SELECT * FROM statuslog WHERE tablename = ? AND recordid = ? ORDER BY createddate, id'
      const log = call.store.all(sql, list.table, record.id).map((entry) => ({
        ...person(call, entry.employeeid),
        wfmstatusname: call.store.say(String(entry.statusname)),
        wfmstatuscolor: entry.statuscolor,
        wfmdescription: entry.description,
        createddate: entry.createddate,
      }))
      // The employees whose turn may come next, each once: someone who can both approve and refuse
      // appears a single time, with both statuses in rows. Statuses that name no column, or whose
      // column is empty in this record, are left out.
      const people = [...new Set(next.flatMap(([, { by }]) => (by && record[by] ? [record[by]] : [])))]
      const following = people.map((employeeid) => ({
        ...person(call, employeeid),
        createddate: null,
        rows: numbered(
          next
            .filter(([, { by }]) => by && record[by] === employeeid)
            .map(([code, status]) => ({
              ...statusRecord(call, list, code, status),
              wfmstatusname: call.store.say(status.name),
            })),
        ),
      }))
      // This answer stands under wfm, not under result as in the other two commands.
      return { wfm: { log: numbered(log), next: numbered(following) } }
    },
  },
}
