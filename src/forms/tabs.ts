import { AppStore, setCommentInputShow, updateFloatButton } from '@/core/store'
import type { FieldMeta } from '@/core/types'
import { asList } from '@/core/values'
import { checkDisabled, checkIsShow } from '@/expressions'
import type { FormSession } from './session'

/** The floating button follows the open tab. */
export const updateFloat = ({ now, values }: FormSession) => {
  if (values.isScreen) AppStore.dispatch(updateFloatButton(now.processSelectedTab))
  else values.publish()
}

export const selectTab = (form: FormSession, group: FieldMeta) => {
  form.now.processSelectedTab = group.tabIndex
  if (form.values.isScreen) AppStore.dispatch(setCommentInputShow(false))
  updateFloat(form)
}

/** No script has hidden or locked the group. */
export const isOpenTo = (form: FormSession, group: FieldMeta) => {
  const state = form.expression ?? {}
  return checkIsShow(group, state) && checkDisabled(group, state)
}

/** The group whose tab is open. */
export const selectedGroup = ({ config, now }: FormSession): FieldMeta | undefined =>
  asList<FieldMeta>(config.groupNames)[now.processSelectedTab]
