const two = (value: number) => String(Math.floor(value)).padStart(2, '0')

/** Milliseconds as minutes, seconds and hundredths. */
export const soundTime = (position: number) => {
  const whole = Math.max(0, Math.floor(position) || 0)
  return [whole / 60_000, (whole / 1000) % 60, (whole % 1000) / 10].map(two).join(':')
}

/** Seconds as minutes and seconds. */
export const minutesAndSeconds = (seconds: number) => {
  const whole = Math.max(0, Math.floor(seconds) || 0)
  return `${two(whole / 60)}:${two(whole % 60)}`
}

/** The seconds that a text such as "01:30" means; nothing for any other. */
export const secondsOf = (text: unknown): number | undefined => {
  const [, minutes, seconds] = /^\s*(\d+)\s*:\s*(\d+)/.exec(String(text ?? '')) ?? []
  return minutes === undefined ? undefined : Number(minutes) * 60 + Number(seconds)
}
