import { useEffect, useRef } from 'react'
import * as ResponderSystem from 'react-native-web/dist/modules/useResponderEvents/ResponderSystem'

/** A view without any of these is never asked whether a touch is meant for it. */
const questions = ['Start', 'Move', 'Scroll', 'SelectionChange'].flatMap((what) => [
  `on${what}ShouldSetResponder`,
  `on${what}ShouldSetResponderCapture`,
])
let count = 0

/** Gives an element its part in the touches. Costs nothing where it wants none. */
export default function useResponderEvents(host, config) {
  const latest = useRef(undefined)
  const takesPart = !!config && questions.some((question) => config[question])
  if (takesPart) latest.current = Object.assign(latest.current ?? {}, config)
  useEffect(() => {
    if (!takesPart) return
    const id = ++count
    ResponderSystem.attachListeners()
    ResponderSystem.addNode(id, host.current, latest.current)
    return () => ResponderSystem.removeNode(id)
  }, [host, takesPart])
}
