/*
 * Signs users in and serves their own account. Login checks the name and password and starts a
 * session without a key; connectClient then attaches one of the user's keys, which commands marked
 * for 'user' require, and logout ends the session. The remaining commands check credentials
 * without starting a session, change the password, or return the user's own data, tenant settings
 * and language texts.
 */
import { dictionary } from '../company/dictionary.ts'
import { inLanguage } from '../company/english.ts'
import { tenantSettings } from '../company/tenants.ts'
import { Refusal } from '../protocol/answers.ts'
import { pack } from '../protocol/codec.ts'
import { readRecord } from '../records/form.ts'
import { wireValue } from '../records/query.ts'
import { type Call, type Commands, type Dict, userOf } from './call.ts'

/**
 * Keyed by the value in a user's refused column. Login throws what it finds here, so each value
 * stored in that column needs an entry.
 */
const refusals: Dict = {
  // Servers put markup into such texts.
  locked: new Refusal('Таны эрх <b>түр хаагдсан</b> байна. Системийн администратортай холбогдоно уу.'),
  unregistered_device: new Refusal('Төхөөрөмж бүртгэлгүй байна', 'unregistered_device'),
  registered_device: new Refusal('Төхөөрөмж баталгаажаагүй байна', 'registered_device'),
}

/**
 * Gives undefined when no user has both values; each of the three commands that call it decides
 * what that means.
 */
const accepted = ({ store, parameters }: Call) => {
  const { username, password } = parameters
  const [user] = store.all('SELECT * FROM user WHERE username = ? AND password = ?', String(username), String(password))
  return user
}

const login = (call: Call) => {
  const user = accepted(call)
  if (!user) throw new Refusal('')
  // Comes after the password check, so the reason for a refusal is told only to someone who gave
  // the right password.
  if (user.refused) throw refusals[String(user.refused)]
  const { store, sessions } = call
  // The user becomes known only here: runCommand notes a language under the user of an existing
  // session, which a first login does not have.
  call.channel.noteLanguage(user.id, call.language)
  const [person] = store.all('SELECT * FROM employee WHERE id = ?', user.employeeid)
  // A user without keys gets an answer with no userkeys member at all, rather than an empty list.
  const keys = store.all('SELECT * FROM userkey WHERE userid = ? ORDER BY id', user.id)
  const employeeid = wireValue(person.id)
  return {
    result: {
      sessionid: sessions.start(user.id),
      id: wireValue(user.id),
      username: user.username,
      name: person.fullname,
      personname: person.name,
      lastname: person.lastname,
      positionname: person.positionname,
      emppicture: person.picture,
      employeeid,
      employeekeyid: employeeid,
      departmentid: wireValue(person.departmentid),
      membershipid: null,
      crmuserid: null,
      ...(keys.length && {
        userkeys: keys.map(({ id, name, code }) => ({
          id: wireValue(id),
          name,
          code,
          departmentid: wireValue(person.departmentid),
        })),
      }),
    },
  }
}

const connectClient = ({ store, sessions, sessionId, session, parameters }: Call) => {
  // The key must belong to the session's user, so another user's key is refused exactly like one
  // that does not exist.
  const [key] = store.all(
    'SELECT * FROM userkey WHERE id = ? AND userid = ?',
    String(parameters.userKeyId),
    session!.userid,
  )
  if (!key) throw new Refusal('Хэрэглэгчийн түлхүүр олдсонгүй')
  // Changes the stored session only. The session object of this call keeps its old key, and the
  // next call's lookup brings the new one.
  sessions.choose(sessionId, key.id)
  return { result: { sessionvalues: { userkeyid: wireValue(key.id), departmentname: key.name } } }
}

export const sessionCommands: Commands = {
  login: { for: 'everybody', run: login },
  connectClient: { for: 'session', run: connectClient },
  logout: {
    for: 'session',
    run: ({ sessions, sessionId }) => {
      sessions.end(sessionId)
      return { result: null }
    },
  },
  check_user_acces: { for: 'everybody', run: (call) => ({ result: { cnt: accepted(call) ? '1' : '0' } }) },
  createRequestKYC: {
    for: 'everybody',
    run: (call) => {
      if (!accepted(call)) throw new Refusal('Нэвтрэх нэр, нууц үг буруу байна')
      const responsetext = 'Таны хүсэлтийг хүлээн авлаа. Администратор баталгаажуулна.'
      // Translated here because runCommand puts only refusals into the caller's language and
      // passes results on as they are.
      return { result: inLanguage({ responsetext }, call.language) }
    },
  },
  changePasswordMain: {
    for: 'user',
    run: (call) => {
      const { newpassword, repeatpassword } = call.parameters
      // Five characters are refused and six pass; a missing password counts as length 0.
      if (String(newpassword ?? '').length < 6) throw new Refusal('Нууц үг 6-аас доошгүй тэмдэгттэй байна')
      if (newpassword !== repeatpassword) throw new Refusal('Шинэ нууц үг таарахгүй байна')
      call.store.update('user', userOf(call).id, { password: String(newpassword) })
      return { result: { id: wireValue(userOf(call).id) } }
    },
  },
  HRMEMPLOYEE_GET_004_ws_mobile_1: {
    for: 'user',
    // The last argument is the flag that runFormCommand sets for the view mode.
    run: (call) => ({
      result: readRecord(call.model, call.store, call.model.forms.myinfo, userOf(call).employeeid, true),
    }),
  },
  system_user_mobile_002: { for: 'user', run: (call) => ({ result: { id: wireValue(userOf(call).id) } }) },
  docDocumentMobileList03_001: { for: 'everybody', run: () => ({ result: { id: null } }) },
  getConfigValue1_004: {
    for: 'everybody',
    run: ({ tenant }) => ({ result: { getconfigvalue: tenantSettings(tenant).system } }),
  },
  getConfigValueMobile: {
    for: 'user',
    run: ({ tenant, parameters }) => {
      // The code asked for is put in upper case and the setting's is not, so settings must be
      // written in upper case to be found.
      const code = String(parameters.code).toUpperCase()
      const found = tenantSettings(tenant).config.find((setting) => setting.code === code)
      return { result: found ? { config_value: found.configvalue } : null }
    },
  },
  getlanguage: {
    for: 'everybody',
    run: ({ parameters }) => {
      const code = String(parameters.languagecode)
      // An own-property check keeps inherited names such as "constructor" from passing as a
      // language; unknown codes are answered with null.
      return { result: Object.hasOwn(dictionary, code) ? pack(dictionary[code]) : null }
    },
  },
}
