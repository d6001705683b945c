/** A finger presses what it has touched, wherever that has gone meanwhile. */
export const afterPress = (goOn: () => void): void => goOn()
