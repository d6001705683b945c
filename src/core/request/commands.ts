import { url } from '../config'
import type { Dict, ServerResponse } from '../types'
import { effects } from './effects'
import { getJsonBody, type Target } from './envelope'
import { type RequestOptions, request, requestNonAlert } from './send'

// Ways to send a command; they differ in what the caller gets and in who tells the user of an error.

/** The whole answer, errors included. */
export const serverData = (
  command: string,
  parameters?: Dict,
  target?: Target,
  options?: RequestOptions,
): Promise<ServerResponse> => request(getJsonBody(command, parameters, target), target, options)

/** Tells the user what an answer reports as an error, unless `request` has: it shows texts with markup itself. */
export const showServerError = (response: ServerResponse['response'], otherwise = 'requestError'): void => {
  if (!('error' in response)) effects.reportError(response.text || otherwise, 'error', 'alert')
}

/**
 * The result, null when there is none; after an error, of which the user is told, nothing. A quiet call fails with the
 * server's text instead. It always asks the tenant's server.
 */
export const serverDataChecked = async <Result = any>(
  command: string,
  parameters?: Dict,
  target?: Target,
  options?: RequestOptions,
): Promise<Result | undefined> => {
  const { response } = await request(getJsonBody(command, parameters, target), '', options)
  if (response.status !== 'error') return response.result ?? (null as Result)
  if (options?.quiet) throw new Error(response.text || 'requestError')
  showServerError(response)
  return undefined
}

/** The whole answer, for calls that the user did not ask for: no failure is shown. */
export const serverDataNoAlert = (
  command: string,
  parameters?: Dict,
  target?: Target,
  options?: RequestOptions,
): Promise<ServerResponse> => requestNonAlert(getJsonBody(command, parameters, target), target, options)

/** The result; after an error an empty text. */
export const serverDataWithoutError = async <Result = any>(
  command: string,
  parameters?: Dict,
  target?: Target,
): Promise<Result | ''> => {
  const { response } = await serverData(command, parameters, target, { errorsPass: true })
  return response.status === 'error' ? '' : response.result
}

/** The whole answer of the company directory. */
export const serverDataSupply = (command: string, parameters?: Dict): Promise<ServerResponse> =>
  request(getJsonBody(command, parameters, 'dev'), url.cloudServerUrl)
