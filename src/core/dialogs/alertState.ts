import type { ReactNode } from 'react'
import { appDialog } from './appDialog'

/** What the one message and question dialog shows. */
export const alertState = appDialog<{ id: number; body: ReactNode; role: 'dialog' | 'alertdialog'; label?: string }>()
export const hideAlert = () => alertState.close()
