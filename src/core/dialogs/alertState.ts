import type { ReactNode } from 'react'
import { appDialog } from './appDialog'

/** What the one message and question dialog shows. */
export interface AlertContent {
  id: number
  body: ReactNode
  role: 'dialog' | 'alertdialog'
  label?: string
}
export const alertState = appDialog<AlertContent>()
export const hideAlert = () => alertState.close()
