import { unstable_forceFrameRate } from 'scheduler'

/**
 * What is drawn while nobody waits for it, such as the rest of a long form, gives way to the user so many times a second. By
 * default it does so every 5 ms, which takes a slow device a fifth of its time.
 */
unstable_forceFrameRate(30)
