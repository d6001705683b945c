import { getFormatDateAndTime, readDate } from '@/core/dates'
import { type GlobValue, globValue, setValues } from '@/core/globValue'
import { serverDataNoAlert } from '@/core/request'
import { activeUserKeyId } from '@/core/sessionUser'
import type { Dict } from '@/core/types'
import { isEmpty, isOn } from '@/core/values'
import { ipAddress } from '@/platform/device'

/** A row that is a stored document: how long somebody looks at it is reported. */
export const documentIn = ({ fileextension, recordid, filesize }: Dict): GlobValue =>
  [fileextension, recordid, filesize].some(isEmpty) ? {} : { ecmContent: '1', ecmContentRecordId: recordid }

/** A file opens on a screen with these values; in a list each row can be a document of its own. */
export const startViewTime = (values: GlobValue, row?: Dict) => {
  const document = row && documentIn(row)
  if (document?.ecmContent) {
    // Some viewers do not tell when they are closed. By now they are.
    endViewTime()
    Object.assign(values, document, { writeLog: '1', writeLogRequestSent: null })
  }
  if (isOn(values.writeLog)) values.viewTimeLogStartTime = getFormatDateAndTime()
}

/** After a file was looked at: a screen that asks for the time of it gets it, once. */
export const endViewTime = () => {
  const { writeLog, writeLogRequestSent, viewTimeLogStartTime } = globValue
  if (!isOn(writeLog) || writeLogRequestSent || !viewTimeLogStartTime) return
  globValue.writeLogRequestSent = '1'
  void writeViewTimeLog()
}

/** Reports how long the user has looked at what has these values; true when the server knows. Without a start it is nothing. */
export const reportViewTime = async (values: GlobValue): Promise<boolean> => {
  const { viewTimeLogStartTime: starttime, mainConfig, ecmContent, ecmContentRecordId } = values
  const started = readDate(starttime)
  if (!started) return false
  const endtime = getFormatDateAndTime(new Date())
  const parameters = {
    tablename: isOn(ecmContent) ? 'ECM_CONTENT' : '',
    commandName: isOn(mainConfig?.isDataView) ? '' : mainConfig?.metadataid,
    recordid: ecmContentRecordId,
    ipaddress: await ipAddress(),
    browsername: 'mobile',
    userid: activeUserKeyId(),
    starttime,
    endtime,
    readsecond: (readDate(endtime)!.getTime() - started.getTime()) / 1000,
  }
  try {
    await serverDataNoAlert('docDocumentMobileList03_001', parameters, 'dev', { once: true })
    return true
  } catch {
    return false
  }
}

/** The same for the open screen, which has been seen then. */
export const writeViewTimeLog = async (): Promise<void> => {
  const { viewTimeLogStartTime, ecmContentRecordId } = globValue
  if (!(await reportViewTime(globValue))) return
  // By now another document may be open.
  if (globValue.viewTimeLogStartTime !== viewTimeLogStartTime || globValue.ecmContentRecordId !== ecmContentRecordId)
    return
  setValues({ viewTimeLogStartTime: null, writeLog: null, ecmContent: null })
}
