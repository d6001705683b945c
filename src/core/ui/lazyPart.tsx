import { type ComponentType, lazy, Suspense, useState } from 'react'
import { Guard } from './Guard'
import { Spinner } from './Spinner'
import { FailureBar } from './states'

/** A large part that is loaded when it is first shown, and again when the user asks after that has failed. */
export const lazyPart = <Props extends object>(load: () => Promise<{ default: ComponentType<Props> }>) => {
  let Part = lazy(load) as ComponentType<Props>
  return (props: Props) => {
    // The guard holds what was drawn with the part that has failed.
    const [, redraw] = useState({})
    return (
      <Guard
        instead={(again) => (
          <FailureBar
            onRetry={() => {
              Part = lazy(load) as ComponentType<Props>
              redraw({})
              again()
            }}
          />
        )}
      >
        <Suspense fallback={<Spinner style={{ flexGrow: 1 }} />}>
          <Part {...props} />
        </Suspense>
      </Guard>
    )
  }
}
