/** Pages about a person or a thing, under a picture or a band. */
export const profilePages = () => ({})
