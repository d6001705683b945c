import { useContext, useEffect } from 'react'
import { windowContext } from '@/core/ui'

/** A text below the field that says what is the matter with its value. */
interface ShownComplaint {
  id: string
  /** What is being typed is not in the record yet, but the field is no longer empty. */
  onTyped: (isTyped: boolean) => void
}

export const ComplaintContext = windowContext<ShownComplaint | undefined>(undefined)

/** Ties that text to the control, for who does not see it. */
export const useComplaint = (isTyped = false) => {
  const complaint = useContext(ComplaintContext)
  useEffect(() => complaint?.onTyped(isTyped), [complaint, isTyped])
  return complaint && !isTyped ? { 'aria-invalid': true, 'aria-describedby': complaint.id } : undefined
}
