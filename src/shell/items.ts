import { ACTION_TYPE_ID } from '@/core/actionTypes'
import type { MenuItem } from '@/core/types'
import { asList } from '@/core/values'

// What a menu record is. Ids arrive as texts or numbers.

export const isPage = ({ actionmetatypeid }: MenuItem) => String(actionmetatypeid) === ACTION_TYPE_ID.PAGE
/** It opens nothing of its own. */
export const isFolder = ({ actionmetadataid, actionmetatypeid }: MenuItem) => !actionmetadataid && !actionmetatypeid
export const hasChildren = ({ child }: MenuItem) => asList(child).length > 0
/** What its screen is known by: a menu that shows its children has only its own id. */
export const screenId = ({ actionmetadataid, metadataid }: MenuItem) => actionmetadataid || metadataid
