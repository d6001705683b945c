import type { Channel } from './channel.ts'
import { notify } from './commands/notices.ts'
import type { Model } from './model.ts'
import { formId } from './opens.ts'
import type { Store } from './records/store.ts'

interface Place {
  store: Store
  model: Model
  channel: Channel
}

const escaped = (text: unknown) => String(text ?? '').replace(/[&<>"]/g, (mark) => `&#${mark.charCodeAt(0)};`)

/** Forms that make sense out of the blue. */
const forms = ['visit.insert', 'leave.insert', 'task.insert', 'customer.insert']

const done: Record<string, string> = {
  notice: 'The notice was sent to',
  open: 'The form was opened over the screen of',
  close: 'The form was closed over the screen of',
}

/** A page on which a person sends notices and forms to users, to try them out. It stays with whom they were for. */
export const sendingPage = ({ store, model, channel }: Place, query = '') => {
  const last = new URLSearchParams(query)
  const open = channel.users()
  const users = store.all('SELECT u.id, e.fullname FROM user u JOIN employee e ON e.id = u.employeeid')
  const chosen = last.get('user') ?? open.at(-1)
  const options = users.map(({ id, fullname }) => {
    const mark = open.includes(String(id)) ? '● ' : ''
    return `<option value="${id}"${String(id) === chosen ? ' selected' : ''}>${mark}${escaped(fullname)}</option>`
  })
  const name = users.find(({ id }) => String(id) === chosen)?.fullname
  const said = Object.hasOwn(done, last.get('do') ?? '') && name ? `${done[last.get('do')!]} ${escaped(name)}.` : ''
  const known = forms.filter((name) => model.forms[name.split('.')[0]])
  const choices = known.map((name) => `<option value="${name}">${escaped(model.target(name).form.title)}</option>`)
  return `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Send to a user</title>
<style>body{font:16px system-ui;max-width:420px;margin:32px auto;padding:0 16px}label,button{display:block;margin:12px 0}
select,input{display:block;width:100%;box-sizing:border-box;font:inherit;padding:8px;margin-top:4px}button{font:inherit;padding:8px 16px}</style>
<h1>Send to a user</h1><p role="status">${said}</p><p>● has the app open.</p><form method="post">
<label>User<select name="user">${options.join('')}</select></label>
<label>Notice<input name="text" value="Маргааш 09:00 цагт хуралтай"></label><button name="do" value="notice">Send the notice</button>
<label>Form<select name="form">${choices.join('')}</select></label><button name="do" value="open">Open the form over their screen</button>
<button name="do" value="close">Close it again</button></form></html>`
}

/** Gives the address at which the page tells what was done. */
export const sendFromPage = ({ store, model, channel }: Place, body: string): string => {
  const wanted = new URLSearchParams(body)
  const user = wanted.get('user') ?? ''
  const action = wanted.get('do')
  if (action === 'close') channel.tell(user, { type: 'hide_popup' })
  if (action === 'open') {
    const { form, mode } = model.target(wanted.get('form') ?? '')
    channel.tell(user, { type: 'call_process', processId: formId(form, mode), processParam: '', isClose: '1' })
  }
  if (action === 'notice') {
    const [{ employeeid }] = store.all('SELECT employeeid FROM user WHERE id = ?', user)
    notify({ store, channel }, { to: employeeid, text: wanted.get('text') ?? '' })
  }
  return `/send?${new URLSearchParams({ user, do: action ?? '' })}`
}
