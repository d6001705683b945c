type Keys = { key: string; ctrlKey?: boolean; metaKey?: boolean; altKey?: boolean }

/** The key writes something, and is no command. A blank presses buttons and moves the page, too. */
export const isText = ({ key, ctrlKey, metaKey, altKey }: Keys) =>
  key?.length === 1 && key !== ' ' && !ctrlKey && !metaKey && !altKey
