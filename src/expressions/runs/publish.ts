import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { formValues } from '@/core/formValues'
import { formHost } from '@/core/hosts'
import { AppStore, setExpression, setMainData, setModalData } from '@/core/store'
import type { Turn } from '@/core/turns'
import type { ScreenConfig } from '@/core/types'
import { isInSheet, isInTextBox } from '@/core/ui'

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

let shown = 0

/**
 * Shows the loader while a turn takes longer than a moment; not when its script waits for somebody, who could do nothing then.
 * Several may run at once: the last one takes it away.
 */
export const withLoader = async <Result>(
  turn: Turn | undefined,
  work: Promise<Result>,
  moment = 1000,
): Promise<Result> => {
  let isShown = false
  const set = (wanted: boolean) => {
    if (wanted === isShown) return
    isShown = wanted
    shown += wanted ? 1 : -1
    if (wanted) LoaderModal.show()
    else if (!shown) LoaderModal.hide()
  }
  const look = () => {
    // What the user is asked meanwhile, such as whether to leave, is not taken away, nor are the keys that they type on,
    // nor the choice or signature that they are about to give.
    set(!!turn?.isNow && (isShown || !(CustomAlert.isOpen() || isInTextBox() || isInSheet())))
    timer = setTimeout(look, 250)
  }
  let timer = setTimeout(look, moment)
  try {
    return await work
  } finally {
    clearTimeout(timer)
    set(false)
  }
}
