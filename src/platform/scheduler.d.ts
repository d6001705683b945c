declare module 'scheduler' {
  export const unstable_forceFrameRate: (timesInASecond: number) => void
}
