import { LoaderModal } from '@/core/dialogs'
import { formSlot } from '@/core/formValues'
import { formHost } from '@/core/hosts'
import { whenOpened } from '@/core/opening'
import { AppStore, setHeaderTitleAction } from '@/core/store'
import { addScreenTimer, isScreenTimer, stopScreenTimer } from '@/core/values'
import { functionText, isScriptFunction } from '../interpreter'
import { forgetTimer, runAfter, runLater } from '../runs/later'
import { Closed, perform } from '../runs/perform'
import type { ScriptRun } from '../runs/scriptRun'
import { drawable } from './messages'
import { numberedRow } from './rows'
import { waits } from './waits'

/** A function declared in the form, run every so often while its screen is shown. */
const clockOf = (run: ScriptRun, name: string, milliseconds: number) => {
  let timer: ReturnType<typeof setInterval>
  let isRunning = false
  const tick = async () => {
    // Its window was closed, or another form has taken its place.
    if (!run.form.values.isShown) return stopScreenTimer(timer)
    const declared = run.declared(name)
    if (isRunning || !declared) return
    isRunning = true
    const { ended } = await runLater(run.withoutTurn(), declared, run.form.values.turns.tick(true))
    isRunning = false
    if (ended === 'failed') stopScreenTimer(timer)
  }
  const start = () => {
    if (isScreenTimer(timer)) return
    timer = setInterval(tick, milliseconds)
    addScreenTimer(timer)
  }
  return { milliseconds, start, stop: () => stopScreenTimer(timer), isOn: () => isScreenTimer(timer) }
}
/** By the names of their functions. */
const clocks = formSlot(() => new Map<string, ReturnType<typeof clockOf>>())

/** Texts in converted spelling declare the shared record as the first parameter. */
export const callDeclared = (run: ScriptRun, declared: (...args: unknown[]) => unknown, ...args: unknown[]) =>
  /^(async\s*)?(function\s*)?\(globValue\b/.test(functionText(declared))
    ? declared(run.form.globValue, ...args)
    : declared(...args)

const save = (run: ScriptRun, print = false) => {
  const { form } = run
  if (!form.isOnScreen) return
  const isOver = form.beginSave()
  // The form may still be on its way: scripts with which it opens save it as well.
  whenOpened(() => {
    if (form.isOnScreen) void formHost.save({ print, config: form.config }).finally(isOver)
    else isOver()
  })
}

export const actions = {
  /** Leaves the form. What follows in the script does not run, wherever in it this is called. */
  close: (run: ScriptRun) => {
    if (run.mayLeave) run.form.values.leave()
    else run.form.leaveWhenSaved()
    if (!run.form.isOnScreen) run.form.config.backExpression = true
    const closed = new Closed()
    run.clock.stop(closed)
    throw closed
  },

  clickButton: (run: ScriptRun, ...kinds: unknown[]) => {
    if (kinds.includes('save')) save(run)
    else if (kinds.includes('saveAndPrint')) save(run, true)
  },
  saveButtonExpression: (run: ScriptRun) => save(run),

  setHeaderTitle: (run: ScriptRun, given: string) => {
    const title = drawable(given) as string
    if (!title) return
    // A form that still loads brings its title along.
    if (!run.form.values.isScreen) {
      run.form.config.title = title
      return
    }
    run.form.now.headerTitleExpressionSet = true
    AppStore.dispatch(setHeaderTitleAction(title))
  },

  /** Takes its turn after the running statements; the two runs share the form's data. */
  changeTrigger: (run: ScriptRun, given: string) => {
    const path = given.toLowerCase()
    const field = run.form.field(path)
    if (!field || !run.form.isOnScreen) return
    const row = numberedRow(run, path) ?? (run.ref && path.startsWith(`${run.ref.group}.`) ? run.row : undefined)
    // A loop can go one too far.
    if (path.includes('[') && !row) return
    const isOver = run.form.budget.expect()
    run.callFor(() => void formHost.changeField(field, row, run.form.config).finally(isOver))
  },

  getVelmorantMethodAction: (run: ScriptRun) => run.form.config.actiontype,

  setIntervalFunction: (run: ScriptRun, name: string, seconds: number | string) => {
    const milliseconds = Number(seconds) * 1000
    if (!name || !(milliseconds > 0)) return
    const begin = () => {
      if (!run.form.isOnScreen) return
      const all = clocks.of(run.form.config)
      const before = all.get(name)
      // Load texts run again with each new row: a clock goes no faster for that.
      if (before?.isOn() && before.milliseconds === milliseconds) return
      before?.stop()
      const clock = clockOf(run, name, milliseconds)
      all.set(name, clock)
      // Leaving the screen stops its timers; the way back to it starts them again.
      run.form.now.intervalExpression = () => {
        for (const { start } of all.values()) start()
      }
      clock.start()
    }
    runAfter(run, begin, 1000)
  },
  stopintervalfunction: (_run: ScriptRun, timer: ReturnType<typeof setInterval>) => stopScreenTimer(timer),

  setTimeout: (run: ScriptRun, work: (...args: unknown[]) => unknown, milliseconds?: number, ...args: unknown[]) => {
    if (typeof work !== 'function') throw new TypeError('setTimeout needs a function')
    const begin = () => {
      // A script that waits hands in a promise's own function, which changes nothing that could be shown.
      if (!isScriptFunction(work)) void perform(run.withoutTurn(), '', () => work(...args))
      else if (!run.form.values.isLeft) void runLater(run.forLater(), () => work(...args))
    }
    return runAfter(run, begin, milliseconds)
  },
  clearTimeout: (_run: ScriptRun, timer: ReturnType<typeof setTimeout>) => forgetTimer(timer),

  runExpressionLocalFunction: waits((run: ScriptRun, name: string, ...args: unknown[]) => {
    const declared = run.declared(name)
    if (!declared) throw new ReferenceError(`${name} is not declared`)
    return callDeclared(run, declared, ...args)
  }),

  hideLoaderModal: () => LoaderModal.hide(),
}
