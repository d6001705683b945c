import { inLanguage } from './company/english.ts'
import { company } from './company/index.ts'
import { actionTypes } from './metadata/ids.ts'
import { openStore } from './records/store.ts'
import { startServer } from './server.ts'
import { rowsOf, testClient } from './testClient.ts'

type Dict = Record<string, any>

let server: Awaited<ReturnType<typeof startServer>>
beforeAll(async () => {
  server = await startServer()
})
afterAll(() => server.close())

/** Asks for a thing as a client does that opens it; gives what can be opened from there. */
type Ask = (command: string, parameters?: Dict) => Promise<Dict>
const openers = (call: Ask): Record<string, (id: string) => Promise<Dict[]>> => {
  const ask = async (command: string, parameters: Dict): Promise<Dict> => {
    const answer = await call(command, parameters)
    expect([command, parameters, answer.status, answer.text]).toEqual([command, parameters, 'success', undefined])
    return answer.result
  }
  const rows = (id: string) =>
    ask('PL_MDVIEW_004', { systemmetagroupid: id, criteria: {}, paging: { offset: 1, pageSize: 50 } })
  const links = ({ meta_group_grid_options_mobile: options }: Dict) => [
    ...rowsOf(options.meta_dm_drilldown_dtl_mobile).map((link) => ({
      actionmetadataid: link.linkmetadataid,
      actionmetatypeid: link.metatypeid,
    })),
    ...rowsOf(options.meta_dm_process_dtl_mobile).map((button) => ({
      actionmetadataid: button.processmetadataid,
      actionmetatypeid: button.metatypeid,
    })),
  ]
  return {
    [actionTypes.list]: async (id) => {
      const metadata = await ask('META_DATA_MOBILE_004', { id })
      await rows(id)
      return links(metadata)
    },
    [actionTypes.form]: async (id) => {
      const form = await ask('META_BUSINESS_PROCESS_LINK_BP_GET_004', { id })
      expect(form.metadataid).toBe(id)
      return []
    },
    [actionTypes.page]: async (id) => {
      const { meta_bp_layout_section: sections } = await ask('layoutHdr_004', { filtermetadataid: id })
      return rowsOf(sections).map(({ metadataid, metatypeid, otherattr }) => {
        const { kpiIndicatorId, kpiIndicatorModuleId, kpiIndicatorProductId } = JSON.parse(otherattr)
        if (kpiIndicatorId) return { actionmetadataid: kpiIndicatorId, actionmetatypeid: actionTypes.indicator }
        const menu = kpiIndicatorModuleId ?? kpiIndicatorProductId
        if (menu) return { actionmetadataid: menu, actionmetatypeid: actionTypes.product }
        return { actionmetadataid: metadataid, actionmetatypeid: metatypeid }
      })
    },
    [actionTypes.menu]: async (id) => rowsOf((await ask('child_menus', { menuId: id }))[0].child),
    [actionTypes.workspace]: async (id) => {
      const { pkid, defaultmenuid } = await ask('META_WORKSPACE_LINK_MOBILE_004', { id })
      const tabs = rowsOf((await ask('workspace_child_menus', { id: pkid }))[0].child)
      expect(tabs.map(({ metadataid }) => metadataid)).toContain(defaultmenuid)
      return tabs
    },
    [actionTypes.layout]: async (id) => {
      const { meta_layout_param_map_mobile_dv: entries } = await ask('META_LAYOUT_LINK_MOBILE_DV_004', { mdid: id })
      for (const {
        meta_dashboard_link_mobile_dv: [chart],
      } of rowsOf(entries)) {
        const [row] = rowsOf(await rows(chart.processmetadataid))
        expect(row).toMatchObject({ [chart.xaxis]: expect.any(String), [chart.yaxis]: expect.any(String) })
      }
      return []
    },
    [actionTypes.indicator]: async (id) => {
      const { jsonconfig, relationdtl, detailmethodinfo } = await ask('getChecklistInfo_004', { filtermainid: id })
      expect(JSON.parse(jsonconfig.replace(/\s+/g, ' ')).id).toBe(id)
      const { rows: found } = await ask('kpiIndicatorDataList', {
        indicatorId: id,
        criteria: {},
        paging: { offset: 1, pageSize: 50 },
      })
      const [row] = rowsOf(found)
      for (const { columnnamepath } of rowsOf(detailmethodinfo))
        expect(row).toHaveProperty(columnnamepath.toLowerCase())
      expect((await ask('kpiIndicatorGetData', { indicatorId: id, recordId: row.id })).id).toBe(row.id)
      return rowsOf(relationdtl).map((relation) =>
        relation.lookupmetadataid
          ? { actionmetadataid: relation.lookupmetadataid, actionmetatypeid: relation.metatypeid }
          : { actionmetadataid: relation.id, actionmetatypeid: actionTypes.method },
      )
    },
    [actionTypes.method]: async (id) => {
      const { detailmethodinfo } = await ask('mobileMethodInfo_004', { filtermainid: id })
      expect(rowsOf(detailmethodinfo).length).toBeGreaterThan(1)
      return []
    },
    [actionTypes.product]: async (id) =>
      rowsOf((await ask('getChecklistInfo_004', { filtermainid: id })).relationdtl).map((relation) => ({
        actionmetadataid: relation.id ?? relation.lookupmetadataid,
        actionmetatypeid: relation.typecode ? actionTypes.method : (relation.metatypeid ?? relation.kpitypeid),
      })),
    [actionTypes.dashboard]: async (id) =>
      (await ask('kpiIndicatorDashboardConfig', { indicatorId: id })).positiondata.map((position: Dict) => ({
        actionmetadataid: position.related_indicator_id,
        actionmetatypeid: actionTypes.chart,
      })),
    [actionTypes.chart]: async (id) => {
      const { chartconfig, data } = await call('kpiIndicatorChartDataConfig', { indicatorId: id })
      expect([chartconfig.name, data.length > 0]).toEqual([expect.any(String), true])
      return []
    },
    [actionTypes.calendar]: async (id) => {
      const calendar = await ask('META_CALENDAR_LINK_GET_004', { mdId: id })
      await rows(calendar.trgmetadataid)
      return links({ meta_group_grid_options_mobile: calendar.meta_group_grid_options_mobile[0] })
    },
  }
}

const ofAddress: Record<string, string> = {
  list: actionTypes.indicator,
  process: actionTypes.method,
  dashboard: actionTypes.dashboard,
  product: actionTypes.product,
}

/** Opens everything that a user's menus lead to; gives how much that was. */
const openAll = async (call: Ask) => {
  const open = openers(call)
  const seen = new Set<string>()
  const visit = async ({ metadataid, actionmetadataid, actionmetatypeid, weburl }: Dict): Promise<void> => {
    const [, kind, address] = /^mdform\/indicator(\w+)\/(\d+)$/.exec(weburl ?? '') ?? []
    const [type, id] = kind
      ? [ofAddress[kind], address]
      : actionmetatypeid
        ? [actionmetatypeid, actionmetadataid]
        : [actionTypes.menu, metadataid]
    if (seen.has(id)) return
    seen.add(id)
    for (const next of await open[type](id)) await visit(next)
  }
  for (const menu of rowsOf((await call('one_level_menu', { menuCode: 'ERP_MENU_MOBILE' })).result)) await visit(menu)
  return seen.size
}

it.each([
  ['bold', 0],
  ['tuya', 1],
  ['tuya', 2],
  ['anu', 0],
  ['bayar', 0],
])('opens everything that the menus of %s lead to, in branch %i', async (user, branch) => {
  const { call, signIn } = testClient(() => server.address)
  await signIn(user, `${user}123`, branch)
  expect(await openAll(call)).toBeGreaterThan(10)
})

it('has an English name for every status, kind and other word of the company', () => {
  const { tables, workflows } = company()
  const store = openStore(':memory:', tables)
  const words = Object.entries(tables).flatMap(([name, { words = [] }]) =>
    words.flatMap((column) => store.all(`SELECT DISTINCT "${column}" AS word FROM "${name}"`).map(({ word }) => word)),
  )
  const steps = Object.values(workflows).flatMap((statuses) => Object.values(statuses).map(({ action }) => action))
  store.close()
  expect([...new Set([...words, ...steps])].filter((word) => inLanguage(word, 'en') === word)).toEqual([])
})

it('describes all of it in English to who works in English', async () => {
  const { call, signIn } = testClient(() => server.address)
  await signIn('bold')
  const left = new Set<string>()
  const look = (value: unknown): void => {
    if (typeof value === 'string' && /[а-яөүё]/i.test(value)) left.add(value)
    if (value && typeof value === 'object') Object.values(value).forEach(look)
  }
  await openAll(async (command, parameters) => {
    const answer = await call(command, parameters, { languagecode: 'en' })
    if (command !== 'PL_MDVIEW_004' && !command.startsWith('kpi')) look(answer)
    return answer
  })
  // The usual unit of products is a value.
  expect([...left]).toEqual(['ш'])
})
