import { globValue } from '@/core/globValue'
import { serverData } from '@/core/request'
import { clearLocalStorage, getLocalStorage, setLocalStorage } from '@/core/storage'
import type { Dict } from '@/core/types'
import { firstRecord, isBlank, isEmpty } from '@/core/values'

const key = 'cloudCustomerInfo'

/** The company that was found by name, until its configuration is loaded. Its users are checked before they sign in. */
export const chosenCompany = (): Dict | undefined => {
  const company = globValue.cloudCustomer || getLocalStorage(key)
  return isBlank(company) ? undefined : company
}

export const chooseCompany = (company: Dict | null): void => {
  globValue.cloudCustomer = globValue.cloudCustomerInfo = company
  if (company) setLocalStorage(key, company)
  else clearLocalStorage(key)
}

type CompanySearch = { found: Dict } | { problem: string }

/**
 * Looks a company up by name, and chooses it with that. A problem is a dictionary key or a text; a broken connection has been
 * reported.
 */
export const findCompany = async (name: string): Promise<CompanySearch | undefined> => {
  if (isEmpty(name.trim())) return { problem: 'enterCompany' }
  try {
    const { response } = await serverData('GET_DEPARTMENT_ID_004', { filterCustomerName: name }, 'cloud')
    const { status, result } = response
    if (status === 'error' || isBlank(result)) return { problem: 'companyNotFound' }
    const found = firstRecord(result)
    if (!found) return { problem: 'answerUnreadable' }
    chooseCompany(found)
    return { found }
  } catch {
    return undefined
  }
}
