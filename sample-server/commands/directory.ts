/*
 * Looks up companies for everybody, signed in or not: one by the name a client gives, null when
 * there is none, and a company's addresses by its code.
 */
import { companyAddresses, findCompany } from '../company/tenants.ts'
import type { Commands } from './call.ts'

export const directoryCommands: Commands = {
  GET_DEPARTMENT_ID_004: {
    for: 'everybody',
    run: ({ parameters }) => ({ result: findCompany(String(parameters.filterCustomerName ?? '')) ?? null }),
  },
  GetCustomerLoginInfo_004: {
    for: 'everybody',
    run: ({ parameters, origin }) => ({ result: companyAddresses(String(parameters.ccode), origin) }),
  },
}
