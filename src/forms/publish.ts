import { globValue } from '@/core/globValue'
import { AppStore, setMainData, setModalData } from '@/core/store'
import { tidyRows } from './rows/rowGroup'

/** Shows what was written into the open form's record: screens notice new records, not changes in old ones. */
export const publishData = () => {
  tidyRows(globValue.mainConfig, globValue.data)
  const { data } = globValue
  AppStore.dispatch(setMainData(globValue.screenKey, Array.isArray(data) ? [...data] : { ...data }))
}
export const publishEditedRow = () => {
  AppStore.dispatch(setModalData({ ...globValue.modalData }))
}

const listeners = new Set<() => void>()
let isComing = false

// One run publishes up to three records: the fields look once.
AppStore.subscribe(() => {
  if (isComing || !listeners.size) return
  isComing = true
  queueMicrotask(() => {
    isComing = false
    for (const changed of [...listeners]) changed()
  })
})

export const onPublished = (changed: () => void) => {
  listeners.add(changed)
  return () => {
    listeners.delete(changed)
  }
}
