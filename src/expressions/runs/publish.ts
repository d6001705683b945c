import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { formValues } from '@/core/formValues'
import { formHost } from '@/core/hosts'
import { AppStore, setExpression, setMainData, setModalData } from '@/core/store'
import type { ScreenConfig } from '@/core/types'
import { isInTextBox } from '@/core/ui'

const copy = <Value>(value: Value): Value =>
  Array.isArray(value) ? ([...value] as Value) : value && typeof value === 'object' ? { ...value } : value

/** Draws what scripts have changed in a form: screens notice new records, not changes in old ones. */
export const publishForm = (config: ScreenConfig) => {
  formHost.completeRows(config)
  const values = formValues(config)
  if (!values.isScreen) return values.publish()
  const { expression, data, modalData } = values.now
  AppStore.dispatch(setExpression(copy(expression ?? {})))
  AppStore.dispatch(setMainData('', copy(data)))
  if (modalData) AppStore.dispatch(setModalData(copy(modalData)))
}

const patience = 1000
/** A script that waits for ever does not shut the user out. */
export const longestWait = 60_000
let shown = 0

/** Shows the loader while work takes longer than a moment. Several may run at once: the last one takes it away. */
export const withLoader = async <Result>(work: Promise<Result>): Promise<Result> => {
  let isShown = false
  const hide = () => {
    clearTimeout(timer)
    if (isShown && --shown === 0) LoaderModal.hide()
    isShown = false
  }
  const show = () => {
    // What the user is asked meanwhile, such as whether to leave, is not taken from him.
    if (CustomAlert.isOpen()) return
    // Nor are the keys that he types on.
    if (isInTextBox()) {
      timer = setTimeout(show, 250)
      return
    }
    isShown = true
    shown++
    LoaderModal.show()
    timer = setTimeout(hide, longestWait)
  }
  let timer = setTimeout(show, patience)
  try {
    return await work
  } finally {
    hide()
  }
}
