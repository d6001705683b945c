/** Forms that only the gallery shows. */
export const galleryForms = () => ({})
