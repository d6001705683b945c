import { askFirst } from '@/core/dialogs'
import { giveUpForms, isHalfFilled } from '@/forms'
import { historyArr } from './history'
import { screenPhase, setScreenPhase } from './screenPhase'

/** What to ask before the user's own press leaves the open form; "all": the screens below it too. */
export const unsavedQuestion = (what?: 'all'): string | undefined =>
  (what || screenPhase() === 'shown') && isHalfFilled(what, historyArr.at(-1)?.forms) ? 'leaveUnsaved' : undefined

/** From the open screen to another menu. A form that is given up for it is no place to go back to. */
export const leaveForMenu = (go: () => void) => {
  const question = unsavedQuestion()
  askFirst(question, () => {
    if (question) {
      giveUpForms()
      setScreenPhase('nothing')
    }
    go()
  })
}

/** Where no way leads back from. */
export const leaveAll = (go: () => void) => askFirst(unsavedQuestion('all'), go)
