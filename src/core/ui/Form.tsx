import { type ReactNode, useRef } from 'react'

interface Props {
  /** What Enter in a field and the form's button do. */
  onSubmit: () => void
  children: (submit: () => void) => ReactNode
}

/** Fields that are sent together. A browser's password manager knows them by this. */
export const Form = ({ onSubmit, children }: Props) => {
  const latest = useRef(onSubmit)
  latest.current = onSubmit
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // The last letters can come together with Enter: they are drawn first. So can a second press, which is not to send again.
  return children(() => {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => latest.current())
  })
}
