// When a connection breaks that has served before, browsers send the request again by themselves, and nothing keeps them
// from it. What can be done: see to it that it is rare, and find out when it has happened.

/** Milliseconds. Who needs a new connection asks for it at once; one that comes later is a second one. */
const late = 100
/** How long the browser's notes on a request can take to come, after the answer. */
const patience = 200
let count = 0

/** Whether the connection that the answer came through was made long after the request had begun. */
const connectedLate = (address: string) =>
  new Promise<boolean>((resolve) => {
    const observer = new PerformanceObserver((list) => {
      const [notes] = list.getEntriesByName(address) as PerformanceResourceTiming[]
      if (!notes) return
      observer.disconnect()
      resolve(notes.domainLookupStart - notes.fetchStart > late)
    })
    observer.observe({ type: 'resource' })
  })

const answers = new WeakMap<Response, Promise<boolean>>()

export const sendOnce = async (address: string, init: RequestInit): Promise<Response> => {
  // The server does not get the fragment. By it, this request is told from others to the same address.
  const own = new URL(`${address}#${++count}`, location.href)
  // A request without cookies does not share the connection of those before it, unless they follow each other closely.
  const answer = await fetch(own, { ...init, credentials: 'omit' })
  // Of requests to other addresses than the page's, browsers tell no times.
  if (own.origin === location.origin) answers.set(answer, connectedLate(own.href))
  return answer
}

export const wasSentAgain = (answer: Response): Promise<boolean> =>
  Promise.race([
    answers.get(answer) ?? Promise.resolve(false),
    new Promise<boolean>((resolve) => setTimeout(resolve, patience, false)),
  ])
