import { setTimeout } from 'node:timers/promises'
import type { Locator, Page } from 'playwright-core'

type Point = [x: number, y: number]

/** Real touches, as a screen reports them: what the browser makes of them (scrolling, clicks) follows by itself. */
export const openFingers = async (page: Page) => {
  const session = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: Point[] = []) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y], id) => ({ x, y, id })) })
  const along = (from: Point, to: Point, part: number): Point => [
    from[0] + (to[0] - from[0]) * part,
    from[1] + (to[1] - from[1]) * part,
  ]
  /** Fingers go from one place to another together. `hold`: they rest there, so that nothing glides on. */
  const move = async (ways: [from: Point, to: Point][], { time = 250, hold = 0, lift = true, press = 0 } = {}) => {
    const steps = Math.max(4, Math.round(time / 16))
    // Fingers do not wait for the page to answer.
    const answers = [
      send(
        'touchStart',
        ways.map(([from]) => from),
      ),
    ]
    if (press) await setTimeout(press)
    for (let step = 1; step <= steps; step++) {
      await setTimeout(time / steps)
      answers.push(
        send(
          'touchMove',
          ways.map(([from, to]) => along(from, to, step / steps)),
        ),
      )
    }
    if (hold) await setTimeout(hold)
    if (lift) answers.push(send('touchEnd'))
    await Promise.all(answers)
  }
  const centre = async (what: Locator): Promise<Point> => {
    const box = (await what.boundingBox())!
    return [box.x + box.width / 2, box.y + box.height / 2]
  }
  return {
    send,
    move,
    centre,
    drag: (from: Point, to: Point, options?: Parameters<typeof move>[1]) =>
      move([[from, to]], { hold: 120, ...options }),
    flick: (from: Point, to: Point) => move([[from, to]], { time: 80 }),
    tap: async (at: Point, time = 40) => {
      await send('touchStart', [at])
      await setTimeout(time)
      await send('touchEnd')
    },
  }
}
export type Fingers = Awaited<ReturnType<typeof openFingers>>
