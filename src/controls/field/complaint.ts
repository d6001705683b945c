import { createContext, useContext } from 'react'

/** The id of the text below the field that says what is the matter with its value. */
export const ComplaintContext = createContext<string | undefined>(undefined)

/** Ties that text to the control, for who does not see it. */
export const useComplaint = () => {
  const id = useContext(ComplaintContext)
  return id ? { 'aria-invalid': true, 'aria-describedby': id } : undefined
}
