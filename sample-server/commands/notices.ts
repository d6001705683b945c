import { inLanguage } from '../company/english.ts'
import { now } from '../company/made.ts'
import type { Value } from '../definitions.ts'
import { formId } from '../opens.ts'
import { type Call, type Commands, userOf } from './call.ts'

interface Notice {
  /** The employee to whom it goes. */
  to: Value
  text: string
  /** What a press opens: "leave.view", and the record's id. */
  form?: string
  recordid?: Value
}

/** Names of lists, statuses and the like stand between what people have written. */
const inWords = (text: string, language: string) =>
  text
    .split(/(: |, )/)
    .map((part) => inLanguage(part, language))
    .join('')

/** Keeps the notice, and shows it at once where the app is open. */
export const notify = ({ store, channel }: Pick<Call, 'store' | 'channel'>, { to, text, form, recordid }: Notice) => {
  for (const { id } of store.all('SELECT id FROM user WHERE employeeid = ?', to)) {
    const notice = { userid: id, text, form: form ?? null, recordid: recordid ?? null, createddate: now(), isread: '0' }
    const notId = String(store.insert('notice', notice))
    const data = {
      notId,
      notUserId: notId,
      id: String(recordid ?? ''),
      fullMessage: inWords(text, channel.languageOf(id)),
    }
    channel.tell(id, { type: 'notification', data })
  }
}

/** Tells whom the saved record concerns, when its form says so. */
export const notifyOfSave = (call: Call, form: Call['model']['forms'][string], saved: Record<string, any>) => {
  const told = form.notice?.(saved)
  if (!told) return
  const sender = call.store.all('SELECT fullname FROM employee WHERE id = ?', userOf(call).employeeid)[0]
  notify(call, { to: told.to, text: `${sender.fullname}: ${told.text}`, form: `${form.name}.view`, recordid: saved.id })
}

export const noticeCommands: Commands = {
  readNtfNotification_002: {
    for: 'everybody',
    run: ({ store, parameters }) => {
      if (parameters.notificationId) store.update('notice', String(parameters.notificationId), { isread: '1' })
      return { result: { id: String(parameters.id ?? '') } }
    },
  },
  OMS_NOTIFICATION_GET_LIST_004: {
    for: 'everybody',
    run: ({ store, model, parameters }) => {
      const [notice] = store.all('SELECT form FROM notice WHERE id = ?', String(parameters.notificationId))
      if (!notice?.form) return { result: null }
      const { form, mode } = model.target(String(notice.form))
      return { result: { processmetadataid: formId(form, mode) } }
    },
  },
}
