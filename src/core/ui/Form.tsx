import type { ReactNode } from 'react'

interface Props {
  /** What Enter in a field and the form's button do. */
  onSubmit: () => void
  children: (submit: () => void) => ReactNode
}

/** Fields that are sent together. A browser's password manager knows them by this. */
export const Form = ({ onSubmit, children }: Props) => children(onSubmit)
