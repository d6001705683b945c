/*
 * Turns one shown template into a list of cases whose data or layout is pushed away from the
 * ordinary sample. hardCases takes the first sample from samplesOf and splits on isDataView: a
 * form goes through hardForms and ofKinds, while a list has its first row altered column by
 * column. Altered rows and fields are copies, so one case does not leak into the next. The small
 * value tests near the top decide which replacement a value gets, so a change to one of their
 * patterns shifts many cases at once.
 */
import { getComboValue } from '@/controls/input'
import type { Dict, FieldMeta } from '@/core/types'
import { asList, isOn } from '@/core/values'
import { colleagues } from './contents/columns'
import { asGroup } from './groupSamples'
import type { Sample } from './sample'
import { formConfig, type ShownTemplate, samplesOf } from './samples'

export interface Offers {
  /** What can be done with the rows of a list, and whether they can be ticked. */
  actions?: number
  ticks?: boolean
  /** Somebody has tried to save the form. */
  isRefused?: boolean
}

export interface HardCase {
  sample: Sample
  offers?: Offers
}

const word = 'Үйлдвэрчнийэвлэлүүдийнхолбоо'.repeat(3)
const lines = 'Хүргэлтийг ажлын өдрүүдэд арван цагаас хойш хийж, хүлээн авсан хүний нэрийг бичнэ. '.repeat(6)

const company = 'Үйлдвэрчний эвлэлүүдийн холбооны Дархан-Уул аймаг дахь салбар зөвлөл'
const gone = 'https://localhost:1/gone.png'

/**
 * At least one character and no digit or slash, so '', '14:30' and picture addresses fail. String
 * turns null into the word 'null', which passes; isName below therefore tests for a value first.
 */
const isText = (value: unknown) => /^[^\d/]+$/.test(String(value))
/**
 * Digits alone: '1250000' passes, but '-5', '2.5' and '2026-12-23' do not, so dates stay untouched
 * by the replacements built on these tests.
 */
const isNumber = (value: unknown) => /^\d+$/.test(String(value))
/**
 * Relies on the '/pictures/' segment that addressed puts into a sample's picture values.
 */
const isPicture = (value: unknown) => String(value).includes('/pictures/')
/** What companies write: long names, amounts of nine digits, and no picture where there should be one. */
const asFilledIn = (value: unknown) =>
  isPicture(value) ? gone : isText(value) ? company : isNumber(value) && Number(value) > 999 ? '987654321' : value
/**
 * Copies the matching field and clears its position; the others are passed on as the same objects.
 * The field stays in the list, so it still has a value but no slot to stand in.
 */
const withoutPlace = (fields: FieldMeta[], path?: string) =>
  fields.map((field) => (field.paramrealpath === path ? { ...field, themepositionno: undefined } : field))

/** What a company may put into any slot, whatever its template meant to stand there. */
const kinds: Record<string, [field: FieldMeta, value: unknown]> = {
  texts: [{ datatype: 'string' }, 'Алтан Говь Трейд ХХК'],
  choices: [{ ...colleagues, datatype: 'string', lookuptype: 'combo' }, '0'],
  radios: [{ ...colleagues, datatype: 'radio', lookuptype: 'radio' }, '0'],
  ticks: [{ datatype: 'checkbox' }, '1'],
  files: [{ datatype: 'file' }, 'storage/2026/contract.pdf'],
  missing: [{ datatype: 'string', isrequired: '1' }, ''],
}
const ofKinds = ({ config, data }: Sample): HardCase[] =>
  Object.entries(kinds).map(([name, [kind, value]]) => {
    // A copy for each kind, because the loop below overwrites values and the next kind must start
    // from the ordinary record.
    const record = { ...(data as Dict) }
    const showFields = asList<FieldMeta>(config.showFields).map((field) => {
      const path = field.paramrealpath!
      // Groups, fields inside groups (dotted paths) and pictures keep their own kind. The picture
      // test reads the old value, so it has to run before the record is written.
      if (field.datatype === 'group' || path.includes('.') || isPicture(record[path])) return field
      record[path] = value
      // The display text of a choice lives beside its value, under the path plus 'combo'. Kinds
      // without data write undefined there, which also clears the text of an earlier choice.
      record[`${path}combo`] = kind.data && getComboValue(kind.data[0], kind)
      // The order matters: old options and lookup type are reset first, then the kind is spread
      // last, so that its own lookup settings win.
      return { ...field, labelname: field.labelname || path, data: undefined, lookuptype: '', ...kind }
    })
    const sample = { name, config: { ...config, showFields, attrLink: [...showFields] }, data: record }
    return { sample, offers: { isRefused: name === 'missing' } }
  })

/** The same for a form: its first text has no place, or it is filled in as companies do. */
const hardForms = (ordinary: Sample): HardCase[] => {
  const { config, data } = ordinary
  const fields = asList<FieldMeta>(config.showFields)
  const record = data as Dict
  // Finds a field with a visible text value. Groups are skipped, and so are empty values.
  const isName = ({ paramrealpath, datatype }: FieldMeta) =>
    datatype !== 'group' && !!record[paramrealpath!] && isText(record[paramrealpath!])
  const showFields = withoutPlace(fields, fields.find(isName)?.paramrealpath)
  // Only strings are swapped, so nested group data passes through whole. Short codes survive too:
  // '0' is not above 999, while '1250000' becomes '987654321'.
  const full = Object.entries(record).map(([path, value]) => [
    path,
    typeof value === 'string' ? asFilledIn(value) : value,
  ])
  return [
    { sample: { name: 'unplaced', config: { ...config, showFields, attrLink: [...showFields] }, data } },
    { sample: { name: 'full', config, data: Object.fromEntries(full) } },
    ...ofKinds(ordinary),
  ]
}

/** All that a server may send for the rows of a list: nothing at all, far too much, pictures that are gone. */
export const hardCases = (shown: ShownTemplate): HardCase[] => {
  const [first] = samplesOf(shown)
  const { config, data } = first
  if (!isOn(config.isDataView)) return hardForms(first)
  const [row] = asList<Dict>(data)
  const columns = asList<FieldMeta>(config.ShowColumn)
  const paths = columns.map(({ paramrealpath }) => paramrealpath!)

  // Builds a row in three layers: the original, the changed column values, then the extras, which
  // win. Keys that are not columns, such as an id, keep their original value unless an extra
  // replaces them.
  const changed = (change: (value: unknown, path: string) => unknown, more: Dict = {}): Dict => ({
    ...row,
    ...Object.fromEntries(paths.map((path) => [path, change(row[path], path)])),
    ...more,
  })
  const shownAs = (name: string, rows: Dict[], offers?: HardCase['offers'], shownColumns = columns): HardCase => ({
    sample: { name, config: { ...config, ShowColumn: shownColumns }, data: rows },
    offers,
  })
  // Makes one case for each column whose original value fits, named after its path, as in 'without
  // c2'. The change sees every column and is told by isIt which one the case is about.
  const each = (name: string, change: (value: unknown, isIt: boolean) => unknown, fits = (_: unknown) => true) =>
    paths
      .filter((path) => fits(row[path]))
      .map((it) => shownAs(`${name} ${it}`, [changed((value, path) => change(value, path === it))]))

  // Curried so that the same rule serves a long word and long lines. Texts take the given text,
  // digits become a wide negative number, and dates or pictures stay.
  const longest = (text: string) => (value: unknown) =>
    isText(value) ? text : isNumber(value) ? '-123456789012345' : value
  const colours = { wfmstatuscolor: '#1B7F4D', rowcolor: '#FFE9C7' }
  // Has an id of its own because it stands beside the untouched row in the cases with actions.
  const long = changed(longest(lines), { id: 'long' })
  const name = paths.find((path) => isText(row[path]) && !isPicture(row[path]))
  const full = changed(asFilledIn, { wfmstatuscolor: colours.wfmstatuscolor })
  // Puts the list's columns and two rows into a form, to show the rows as a group there.
  const inForm = asGroup(shown.code, columns, [row, full])
  return [
    shownAs('ordinary', [row, { ...row, id: 'second' }]),
    shownAs('colours', [{ ...row, ...colours }]),
    shownAs('look', [{ ...row, ...colours, rowcolor: { backgroundColor: '#1B7F4D', color: '#FFFFFF' } }]),
    shownAs('unplaced', [row], undefined, withoutPlace(columns, name)),
    shownAs('full', [full, row]),
    { sample: { name: 'in a form', config: formConfig(shown.name, {}, inForm.fields), data: inForm.data } },
    ...each('without', (value, isIt) => (isIt ? '' : value)),
    ...each('only', (value, isIt) => (isIt ? value : '')),
    ...each(
      'long word',
      (value, isIt) => (isIt ? longest(word)(value) : value),
      (value) => isText(value) || isNumber(value),
    ),
    ...each('long text', (value, isIt) => (isIt ? lines : value), isText),
    shownAs('all long words', [changed(longest(word))]),
    shownAs('all long texts', [long]),
    shownAs('pictures gone', [changed((value) => (isPicture(value) ? gone : value))]),
    shownAs('html', [changed((value) => (isText(value) ? `<p><b>${value}</b> &amp; <i>хамтрагч</i></p>` : value))]),
    shownAs('zeros', [changed(() => 0)]),
    shownAs('nulls', [changed(() => null)]),
    shownAs('first columns only', [row], undefined, columns.slice(0, 2)),
    shownAs('one action', [row, long], { actions: 1 }),
    shownAs('menu and ticks', [{ ...row, ...colours, checkType: true }, long], { actions: 3, ticks: true }),
  ]
}
