import { Platform, type ViewProps } from 'react-native'

/** Members of a view that takes what is typed on a keyboard of keys. Keys that it does not take go where they went. */
export const keysTyped = (take: (key: string) => boolean): ViewProps =>
  Platform.OS === 'web'
    ? {
        onKeyDown: (event) => {
          const { key, ctrlKey, metaKey, altKey } = event.nativeEvent as unknown as KeyboardEvent
          // Enter and blank press the key that has the focus.
          const isButton = (event.target as unknown as Element).getAttribute?.('role') === 'button'
          if (ctrlKey || metaKey || altKey || (isButton && (key === 'Enter' || key === ' '))) return
          if (take(key)) event.preventDefault()
        },
      }
    : {}
