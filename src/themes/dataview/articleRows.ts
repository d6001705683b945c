/** Lists of products, people, posts and files, each with its picture. */
export const articleRows = () => ({})
