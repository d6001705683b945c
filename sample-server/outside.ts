import { tile } from './pictures/tiles.ts'

interface Answer {
  type: string
  text: string
}

const json = (value: unknown): Answer => ({ type: 'application/json; charset=utf-8', text: JSON.stringify(value) })

/** Stands for the services on the internet that the app also asks: one for maps, one for the weather. */
export const answerOutside = (path: string): Answer | undefined => {
  if (path === '/v1/current.json') {
    const hour = new Date().getHours()
    const degrees = Math.round(10 * Math.sin(((hour - 9) * Math.PI) / 12)) - 8
    return json({ current: { temp_c: degrees, condition: { text: 'Sunny', icon: '' } } })
  }
  const text = tile(path)
  return text ? { type: 'image/svg+xml', text } : undefined
}
