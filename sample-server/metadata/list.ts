/*
 * Turns a list definition into the metadata record from which clients draw that list: grid
 * options, buttons, row presses and columns. listMetadata puts the answer together; buttonsOf and
 * pressesOf first settle what the list offers, and buttonRecord and pressRecords then translate
 * that into flat records. What a button or press opens is looked up through the model, which
 * throws for unknown names. isOpen narrows the buttons alone; presses and columns do not depend on
 * it.
 */
import type { Button, Mode, Press } from '../definitions.ts'
import type { KnownForm, KnownList, Model } from '../model.ts'
import { methodCodes, type Opened } from '../opens.ts'
import { numbered } from '../protocol/answers.ts'
import { fieldRecord } from './fields.ts'
import { actionTypes, metaId } from './ids.ts'

type Dict = Record<string, any>
type IsOpen = (opened: Opened) => boolean

/**
 * The form is left out because buttonsOf fills it in from the form's name and the mode. Insert has
 * no give, as a new record starts from no row.
 */
const usual: Record<Mode, Omit<Button, 'form'>> = {
  insert: { label: 'Нэмэх', icon: 'fa-plus', style: 'btn-success' },
  view: { label: 'Дэлгэрэнгүй', icon: 'fa-eye', style: 'btn-info', give: { id: 'id' } },
  update: { label: 'Засах', icon: 'fa-pencil', style: 'blue-steel', give: { id: 'id' } },
  delete: { label: 'Устгах', icon: 'fa-trash', style: 'btn-danger', give: { id: 'id' }, confirm: true },
}

/** The mode in which a press on a row opens its record. */
const mainMode = (form: KnownForm | undefined) =>
  (['view', 'update'] as const).find((mode) => form?.modes.includes(mode))

/**
 * Buttons derived from the form come first, in the order of its modes, then those that the list
 * defines itself. Take a form with insert, update, view and delete on a list that is neither
 * tickable nor has a workflow or tree: view is dropped and the other three stay. With a workflow,
 * view stays too and is marked ismain.
 */
const buttonsOf = (model: Model, list: KnownList, isOpen: IsOpen): Button[] => {
  const form = list.form ? model.forms[list.form] : undefined
  const main = mainMode(form)
  // A press on the row does what the main button does; workflows and trees look for that button all the same.
  const needed = list.workflow || Object.values(list.columns).some(({ tree }) => tree)
  // A list without a form has no modes here, so no button is ever built from an undefined form
  // name.
  const own = (form?.modes ?? [])
    .filter((mode) => mode !== 'view' || needed)
    // Its buttons are also offered for several ticked rows: what changes one record is left to the press on a row.
    .filter((mode) => mode !== 'update' || !list.tickable)
    .map((mode) => ({
      ...usual[mode],
      form: `${form?.name}.${mode}`,
      ...((mode === 'update' || mode === 'delete') && { when: list.changes }),
      ...(mode === main && { more: { ismain: '1' } }),
    }))
  // Derived and defined buttons pass the same test, by what they open. The name must be complete,
  // such as "order.view", because model.open throws for anything it does not know.
  return [...own, ...(list.buttons ?? [])].filter((button) => isOpen(model.open(button.form)))
}

const pressesOf = (model: Model, list: KnownList): Press[] => {
  if (list.press) return list.press
  const form = list.form ? model.forms[list.form] : undefined
  // buttonsOf leaves the update button off tickable lists, so there the press goes straight to
  // update. Other lists prefer view and then update; a form with neither gets no press.
  const mode = list.tickable ? 'update' : mainMode(form)
  return form && mode ? [{ open: `${form.name}.${mode}` }] : []
}

/**
 * Keys of give are parameters of what is opened, values are fields of the row. The owner is part
 * of the text behind each id, so that two buttons filling the same parameter do not share one.
 */
const transfers = (owner: string, give: Record<string, string>) =>
  numbered(
    Object.entries(give).map(([inputparampath, viewfieldpath]) => ({
      id: metaId(`${owner} ${inputparampath}`),
      inputparampath,
      viewfieldpath,
    })),
  )

/**
 * place counts from 0 among the buttons left after filtering, so ordernum runs from 1 without
 * gaps. The button's own more is spread last and can replace anything set before it, which is how
 * ismain turns from null into '1'.
 */
const buttonRecord = (model: Model, list: KnownList, button: Button, place: number): Dict => {
  const { mode } = model.target(button.form)
  const { id, code, type } = model.open(button.form)
  return {
    processmetadataid: id,
    metadatacode: code,
    metatypeid: type,
    mainmetadataid: list.id,
    processname: button.label,
    // What takes a row and is an insertion all the same would stand neither in rows nor over the list.
    actiontype: button.give && mode === 'insert' ? 'update' : mode,
    isworkflow: '0',
    meta_dm_transfer_process_mobile: button.give
      ? transfers(`${list.name} ${button.form} ${button.label}`, button.give)
      : null,
    batchnumber: null,
    ordernum: String(place + 1),
    isdropdown: null,
    ismain: null,
    isconfirm: button.confirm ? '1' : '0',
    criteria: button.when ?? null,
    advancedcriteria: button.advanced ?? null,
    iconname: button.icon ?? null,
    buttonstyle: button.style ?? null,
    themepositionno: null,
    ...button.more,
  }
}

/**
 * Both branches carry the same six keys, with null for the family that does not apply. A method is
 * sent with the type of indicators and a code for its mode: a name ending in ".view" gives 'read'.
 */
const linkTo = ({ id, type, kind, code, name }: Opened): Dict =>
  kind === 'indicator' || kind === 'method'
    ? {
        linkmetadataid: null,
        metatypeid: null,
        metadatacode: null,
        linkindicatorid: id,
        kpitypeid: kind === 'method' ? actionTypes.indicator : type,
        kpitypecode: kind === 'method' ? methodCodes[name.split('.')[1] as Mode] : null,
      }
    : {
        linkmetadataid: id,
        metatypeid: type,
        metadatacode: code,
        linkindicatorid: null,
        kpitypeid: null,
        kpitypecode: null,
      }

/**
 * For a give of { orderid: 'id' } trgparam is 'orderid' and srcparam is 'id'. A give that is set
 * needs at least one entry, since taking apart an empty one throws.
 */
const pressRecords = (model: Model, list: KnownList, press: Press): Dict[] => {
  const target = model.open(press.open)
  // One mapping an entry is all that the protocol has.
  const [[trgparam, srcparam]] = Object.entries(press.give ?? { id: 'id' })
  return [
    {
      ...linkTo(target),
      metadataid: list.id,
      criteria: press.when ?? null,
      maingrouplinkparam: press.column ?? null,
      srcparam,
      trgparam,
    },
  ]
}

/** The answer of "META_DATA_MOBILE_004" for a user to whom these forms are open. */
export const listMetadata = (model: Model, list: KnownList, isOpen: IsOpen = () => true): Dict => {
  const columns = Object.entries(list.columns)
  const buttons = buttonsOf(model, list, isOpen)
  const presses = pressesOf(model, list).flatMap((press) => pressRecords(model, list, press))
  // "name desc" gives name and desc, and "name" alone gives name and asc. Without a sort both
  // fields go out as null.
  const [sortname, sortorder = 'asc'] = (list.sort ?? '').split(' ')
  // A tree column tells clients its part in the tree through inputname, which stays null for
  // ordinary columns.
  const trees = { id: 'META_VALUE_ID', parent: 'PARENT_ID', name: 'META_VALUE_NAME' }
  const hasTotals = columns.some(([, { total }]) => total)
  return {
    metadataid: list.id,
    code: list.name.toUpperCase(),
    name: list.title,
    meta_group_grid_options_mobile: {
      mobiletheme: list.theme ?? null,
      mobiletheme2: null,
      detaultviewer: null,
      widgetconfig: null,
      jsonconfig: hasTotals ? "{config: {footerSide: 'bottom'}}" : null,
      groupfield: list.group ?? null,
      sortname: sortname || null,
      sortorder: sortname ? sortorder : null,
      showcheckbox: list.tickable ? 'true' : 'false',
      defaultselect: null,
      pagesize: '50',
      meta_dm_process_dtl_mobile: buttons.length
        ? numbered(buttons.map((button, place) => buttonRecord(model, list, button, place)))
        : null,
      meta_dm_drilldown_dtl_mobile: presses.length ? numbered(presses) : null,
      ...list.style,
    },
    meta_group_link_mobile: {
      metadataid: list.id,
      listname: list.title,
      refreshtimer: list.refresh ? String(list.refresh) : null,
      usebasket: list.basket ? '1' : '0',
      isusewfmconfig: list.workflow ? '1' : '0',
      isignorewfmhistory: null,
      ...list.link,
    },
    meta_group_config_mobile: numbered(
      columns.map(([path, column], place) => ({
        id: metaId(`${list.name} ${path}`),
        ...fieldRecord(model, list.table, path, column, place),
        fieldpath: path,
        // A criterion without a slot is only a criterion.
        isshow: column.label && (column.at !== undefined || !column.filter) ? '1' : '0',
        iscriteria: column.filter ? '1' : '0',
        ismandatorycriteria: column.filter === 'always' ? '1' : '0',
        isadvanced: column.filter === 'advanced' ? '1' : '0',
        columnaggregate: column.total ?? null,
        inputname: column.tree ? trees[column.tree] : null,
        ...column.more,
      })),
    ),
    meta_group_param_config: null,
  }
}
