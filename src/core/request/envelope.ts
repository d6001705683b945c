import { Platform } from 'react-native'
import { device } from '@/platform/device'
import { appConfig, isZip, settings, url } from '../config'
import { globValue } from '../globValue'
import { loginUserInfo } from '../sessionUser'
import type { Dict } from '../types'
import { isOwnServer } from './sessionKey'

/** Whom a call is for: '' the signed-in user's server, "dev" the same without a session, "cloud" the directory, or an address. */
export type Target = string | undefined

export interface RequestEnvelope {
  request: { command: string; parameters?: Dict; sessionid?: string; unitName?: string | number } & Dict
}

export const addressOf = (target: Target): string =>
  !target || target === 'dev' ? url.serverUrl : target === 'cloud' ? url.cloudServerUrl : target

export const userAgent = () => ({
  useragent: `${device.model.replace(/\s/g, '')} ${device.uniqueId}`,
  platformName: Platform.OS,
})

/** The database chosen at sign-in, as a member of its own; nothing when none was. */
export const unitNameMember = (): { unitName?: string | number } => {
  const { unitName } = globValue
  return unitName === undefined || unitName === null || Number(unitName) === 0 ? {} : { unitName }
}

const sessionId = (target: Target): string | undefined => {
  const isOwn = target !== 'dev' && target !== 'cloud' && isOwnServer(addressOf(target))
  if (!isOwn || globValue.beforeLogin) return settings.sessionId
  const own = loginUserInfo ? loginUserInfo.sessionid : ''
  return !own && appConfig.isUnsign ? settings.sessionId : own
}

// The order of the members is part of the protocol.
export const getJsonBody = (command: string, parameters?: Dict, target?: Target): RequestEnvelope => ({
  request: {
    languagecode: globValue.defaultLanguage,
    userinfo: userAgent(),
    command,
    ismobile: '1',
    parameters,
    zip: isZip.value,
    sessionid: sessionId(target),
    ...unitNameMember(),
  },
})
