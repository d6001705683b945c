import { createContext, type ReactNode, useContext } from 'react'
import { StyleSheet, type TextStyle } from 'react-native'
import { legible } from './look'

/** The colour under texts and icons where it is not the one that theirs were chosen for, such as a row's own. */
export const Ground = createContext<string | undefined>(undefined)

/** What lies on such a ground with a colour of its own under its texts: the body of a button, a box. */
export const OnItsOwn = ({ children }: { children: ReactNode }) => (
  <Ground.Provider value={undefined}>{children}</Ground.Provider>
)

/** The colour in which that look can be read where it stands; nothing if it can be as it is. */
export const useInk = (...look: unknown[]): TextStyle | undefined => {
  const ground = useContext(Ground)
  if (!ground) return undefined
  const color = StyleSheet.flatten(look as TextStyle[])?.color
  const ink = typeof color === 'string' ? legible(color, ground) : undefined
  return ink === color ? undefined : { color: ink }
}
