/*
 * Answers with the metadata of lists, KPI templates and forms. Each command finds its subject by
 * the id in the parameters, refuses when there is none, and translates the finished description
 * into the language of the call. The form command also serves forms inside workspaces, so a change
 * to it shows there too.
 */
import { inLanguage } from '../company/english.ts'
import { formMetadata } from '../metadata/form.ts'
import { kpiId } from '../metadata/ids.ts'
import { kpiMetadata } from '../metadata/kpi.ts'
import { listMetadata } from '../metadata/list.ts'
import { Refusal } from '../protocol/answers.ts'
import { type Commands, demand, mayOpen } from './call.ts'

export const metadataCommands: Commands = {
  META_DATA_MOBILE_004: {
    for: 'user',
    run: (call) => {
      const list = call.model.listsById.get(String(call.parameters.id))
      if (!list) throw new Refusal('Жагсаалтын тохиргоо олдсонгүй')
      if (!list.choices && call.parameters.ignorePermission !== '1') demand(call, list.area, 'sees', list.title)
      return {
        result: inLanguage(
          listMetadata(call.model, list, (target) => mayOpen(call, target)),
          call.language,
        ),
      }
    },
  },
  mobKpiTemplateGetDV_004: {
    for: 'user',
    run: ({ model, parameters, language }) => {
      // Templates lie in their areas by name, so all areas are flattened into pairs of name and
      // template, and the id made from each name is compared. The found pair is passed on as two
      // arguments.
      const templates = Object.values(model.areas).flatMap(({ kpis = {} }) => Object.entries(kpis))
      const found = templates.find(([name]) => kpiId(name) === String(parameters.id))
      if (!found) throw new Refusal('Тохиргоо олдсонгүй')
      return { result: inLanguage(kpiMetadata(model, ...found), language) }
    },
  },
  META_BUSINESS_PROCESS_LINK_BP_GET_004: {
    for: 'everybody',
    run: (call) => {
      const target = call.model.formsById.get(String(call.parameters.id))
      if (!target) throw new Refusal('Маягтын тохиргоо олдсонгүй')
      // One id stands for a form in one mode, so the mode that decides which right is needed comes
      // from the model, not from the client.
      const { form, mode } = target
      // A form that the server itself opens is described to the built-in session. Its records are not.
      if (call.session && !form.open) demand(call, form.area, mode === 'view' ? 'sees' : 'edits', form.title)
      return { result: inLanguage(formMetadata(call.model, form, mode), call.language) }
    },
  },
}
