/**
 * Marks a function whose answer comes later, and which scripts always need: they wait for it without saying so. Of others,
 * such as `runexp`, a text says `await` itself where it needs the answer.
 */
export const waits = <Work extends (...args: any[]) => unknown>(work: Work) => Object.assign(work, { waits: true })
