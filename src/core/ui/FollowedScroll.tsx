import { createContext, type Ref, useContext, useImperativeHandle, useRef, useState } from 'react'
import { ScrollView, type ScrollViewInstance, type ScrollViewProps } from 'react-native'
import { followers } from '../followed'
import { keepFocusInSight } from './keepFocusInSight'

const ScrollContext = createContext<ReturnType<typeof followers>['subscribe'] | undefined>(undefined)

/** For what is drawn only when the user comes near: hears that it may have moved. Nothing where no page tells. */
export const useScrolled = () => useContext(ScrollContext)

/**
 * A page that tells what stands in it whenever that may have moved. With a phone's keyboard open, the first press already
 * counts there, and what is typed in stays in sight.
 */
export const FollowedScroll = ({
  ref,
  onScroll,
  onContentSizeChange,
  onLayout,
  ...props
}: ScrollViewProps & { ref?: Ref<ScrollViewInstance> }) => {
  const view = useRef<ScrollViewInstance>(null)
  useImperativeHandle(ref, () => view.current!)
  const [{ subscribe, tell }] = useState(followers)
  return (
    <ScrollContext.Provider value={subscribe}>
      <ScrollView
        ref={view}
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={64}
        onScroll={(event) => {
          onScroll?.(event)
          tell()
        }}
        onContentSizeChange={(width, height) => {
          onContentSizeChange?.(width, height)
          tell()
        }}
        onLayout={(event) => {
          onLayout?.(event)
          keepFocusInSight(view.current!)
        }}
        {...props}
      />
    </ScrollContext.Provider>
  )
}
