/** Headers of people, greetings and cards. */
export const profiles = () => ({})
