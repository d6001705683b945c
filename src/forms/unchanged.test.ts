import { url } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { installHosts, type Navigator } from '@/core/hosts'
import { newScreenTicket } from '@/core/screenTicket'
import { setLoginUserInfo } from '@/core/sessionUser'
import { AppStore, setConfigExpression, setMainData } from '@/core/store'
import type { Dict } from '@/core/types'
import { asList } from '@/core/values'
import { runDataView } from '@/dataview'
import { SelectDataViewItemBtn } from '@/dataview/buttons'
import { selectDataViewItemList } from '@/dataview/rowPress'
import type { DataViewConfig } from '@/dataview/types'
import type { FormField } from '../../sample-server/definitions'
import { startServer } from '../../sample-server/server'
import { testClient } from '../../sample-server/testClient'
import { openFormHost, runProcess, saveButton, screenForm } from '.'

type Fields = Record<string, FormField>

test('a record that is opened to change it, and saved as it is, stays as it is', async () => {
  const server = await startServer({ test: true })
  const { model, store } = server
  setLoginUserInfo((await testClient(() => server.address).signIn('bold')).result)
  url.serverUrl = `${server.address}/erp-services/RestWS/runJsonz`
  const shown = jest.spyOn(CustomAlert, 'show').mockReturnValue({ cancel: () => {} })
  const open = jest.fn<void, Parameters<Navigator['open']>>()
  const navigator = { open, back: () => {}, screenBelow: () => {} } as unknown as Navigator
  installHosts({ navigator, formHost: openFormHost })

  // The others do something to the record, such as an exam, or insist on what is empty here.
  const forms = Object.values(model.forms).filter(
    ({ modes, save }) => modes.includes('insert') && modes.includes('update') && !save,
  )
  const tablesOf = (fields: Fields): string[] =>
    Object.values(fields).flatMap(({ rows, fields = {} }) => (rows ? [rows, ...tablesOf(fields)] : []))
  /** Nobody has filled in more than what is asked for. Prices stay: totals follow from them. */
  const empty = (table: string, fields: Fields) => {
    for (const [name, { rows, fields: inner = {}, required, type }] of Object.entries(fields)) {
      const column = model.columnType(table, name)
      if (rows) empty(rows, inner)
      else if (column && column !== 'money' && !required && type !== 'label')
        store.run(`UPDATE "${table}" SET "${name}" = NULL`)
    }
  }
  for (const { table, fields } of forms) empty(table, fields)

  const tried: string[] = []
  const changed: string[] = []
  const saveAsItIs = async (way: string, press: () => unknown) => {
    open.mockClear()
    await press()
    const [item, json, from, criteria] = open.mock.lastCall ?? []
    const form = forms.find(({ name }) => model.open(`${name}.update`).id === item?.actionmetadataid)
    if (!form) return
    tried.push(way)
    const stored = () =>
      [form.table, ...tablesOf(form.fields)].flatMap((table) =>
        store.all(`SELECT * FROM "${table}"`).map((row) => `${way}: ${table} ${JSON.stringify(row)}`),
      )
    const before = new Set(stored())
    newScreenTicket()
    const { config, data, expression } = (await runProcess(item!, json, from, criteria))!
    AppStore.dispatch(setConfigExpression({ config, expression }))
    AppStore.dispatch(setMainData('', data))
    await saveButton(screenForm())
    const told = String(shown.mock.calls.at(-1)?.[0].message)
    // What insists on something that is missing says so.
    if (told.includes('буруу')) changed.push(`${way}: ${told}`)
    changed.push(...stored().filter((row) => !before.has(row)))
  }
  try {
    for (const { id, name, choices } of Object.values(model.lists)) {
      const list = choices ? undefined : await runDataView({ actionmetadataid: id })
      const [row] = asList<Dict>(list?.data)
      if (!row) continue
      const config = list!.config as DataViewConfig
      await saveAsItIs(name, () => selectDataViewItemList(row, config))
      for (const button of asList(config.ProcessDtlBtns).filter(({ actiontype }) => actiontype === 'update'))
        await saveAsItIs(`${name}, ${button.processname}`, () => SelectDataViewItemBtn(button, row, config))
    }
    expect(tried).toEqual(expect.arrayContaining(['mytasks', 'customers, Засах']))
    expect(changed).toEqual([])
  } finally {
    await server.close()
  }
})
