import { metaId } from './metadata/ids.ts'
import { startServer } from './server.ts'
import { rowsOf, testClient } from './testClient.ts'

type Dict = Record<string, any>

let server: Awaited<ReturnType<typeof startServer>>
const { call, page, signIn } = testClient(() => server.address)
beforeAll(async () => {
  server = await startServer()
  await signIn('bold')
})
afterAll(() => server.close())

const checks = metaId('indicator equipmentchecks')
const method = (mode: string) => metaId(`method equipmentchecks.${mode}`)
const first = async (table: string) => rowsOf((await page(metaId(`choices of ${table}`))).result)[0].id
const save = (mode: string, values: Dict) =>
  call('kpiIndicatorDataSave', { indicatorId: checks, crudIndicatorId: method(mode), ...values })
const read = async (recordId: string) => (await call('kpiIndicatorGetData', { indicatorId: checks, recordId })).result

const check = async () => ({
  equipmentid: await first('equipment'),
  equipmentid_desc: 'Toyota 8FD25 ачигч',
  checkdate: '2026-05-01',
  resultid: await first('checkresult'),
  workhours: '90',
  items: { 0: { name: 'Тоормос', isgood: '1' } },
  id: '',
})

it('adds, changes and removes the record of an indicator', async () => {
  const sent = await check()
  expect(await save('insert', { ...sent, checkdate: undefined })).toMatchObject({ status: 'error' })
  const { result } = await save('insert', sent)
  expect(await read(result.id)).toMatchObject({
    workhours: '90',
    equipmentid: sent.equipmentid,
    resultid_desc: 'Хэвийн',
  })
  await save('update', {
    ...sent,
    id: result.id,
    workhours: '40',
    items: { 0: { ...result.items[0], rowstate: 'removed' } },
  })
  expect(await read(result.id)).toMatchObject({ workhours: '40', items: {} })
  const selectedRows = { id: result.id }
  await call('kpiIndicatorRemoveData', { indicatorId: checks, crudIndicatorId: method('delete'), selectedRows })
  expect(await read(result.id)).toBeNull()
})

it('pages and filters the rows of an indicator', async () => {
  const list = async (criteria: Dict, offset = 1) =>
    rowsOf(
      (await call('kpiIndicatorDataList', { indicatorId: checks, criteria, paging: { offset, pageSize: 50 } })).result
        .rows,
    )
  const [one, two] = [await list({}), await list({}, 2)]
  expect(new Set([...one, ...two].map(({ id }) => id)).size).toBe(100)
  const machine = one[0].equipmentid
  const same = await list({ equipmentid: [{ operator: '=', operand: machine }] })
  expect(same.every(({ equipmentid }) => equipmentid === machine)).toBe(true)
})

it('follows a request through its steps', async () => {
  const { result } = await save('insert', { ...(await check()), endToEndLog: { listIndicatorId: checks, hdrId: '' } })
  expect(result.endtoendloghdrid).toMatch(/^\d+$/)
  const log = async () => (await call('getEnd2EndLogInfo_004', { filterId: result.id, filterdatasetid: checks })).result
  expect(await log()).toEqual({ id: result.endtoendloghdrid, logdetail: {} })

  const repaired = await call('REPAIR_002', {
    employeeid: await first('employee'),
    repairdate: '2026-05-02',
    work: 'Тос',
  })
  const step = metaId('form repair.update')
  const link = {
    logId: result.endtoendloghdrid,
    srcRecordId: result.id,
    srcRefStructureId: checks,
    trgRefStructureId: step,
  }
  await call('Create_MDRM_velmorant_001', { ...link, trgrecordid: repaired.result.id })
  expect(rowsOf((await log()).logdetail)).toEqual([{ stepindicatorid: step }])
  const known = await call('Get_MDRM_velmorant_004', {
    filtersrcrefstructureid: checks,
    filtertrgrefstructureid: step,
    filtersrcrecordid: result.id,
  })
  expect(known.result.trgrecordid).toBe(repaired.result.id)
})
