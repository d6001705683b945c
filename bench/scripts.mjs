/*
 * Times a form script in the browser page, run by the app's own interpreter. A route serves the
 * sources under `/sources/` with types stripped and imports rewritten, so the page loads them
 * without a bundle. The script is compiled and run once to register its handler, which then runs
 * for each of twenty rows in fifteen rounds; the median round counts.
 */
import { existsSync, readFileSync } from 'node:fs'
import { stripTypeScriptTypes } from 'node:module'
import { median } from './median.mjs'

const handler = `[items.qty].change(){
  var rate = 0.1;
  [items.amount] = [items.qty] * [items.price];
  [items.discount] = [items.amount] > 1000 ? [items.amount] * 0.05 : 0;
  [items.total] = [items.amount] - [items.discount];
  [subtotal] = 0;
  for (var i in [items]) { [subtotal] = [subtotal] + ([items][i].total || 0) }
  [vat] = Math.round([subtotal] * rate);
  [total] = [subtotal] + [vat];
  if ([total] > 5000) { [approver].required() } else { [approver].nonrequired() }
  [note] = 'Нийт: ' + [total].toFixed(2);
}`

/** Where packages are found. Scripts need no screen: what modules beside them take from it is empty. */
const packages = {
  acorn: '/sources/node_modules/acorn/dist/acorn.mjs',
  re2js: '/sources/node_modules/re2js/build/index.js',
  'entities/decode': '/sources/node_modules/entities/dist/esm/decode.js',
  'react-native': 'data:text/javascript,export const processColor = () => 0',
  react: 'data:text/javascript,export const useSyncExternalStore = () => {}',
}
/**
 * The closing quote belongs to the match, so `react` doesn't catch `react-native`.
 */
const imported = new RegExp(`from '(${Object.keys(packages).join('|')})'`, 'g')

/** Gives the page the app's own modules, one by one, as it asks for them. */
const serveSources = (page) =>
  page.route('**/sources/**', (route) => {
    const path = new URL(route.request().url()).pathname.replace('/sources/', '')
    // The name needs an extension: a folder such as `src/expressions/language` may exist too, but
    // can't be read as a file. It falls through to a module that re-exports its index.
    const file = [path, `${path}.ts`].find((name) => /\.\w+$/.test(name) && existsSync(name))
    const code = file
      ? readFileSync(file, 'utf8')
          .replaceAll("from '@/", "from '/sources/src/")
          .replaceAll(imported, (_, name) => `from '${packages[name]}'`)
      : `export * from '/sources/${path}/index'`
    const body = file?.endsWith('.ts') ? stripTypeScriptTypes(code) : code
    return route.fulfill({ contentType: 'text/javascript; charset=utf-8', body })
  })

/** A handler of ten statements in a row group of twenty rows, once it is compiled. */
export const measure = async (page) => {
  await serveSources(page)
  const tries = await page.evaluate(async (text) => {
    const load = (path) => import(`/sources/src/${path}`)
    const { compileScript, inRun } = await load('expressions/interpreter')
    const { convert } = await load('expressions/language')
    const { ScriptForm } = await load('expressions/runs/scriptForm')
    const { ScriptRun } = await load('expressions/runs/scriptRun')
    const { globValue } = await load('core/globValue')
    const { identityOf } = await load('core/values')
    const rows = Array.from({ length: 20 }, (_, index) => [index, { qty: index, price: 100 }])
    const config = {}
    Object.assign(globValue, { mainConfig: config, expression: {}, data: { items: Object.fromEntries(rows) } })
    const run = (place) => new ScriptRun({ form: new ScriptForm(config), library: {} }, place)
    // This run leaves the handler at `globValue.expression.items.qtyfunction`, where the timed
    // loop finds it.
    inRun(run(), compileScript(convert(text, { prefix: 'globValue.data.' })))
    const times = []
    for (let round = 0; round < 15; round++) {
      const start = performance.now()
      for (const [, row] of rows) {
        await inRun(run({ group: 'items', row: identityOf(row) }), globValue.expression.items.qtyfunction)
      }
      // The mean for one call, as a single one is very short for the clock.
      times.push((performance.now() - start) / rows.length)
    }
    // Proves that the handlers really ran. Amounts of 0 to 1,900 add up to 19,000; the nine above
    // 1,000 lose 5% of 13,500, which is 675. That leaves 18,325, and with the rounded 1,833 on top
    // 20,158.
    if (globValue.data.note !== 'Нийт: 20158.00') throw new Error(`The handler made "${globValue.data.note}"`)
    return times
  }, handler)
  return { handler: median(tries) }
}
