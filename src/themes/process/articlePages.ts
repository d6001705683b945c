/** News, posts and records with tabs and comments. */
export const articlePages = () => ({})
