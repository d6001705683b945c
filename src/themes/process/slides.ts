/** Questions one after the other: slides, surveys and exams. */
export const slideForms = () => ({})
