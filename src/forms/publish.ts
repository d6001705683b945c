import { followers } from '@/core/followed'
import { onFormPublished } from '@/core/formValues'
import { AppStore, setMainData, setModalData } from '@/core/store'
import { followRowState } from '@/expressions'
import { tidyRows } from './rowGroup'
import { followBasket } from './rows/followBasket'
import type { FormSession } from './session'

/** Shows what was written into the form's record: screens notice new records, not changes in old ones. */
export const publishData = (form: FormSession) => {
  const { config, values, now } = form
  tidyRows(config, now.data)
  followRowState(config, now.data, now.expression)
  followBasket(form)
  if (!values.isScreen) return values.publish()
  const { data } = now
  AppStore.dispatch(setMainData('', Array.isArray(data) ? [...data] : { ...data }))
}

/** Puts the record of the row editor in place, or publishes a copy of the one that is there. */
export const publishEditedRow = ({ values, now }: FormSession, data = now.modalData) => {
  if (values.isScreen) AppStore.dispatch(setModalData(data && { ...data }))
  else {
    now.modalData = data
    values.publish()
  }
}

const published = followers()
let isComing = false

// One run publishes up to three records: the fields look once.
const look = () => {
  if (isComing) return
  isComing = true
  queueMicrotask(() => {
    isComing = false
    published.tell()
  })
}
AppStore.subscribe(look)
onFormPublished(look)

export const onPublished = published.subscribe
