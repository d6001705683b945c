import { Refusal } from '../protocol/answers.ts'

interface Tenant {
  /** What the directory finds by name, in part and in any case. */
  name: string
  /** The plain company code; company codes in QR pictures are these, encrypted. */
  code: string
  /** First part of the server's path. */
  path: string
  settings: Record<string, string>
}

const tenants: Tenant[] = [
  {
    name: 'Алтан Говь Трейд',
    code: 'ALTAN-01',
    path: '',
    settings: {
      mobilecolor: '#1F6F5C',
      mobilegradientcolors: '["#1F6F5C", "#2E9C7F"]',
      mobilelogo: 'pictures/company/altan.png',
      ismaillogin: '0',
      ldap_login: '2',
      pf_mobile_block_ss: '0',
      isusemobilechat: '1',
      isusemultidatabase: '0',
      repairphone: '7011-2233',
    },
  },
  {
    name: 'Хүрээ Сервис',
    code: 'KHUREE-02',
    path: 'khuree',
    settings: {
      mobilecolor: '#7A3E9D',
      mobilegradientcolors: '["#7A3E9D", "#B05CC8"]',
      mobilelogo: 'pictures/company/khuree.png',
      ldap_login: '1',
      isusemobilechat: '1',
      isusemultidatabase: '1',
    },
  },
]

const databases = [
  { dbname: 'Үндсэн бааз', username: 'erp_main' },
  { dbname: 'Туршилтын бааз', username: 'erp_test' },
]

const tenant = (path: string) => tenants.find((one) => one.path === path) ?? tenants[0]
export const isTenantPath = (path: string) => tenants.some((one) => one.path === path && path !== '')

export const tenantSettings = (path: string) => ({
  config: Object.entries({ customername: tenant(path).name, ...tenant(path).settings }).map(([code, configvalue]) => ({
    code: code.toUpperCase(),
    configvalue,
  })),
  system: [
    { code: 'AndroidVersion', value: '1.0.0' },
    { code: 'IosVersion', value: '1.0.0' },
    { code: 'MobileCache', value: '2024-01-01 00:00:00' },
    { code: 'MobileConfigCashe', value: '2024-01-01 00:00:00' },
  ],
  databases,
})

/** What tells a company's records from those of the others, in the database that was chosen; nothing for the first one's. */
export const databaseOf = (path: string, chosen: unknown) => {
  if (!isTenantPath(path)) return ''
  const place = databases.findIndex(({ dbname, username }) => [dbname, username].includes(String(chosen)))
  return place > 0 ? `-${path}-${databases[place].username}` : `-${path}`
}

export const findCompany = (name: string) => {
  const found = tenants.find((one) => one.name.toLowerCase().includes(name.trim().toLowerCase()))
  return found && { customercode: found.code, departmentid: '1', departmentname: found.name }
}

/** The addresses of a company's server, joined the way the directory keeps them. */
export const companyAddresses = (code: string, origin: string) => {
  const found = tenants.find((one) => one.code === code)
  if (!found) throw new Refusal('Байгууллагын код буруу байна')
  const root = `${origin}/${found.path && `${found.path}/`}`
  const services = `${root}erp-services/RestWS/`
  return {
    customername: found.name,
    customerid: found.code,
    urlpath: [`${services}runJsonz`, root, services, `${root}restapi`].join(';'),
  }
}

export const languages = [
  { id: '1', shortcode: 'mn', name: 'Монгол', isactive: '1' },
  { id: '2', shortcode: 'en', name: 'English', isactive: '1' },
  { id: '3', shortcode: 'ru', name: 'Русский', isactive: '0' },
]
