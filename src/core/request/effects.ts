/** What the request layer reports to the app; it knows no screen itself. */
export interface RequestEffects {
  /** Shows one alert. Message and title are dictionary keys or texts. */
  reportError(message: string, title: string, type?: 'alert'): void
  /** Ends every loading sign. When a request was cancelled, `screen` is false: the next screen is loading already. */
  stopLoaders(screen: boolean): void
  /** The current session has ended on the server, which gives this reason. */
  sessionLost(text: string): void
}

// Requests can fail before there is anything to show it with.
export let effects: RequestEffects = { reportError() {}, stopLoaders() {}, sessionLost() {} }

export const installEffects = (installed: RequestEffects): void => {
  effects = installed
}
