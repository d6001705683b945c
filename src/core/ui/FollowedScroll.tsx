import { createContext, type Ref, useContext, useState } from 'react'
import { ScrollView, type ScrollViewInstance, type ScrollViewProps } from 'react-native'
import { followers } from '../followed'

const ScrollContext = createContext<ReturnType<typeof followers>['subscribe'] | undefined>(undefined)

/** For what is drawn only when the user comes near: hears that it may have moved. Nothing where no page tells. */
export const useScrolled = () => useContext(ScrollContext)

/** A page that tells what stands in it whenever that may have moved. */
export const FollowedScroll = ({
  ref,
  onScroll,
  onContentSizeChange,
  ...props
}: ScrollViewProps & { ref?: Ref<ScrollViewInstance> }) => {
  const [{ subscribe, tell }] = useState(followers)
  return (
    <ScrollContext.Provider value={subscribe}>
      <ScrollView
        ref={ref}
        scrollEventThrottle={64}
        onScroll={(event) => {
          onScroll?.(event)
          tell()
        }}
        onContentSizeChange={(width, height) => {
          onContentSizeChange?.(width, height)
          tell()
        }}
        {...props}
      />
    </ScrollContext.Provider>
  )
}
