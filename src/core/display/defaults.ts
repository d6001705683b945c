import { formatDate, getDateMonth, getFormatDateAndTime, readDate, strtotime } from '../dates'
import { type LoginUserInfo, loginUserInfo } from '../sessionUser'
import { sessionWord } from '../sessionWord'

/** The base moved by the offset; an offset that means nothing moves nothing. */
const shifted = (base: Date, offset: string | undefined) => {
  if (!offset) return formatDate(base)
  const moved = strtotime(offset, base)
  return formatDate(moved instanceof Date ? moved : (readDate(offset) ?? base))
}

const ofUser =
  (read: (user: LoginUserInfo) => unknown) => (_: Date, __: string | undefined, user: LoginUserInfo | null) =>
    user ? read(user) : undefined

const macros: Record<string, (now: Date, offset: string | undefined, user: LoginUserInfo | null) => unknown> = {
  sysdate: (now, offset) => shifted(now, offset),
  systime: (now) => getFormatDateAndTime(now).slice(11, 16),
  sysdatetime: (now) => getFormatDateAndTime(now),
  sysyear: (now) => now.getFullYear(),
  sysmonth: (now) => now.getMonth() + 1,
  sysday: (now) => now.getDay(),
  sysyearstart: (now) => `${now.getFullYear()}-01-01`,
  sysyearend: (now) => `${now.getFullYear()}-12-31`,
  sysmonthstart: (now, offset) => shifted(new Date(now.getFullYear(), now.getMonth(), 1), offset),
  sysmonthend: (now) => getDateMonth(now).end,
  sessionuserid: ofUser((user) => user.id),
  sessioncustuserid: ofUser((user) => user.crmuserid),
  sessionmembershipid: ofUser((user) => user.membershipid),
  sessioncustomerid: ofUser((user) => user.id),
  sessionuserkeyid: ofUser((user) => (user.userkeys?.[0] ? user.userkeys[0].id : user.sessionid && sessionWord())),
  sessionemployeeid: ofUser((user) => user.employeeid),
  sessionemployeekeyid: ofUser((user) => user.employeekeyid),
  sessionpersonname: ofUser((user) => user.personname),
  sessionpersonphoto: ofUser((user) => user.emppicture),
  sessionpositionkeyid: () => 1,
  sessiondepartmentid: ofUser((user) => user.departmentid),
  sessiondepartmentcode: ofUser((user) => user.departmentid),
  sessionuserkeydepartmentid: ofUser((user) => user.userkeys?.[0]?.departmentid ?? ''),
}

/**
 * What a default value stands for: a macro such as "sysdate[+1 day]" is worked out, every other text stays, and an
 * empty one (also "null", which servers send for it) is nothing.
 */
export const getDefaultValue = (text: unknown, user: LoginUserInfo | null = loginUserInfo): any => {
  if (typeof text !== 'string') return text
  const brackets = text.match(/\[[^[\]]*\]/g) ?? []
  const rest = brackets.length === 1 ? text.replace(brackets[0], '') : text
  if (rest.trim() === '' || rest === 'null') return undefined
  const name = rest.trim().toLowerCase()
  const offset = brackets.length === 1 ? brackets[0].slice(1, -1) : undefined
  return Object.hasOwn(macros, name) ? macros[name](new Date(), offset, user) : rest
}
