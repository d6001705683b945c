/** Recordings, videos, pictures, banners and small cards. */
export const mediaForms = () => ({})
