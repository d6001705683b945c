import { type AlertOptions, CustomAlert } from './CustomAlert'

const ask = (options: AlertOptions, go: () => unknown) =>
  CustomAlert.show({
    type: 'dialog',
    careful: true,
    ...options,
    handler: () => {
      CustomAlert.hide()
      return go()
    },
  })

/** Asks before the user leaves what is not saved, when there is a question. */
export const askFirst = (message: string | undefined, go: () => void) => {
  const answers = { no: 'stay', yes: 'leave' }
  if (message) ask({ messageTitle: 'warning', message, answers, advised: 'no' }, go)
  else go()
}

/** Asks before something is done to what has this name. */
export const askAbout = (name: string, message: string, go: () => unknown, answers?: AlertOptions['answers']) =>
  ask({ messageTitle: name || 'warning', message, answers }, go)

/** Asks before something is deleted, by its name. */
export const askDelete = (name: string, message: string, go: () => unknown) =>
  askAbout(name, message, go, { no: 'keep', yes: 'delete' })
