/** Puts lines before a place that the template has to have. */
export const insertBefore = (contents: string, place: string, lines: string) => {
  if (contents.includes(lines)) return contents
  if (!contents.includes(place)) throw new Error(`The native project has changed: it has no place for\n${lines}`)
  return contents.replace(place, lines + place)
}

/** Where the app has been set up on an iPhone, and the system is about to be told so. */
export const launched = `    return super.application(application, didFinishLaunchingWithOptions: launchOptions)
  }
`
