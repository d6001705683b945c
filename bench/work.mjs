/** Tells how many milliseconds the page has worked since the last call: scripts alone, or with all that they call for. */
export const openMeter = async (page, what = 'TaskDuration') => {
  const devtools = await page.context().newCDPSession(page)
  // What other programs take meanwhile does not count.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  let before = 0
  return async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    const now = metrics.find(({ name }) => name === what).value * 1000
    const worked = now - before
    before = now
    return worked
  }
}
