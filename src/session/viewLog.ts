import { getFormatDateAndTime, readDate } from '@/core/dates'
import { globValue, setValues } from '@/core/globValue'
import { serverDataNoAlert } from '@/core/request'
import { activeUserKeyId } from '@/core/sessionUser'
import { isOn } from '@/core/values'
import { ipAddress } from '@/platform/device'

/** Reports how long the user has looked at the open document. Without a start there is nothing to report. */
export const writeViewTimeLog = async (): Promise<void> => {
  const { viewTimeLogStartTime: starttime, mainConfig, ecmContent, ecmContentRecordId } = globValue
  const started = readDate(starttime)
  if (!started) return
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
  } catch {
    return
  }
  // By now another document may be open.
  if (globValue.viewTimeLogStartTime !== starttime) return
  setValues({ viewTimeLogStartTime: null, writeLog: null, ecmContent: null })
}
