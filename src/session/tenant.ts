import { url } from '@/core/config'
import { getFormatDateAndTime } from '@/core/dates'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { isFullUrl, isUrlPath } from '@/core/files'
import { globValue } from '@/core/globValue'
import { loadStartupLanguage } from '@/core/language'
import { replaceRoute } from '@/core/navigationRef'
import { failureKind, serverDataChecked, serverDataSupply } from '@/core/request'
import { loginUserInfo } from '@/core/sessionUser'
import { clearCache } from '@/core/storage'
import type { Dict } from '@/core/types'
import { asList, firstRecord, isEmpty, mergeJsonObjs, recordsIn } from '@/core/values'
import { dropCredentials } from '@/platform/credentials'
import { saveFile } from '@/platform/savedFiles'
import { chooseCompany } from './company'
import { endSession } from './end'
import { isKept, isKeptForAll } from './kept'
import { setCustomerConfig, storedTenant, storeTenant } from './tenantSettings'

const asText = (value: any) => (typeof value === 'number' ? String(value) : value)

/** Codes and values of a server's list, the codes in one spelling. */
export const byCode = (rows: Dict | Dict[], value: string): Dict<string> =>
  Object.fromEntries(
    asList<Dict>(rows)
      .filter((row) => !isEmpty(row?.code))
      .map((row) => [String(row.code).trim().toLowerCase(), asText(row[value])]),
  )

const patience = 10_000
const hashes = () => import('./hashes')

/** Saves a file of the company's; the empty text when it cannot be had. */
export const fileDownload = async (address: string): Promise<string> => {
  try {
    const { fileNameOf } = await hashes()
    return await saveFile(address, fileNameOf(address), patience)
  } catch {
    return ''
  }
}

const withLocalFiles = async (codes: Dict<string>, root: string): Promise<Dict<string>> => {
  const wholeAddress = (path: string) => (isFullUrl(path) ? path : `${root.replace(/\/$/, '')}/${path}`)
  const local = Object.entries(codes).map(async ([code, value]) => [
    code,
    isUrlPath(value) ? await fileDownload(wholeAddress(value)) : value,
  ])
  return Object.fromEntries(await Promise.all(local))
}

const configCall = ['PL_MDVIEW_004', { systemmetagroupid: '1556503133892331' }, 'dev'] as const

/** A company that shares another's server, but not all else with it, is another company. */
const isInUse = (base: Dict): boolean =>
  (['serverUrl', 'imageUrl', 'javaUrl', 'kpiServerUrl'] as const).every((name) => url[name] === base[name]) &&
  String(storedTenant().customerid ?? '') === String(base.customerid ?? '')

/** Sessions and passwords are for the company that they were made for. */
const leaveCompany = async () => {
  if (loginUserInfo?.sessionid) endSession()
  await dropCredentials().catch(() => {})
}

/**
 * Loads the configuration from the server that `base` names and takes it into use. Until then all other calls go where they
 * went before. False when there is none; the stored one then stays. `ordered` is the date for which the server asked for it.
 */
export const getCustomerConfig = async (base: Dict, backToLogin = false, ordered = ''): Promise<boolean> => {
  const rows = await serverDataChecked(...configCall, { address: base.serverUrl })
  if (!recordsIn(rows).length) {
    if (backToLogin && rows !== undefined) CustomAlert.show({ message: 'errorCompanyConfig' })
    return false
  }
  const codes = await withLocalFiles(byCode(rows, 'configvalue'), base.imageUrl)
  const sameCompany = isInUse(base)
  if (!sameCompany) await leaveCompany()
  await clearCache(true, sameCompany ? isKept : isKeptForAll)
  const now = getFormatDateAndTime()
  // Never before the date that the server gave, or its clock, being ahead, would have this repeated at every start.
  storeTenant({ ...mergeJsonObjs(base, codes), casheDate: [ordered, now].sort()[1] })
  chooseCompany(null)
  await setCustomerConfig()
  if (backToLogin) {
    // The texts of the company before may say other things.
    await loadStartupLanguage().catch(() => false)
    replaceRoute('Login')
  }
  return true
}

/** How long a server without a private way can keep the user waiting for it. */
const privatePatience = 5000

/** Whether the company's server answers there. */
const answersAt = async (address: string): Promise<boolean> => {
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), privatePatience)
  try {
    await serverDataChecked(...configCall, { address, quiet: true, signal: controller.signal })
    return true
  } catch (error) {
    // A refusal is an answer too.
    return !failureKind(error)
  } finally {
    clearTimeout(timer)
  }
}

/** The directory may leave the scheme out: then the private way is tried first. */
const withScheme = async (address: string): Promise<string> => {
  if (/^https?:\/\//i.test(address)) return address
  return (await answersAt(`https://${address}`)) ? `https://${address}` : `http://${address}`
}

/** The addresses of a company in the order in which the directory joins them. */
const addressesOf = async (joined: string): Promise<Dict<string>> => {
  const [serverUrl, imageUrl, javaUrl = '', kpiServerUrl = ''] = joined.split(';').map((part) => part.trim())
  return {
    ...(serverUrl && { serverUrl: await withScheme(serverUrl) }),
    ...(imageUrl && { imageUrl }),
    javaUrl,
    kpiServerUrl,
  }
}

/**
 * Moves the app to another company, named by its code, plain or as a QR text holds it. When that fails the user is
 * told why, and the app stays with the company it had.
 */
export const getCustomerAddress = async (code: string, decrypt = true): Promise<boolean> => {
  // Nobody else has its databases.
  const { unitName } = globValue
  globValue.unitName = undefined
  const refuse = (message: string) => {
    CustomAlert.show({ message })
    return false
  }
  const move = async () => {
    let ccode: string | undefined = code
    if (decrypt) {
      const reader = await hashes().catch(() => undefined)
      if (!reader) return refuse('serverUnreachable')
      ccode = reader.readCompanyCode(code)
    }
    if (!ccode) return refuse('errorCompanyCode')
    const { result } = (await serverDataSupply('GetCustomerLoginInfo_004', { ccode })).response
    const company = firstRecord(result)
    if (!company) return refuse('errorCompanyCode')
    const { customername, customerid, urlpath } = company
    if (isEmpty(urlpath)) return refuse('errorCompanyConfig')
    const { serverUrl, imageUrl } = url
    const addresses = await addressesOf(String(urlpath))
    return getCustomerConfig({ customername, customerid, isBuiltIn: false, serverUrl, imageUrl, ...addresses }, true)
  }
  LoaderModal.show()
  const moved = await move().catch(() => false)
  if (!moved) {
    globValue.unitName = unitName
    // Found by its name, but not to be had: its users are not asked for at the server that stays.
    if (!decrypt) chooseCompany(null)
  }
  LoaderModal.hide()
  return moved
}
