import { LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { AppStore, setExpression, setMainData, setModalData } from '@/core/store'

const copy = <Value>(value: Value): Value =>
  Array.isArray(value) ? ([...value] as Value) : value && typeof value === 'object' ? { ...value } : value

/** Draws what scripts have changed in the open form: screens notice new records, not changes in old ones. */
export const publishForm = () => {
  AppStore.dispatch(setExpression(copy(globValue.expression ?? {})))
  AppStore.dispatch(setMainData(globValue.screenKey, copy(globValue.data)))
  if (globValue.modalData) AppStore.dispatch(setModalData(copy(globValue.modalData)))
}

const patience = 1000
let shown = 0

/** Shows the loader while work takes longer than a moment. Several may run at once: the last one takes it away. */
export const withLoader = async <Result>(work: Promise<Result>): Promise<Result> => {
  let isShown = false
  const timer = setTimeout(() => {
    isShown = true
    shown++
    LoaderModal.show()
  }, patience)
  try {
    return await work
  } finally {
    clearTimeout(timer)
    if (isShown && --shown === 0) LoaderModal.hide()
  }
}
