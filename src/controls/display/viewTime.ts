import { globValue } from '@/core/globValue'
import { writeViewTimeLog } from '@/session'

/** After a file was looked at: a screen that asks for the time of it gets it, once. */
export const logViewTime = () => {
  if (String(globValue.writeLog) !== '1' || globValue.writeLogRequestSent) return
  globValue.writeLogRequestSent = '1'
  void writeViewTimeLog()
}
