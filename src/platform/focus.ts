// On phones the focus is the system's own affair.

/** Whether keys have led to where it is, and no press. Without them nobody comes to what cannot be typed in. */
export const isLedByKeys = () => true
/** Where the focus stands, to be found again when the screen is drawn anew. */
export const focusedPlace = (): string | undefined => undefined
export const returnFocus = (_place: string | undefined): void => {}
export const keepFocus = (): void => {}
export const focusNext = (_wanted: string): boolean => false
export const focusNextRow = (): boolean => false
export const startFocus = (_place?: string): void => {}
export const isBackFromWindow = () => false
export const borrowFocus = (): (() => void) => () => {}
export const setReachable = (_element: unknown, _isReachable: boolean): void => {}
export const takeFocus = (element: { focus(): void } | null): void => element?.focus()
