import type { Page } from 'playwright-core'

/** When a page could be used, what it had loaded until then, and how much followed by itself within `rest` ms. */
export async function measureLoad(page: Page, path: string, { latency = 0, rest = 0 } = {}) {
  await page.addInitScript(() => performance.setResourceTimingBufferSize(5000))
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Network.enable')
  const connection = { offline: false, latency, downloadThroughput: -1, uploadThroughput: -1 }
  await devTools.send('Network.emulateNetworkConditions', connection)
  await page.goto(path)
  await page.waitForFunction(() => performance.getEntriesByName('ririda-shown').length)
  await page.waitForTimeout(rest)
  return page.evaluate(() => {
    const shown = performance.getEntriesByName('ririda-shown')[0]!.startTime
    const all = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    const files = all.filter(({ name, responseEnd }) => /\/assets\/.*\.(js|css)$/.test(name) && responseEnd <= shown)
    // In kB as the browser receives them, the largest first.
    const scripts = files
      .filter(({ name }) => name.endsWith('.js'))
      .map(({ name, encodedBodySize }) => [new URL(name).pathname, encodedBodySize / 1000] as const)
      .sort(([, one], [, other]) => other - one)
    const size = scripts.reduce((sum, [, size]) => sum + size, 0)
    return { shown, files: files.length, scripts, size, requests: all.length + 1 }
  })
}
