/** On a phone the app itself rests, and tells when it is taken up again. */
export const onFirstHand = (_back: () => void) => () => {}
