import { setTimeout } from 'node:timers/promises'
import type { Locator, Page } from 'playwright-core'

type Point = [x: number, y: number]

/** Real touches, as a screen reports them: what the browser makes of them (scrolling, clicks) follows by itself. */
export const openFingers = async (page: Page) => {
  const session = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: Point[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y]) => ({ x, y })) })
  const move = async (from: Point, to: Point, time: number) => {
    const steps = Math.max(4, Math.round(time / 16))
    // Fingers do not wait for the page to answer.
    const answers = [send('touchStart', from)]
    for (let step = 1; step <= steps; step++) {
      await setTimeout(time / steps)
      const along = (axis: 0 | 1) => from[axis] + ((to[axis] - from[axis]) * step) / steps
      answers.push(send('touchMove', [along(0), along(1)]))
    }
    return answers
  }
  return {
    centre: async (what: Locator): Promise<Point> => {
      const box = (await what.boundingBox())!
      return [box.x + box.width / 2, box.y + box.height / 2]
    },
    /** The finger rests before it is lifted, so that nothing glides on. */
    drag: async (from: Point, to: Point) => {
      const answers = await move(from, to, 250)
      await setTimeout(120)
      await Promise.all([...answers, send('touchEnd')])
    },
    /** So quick, or on a phone so busy, that the whole movement is reported at once. */
    flick: async (from: Point, to: Point) => {
      await Promise.all([send('touchStart', from), send('touchMove', to), send('touchEnd')])
    },
    tap: async (at: Point) => {
      await send('touchStart', at)
      await setTimeout(40)
      await send('touchEnd')
    },
  }
}
export type Fingers = Awaited<ReturnType<typeof openFingers>>
