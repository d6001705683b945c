import { CustomAlert } from './CustomAlert'

/** Asks before it goes on, when there is a question. */
export const askFirst = (message: string | undefined, go: () => void) => {
  if (!message) {
    go()
    return
  }
  CustomAlert.show({
    type: 'dialog',
    messageTitle: 'Анхааруулга',
    message,
    handler: () => {
      CustomAlert.hide()
      go()
    },
  })
}
