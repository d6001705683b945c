import { Keyboard } from 'react-native'
import { type FieldPlace, fieldTestID, focusField, isShown, readField } from '@/controls/field'
import { CustomAlert } from '@/core/dialogs'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import type { FieldMeta } from '@/core/types'
import { isInTextBox } from '@/core/ui'
import { asList, isBlank, isOn, lower } from '@/core/values'
import { isRefilled, leadsTo } from '@/expressions'
import { focusNext, focusNextRow } from '@/platform/focus'
import { awaitBox, holdTyping } from '@/platform/typeAhead'
import type { Work } from '../running'
import { type FormSession, formOf } from '../session'

/** Where there are keys the next Enter saves; else the keyboard goes. */
const toSaveButton = () => {
  if (!focusNext('[data-testid$="savebutton_sys"]')) Keyboard.dismiss()
}

/** Behind the last box of a form there can be lists with boxes of their own. */
const toLists = () => {
  if (!focusNextRow()) toSaveButton()
}

/** Enter has led on by the time that a script empties the box and says why: behind its message the user writes another text there. */
const returnToWrong = async (place: FieldPlace, field: FieldMeta) => {
  if (isBlank(readField(place, field))) return
  const form = formOf(place.config())
  await form.work.ended()
  if (!isBlank(readField(place, field)) || !CustomAlert.isBusy()) return
  await CustomAlert.seen()
  if (form.isOpen) focusField(fieldTestID(place, field))
}

/** The field's script leads on to a box. Scripts also ask for what is hidden or chosen: then the next text is for the same field. */
const leadsOn = (place: FieldPlace, path: string) => {
  const wanted = leadsTo(place.config(), path)
  const isBox = (field: FieldMeta) => isOn(field.isshow) && isBlank(field.lookuptype) && isShown(place, field)
  return asList<FieldMeta>(place.config().attrLink).some(
    (field) => wanted.includes(lower(field.paramrealpath)) && isBox(field),
  )
}

/**
 * A script whose answer takes too long loses its turn, and leads on all the same once that comes. One that asks something loses it,
 * too: behind "no" its user puts the number right.
 */
const changeEnded = async (form: FormSession, isOwn: (work: Work) => boolean) => {
  await form.inTurn(async () => {})
  if (!CustomAlert.isBusy()) await form.work.ended(isOwn)
}

/**
 * The place, with a keyboard whose "next" leads from one text box to the following, and after the last one to what `finish` does.
 */
export const withNext = (
  place: FieldPlace,
  fields: FieldMeta[],
  finish: () => void = toLists,
  toRowBelow = () => false,
): FieldPlace => {
  const canEnter = (field: FieldMeta) => isShown(place, field) && focusField(fieldTestID(place, field))
  const enterNext = (field: FieldMeta) => {
    const at = fields.findIndex(({ paramrealpath }) => paramrealpath === field.paramrealpath)
    return fields.slice(at + 1).some(canEnter) || toRowBelow()
  }
  // A row's place tells each time which number the row has.
  return Object.assign(Object.create(place), {
    enterNext,
    next: (field: FieldMeta) => {
      const [config, path] = [place.config(), String(field.parampath)]
      if (isRefilled(config, path)) {
        // A scanner does not wait for the answer about the code before, nor for that about its number.
        const [form, ticket] = [formOf(config), screenTicket()]
        const isOwn = ({ change }: Work) => change?.field.parampath === path
        // Behind a number that has not changed no script leads on.
        if (leadsOn(place, path) && form.work.now.some(isOwn))
          void holdTyping(
            () => changeEnded(form, isOwn),
            () => isCurrentTicket(ticket),
          )
        return false
      }
      if (!enterNext(field)) finish()
      void returnToWrong(place, field)
      return true
    },
  })
}

/** The same for a row among others: after its last box comes the first of the rows below that have one. */
export const withNextRow = (
  place: FieldPlace,
  fields: FieldMeta[],
  below: () => FieldPlace[],
  scriptsEnded: () => Promise<void>,
): FieldPlace => {
  const toRowBelow = () => below().some((row) => fields.some((field) => focusField(fieldTestID(row, field))))
  const finish = () => {
    toSaveButton()
    // What was typed last may call for a new row. A message about that comes first.
    void awaitBox(
      () => scriptsEnded().then(CustomAlert.seen),
      () => !isInTextBox() && toRowBelow(),
    )
  }
  return withNext(place, fields, finish, toRowBelow)
}
