import { serverData } from '@/core/request'
import { isSaid } from '@/core/values'

/** A value of the company's configuration, in lower case; an empty text when there is none. */
export const getConfigValue = async (code: string): Promise<string> => {
  const { response } = await serverData('getConfigValueMobile', { code })
  const value = response.status === 'success' ? response.result?.config_value : ''
  return typeof value === 'object' || !isSaid(value) ? '' : String(value).toLowerCase()
}
