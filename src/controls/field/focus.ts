const boxes = new Map<string, () => void>()

/** A text box says how it takes the focus, under the test id of its field. */
export const onFocusAsked = (id: string, focus: () => void) => {
  boxes.set(id, focus)
  return () => {
    if (boxes.get(id) === focus) boxes.delete(id)
  }
}

/** False when no text box has that name. */
export const focusField = (id: string): boolean => {
  const focus = boxes.get(id)
  focus?.()
  return !!focus
}

/** Whether a text box has that name, and the user may write there. */
export const isTextBox = (id: string): boolean => boxes.has(id)
