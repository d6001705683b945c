import { type ReactNode, useRef } from 'react'

interface Props {
  onSubmit: () => void
  children: (submit: () => void) => ReactNode
}

export const Form = ({ onSubmit, children }: Props) => {
  const form = useRef<HTMLFormElement>(null)
  return (
    <form
      ref={form}
      noValidate
      style={{ display: 'contents' }}
      onSubmit={(event) => {
        event.preventDefault()
        onSubmit()
      }}
    >
      {children(() => form.current?.requestSubmit())}
      {/* Without a submit button Enter would not send a form of several fields. */}
      <button type="submit" hidden tabIndex={-1} aria-hidden />
    </form>
  )
}
