import { inLanguage } from '../company/english.ts'
import type { MenuEntry } from '../definitions.ts'
import { metaId } from '../metadata/ids.ts'
import { pointer } from '../opens.ts'
import { numbered, Refusal } from '../protocol/answers.ts'
import { type Call, type Commands, type Dict, mayEdit, mayOpen } from './call.ts'

/** Menus are known by their names from the first level on: "Борлуулалт/Захиалга". */
export const menuId = (path: string) => metaId(`menu ${path}`)

/** Clients show the page behind a menu of this code in place of the menus. */
const firstCode = 'erp_menu_mobile_page'
const startsAtPage = ({ session }: Call) => String(session?.key?.sees).split(' ').includes('startpage')
/** An entry that shows all others of its folder as cards, unless each of them stands beside it. */
const withCards = ({ cards }: MenuEntry, children: MenuEntry[]): MenuEntry[] => {
  if (!cards || children.length < 2 || children.every(({ position }) => position === 'horizontal')) return children
  const all: MenuEntry = { name: 'Бүгд', icon: 'fa-th-large', position: 'horizontal', children }
  return cards === 'first' ? [all, ...children] : [...children, all]
}

/** Entries that the user may see, folders without any left out. */
const visible = (call: Call, entries: MenuEntry[]): MenuEntry[] =>
  entries.flatMap((entry) => {
    if (entry.first && !startsAtPage(call)) return []
    if (entry.right && !mayEdit(call, entry.right)) return []
    if (entry.open && !mayOpen(call, call.model.open(entry.open))) return []
    if (!entry.children) return [entry]
    const children = visible(call, entry.children)
    return children.length || entry.open ? [{ ...entry, children: withCards(entry, children) }] : []
  })

const menuRecord = (call: Call, entry: MenuEntry, above = ''): Dict => {
  const target = entry.open ? call.model.open(entry.open) : undefined
  const id = menuId(above + entry.name)
  // Nobody reads the name of the page that users start with.
  const { name } = entry.first ? { name: firstCode } : inLanguage({ name: entry.name }, call.language)
  return {
    metadataid: id,
    ...(target ? pointer(target) : { actionmetadataid: null, actionmetatypeid: null, weburl: null }),
    code: entry.first ? firstCode : id,
    metadatacode: target?.code ?? null,
    name,
    translatedname: name,
    icon: entry.icon ?? null,
    photoname: entry.picture ?? null,
    position: entry.position ?? (above ? 'vertical' : null),
    menutheme: null,
    islocked: entry.password ? 'true' : 'false',
    widgetcode: entry.theme ?? null,
    widgetconfig: null,
    ...entry.more,
  }
}

const find = (entries: MenuEntry[], id: string, above = ''): [MenuEntry, string] | undefined => {
  for (const entry of entries) {
    if (menuId(above + entry.name) === id) return [entry, above]
    const deeper = find(entry.children ?? [], id, `${above}${entry.name}/`)
    if (deeper) return deeper
  }
  return undefined
}

/** Whether anything is open to the user behind this path of names. */
export const seesMenu = (call: Call, path: string) => !!find(visible(call, call.model.menu), menuId(path))

const withChildren = (call: Call, entry: MenuEntry, above = ''): Dict => ({
  ...menuRecord(call, entry, above),
  ...(entry.children && {
    child: numbered(entry.children.map((child) => withChildren(call, child, `${above}${entry.name}/`))),
  }),
})

/** The password of a locked menu: the user's own, once changed. */
const checked = ({ store, model, parameters }: Call, given: unknown) => {
  const menuid = String(parameters.metaDataId)
  const [own] = store.all('SELECT * FROM menupassword WHERE menuid = ? ORDER BY id DESC', menuid)
  const password = own?.password ?? find(model.menu, menuid)?.[0].password
  return password !== undefined && given === password ? { metadataid: menuid } : null
}

export const menuCommands: Commands = {
  CHECK_MENU_PASSWORD: { for: 'user', run: (call) => ({ result: checked(call, call.parameters.password) }) },
  UPDATE_MENU_PASSWORD: {
    for: 'user',
    run: (call) => {
      const { metaDataId, oldPassword, newPassword, newPasswordRepeat } = call.parameters
      if (!checked(call, oldPassword)) throw new Refusal('Хуучин нууц үг буруу байна')
      if (!newPassword || newPassword !== newPasswordRepeat) throw new Refusal('Шинэ нууц үг таарахгүй байна')
      call.store.insert('menupassword', { menuid: String(metaDataId), password: String(newPassword) })
      return { result: { metadataid: metaDataId } }
    },
  },
  sysMenuPasswordReset: {
    for: 'user',
    run: ({ store, parameters }) => {
      store.run('DELETE FROM menupassword WHERE menuid = ?', String(parameters.metaDataId))
      return { result: { metadataid: parameters.metaDataId } }
    },
  },
  one_level_menu: {
    for: 'user',
    run: (call) => {
      if (call.parameters.menuCode !== 'ERP_MENU_MOBILE') throw new Refusal('Цэс олдсонгүй')
      const entries = visible(call, call.model.menu)
      return { result: numbered(entries.map((entry) => menuRecord(call, entry))) }
    },
  },
  child_menus: {
    for: 'user',
    run: (call) => {
      const id = String(call.parameters.menuId)
      const found = find(visible(call, call.model.menu), id)
      if (found) return { result: numbered([withChildren(call, ...found)]) }
      // Clients ask for the menus below a page before they open it.
      const page = call.model.openedById.get(id)
      return { result: page ? numbered([menuRecord(call, { name: page.title, open: page.name })]) : null }
    },
  },
}
