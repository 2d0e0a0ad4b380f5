import type { Page } from 'playwright-core'
import type { Piece } from '#tests/openBench.ts'

/** What the address calls them. */
const layouts = [
  'board',
  'table',
  'gantt',
  'dashboard',
  'timeline',
  'activity',
  'workload',
  'map',
  'doc',
  'team',
  'mindmap',
]

/** Goes to an address within the application. Answers how many ms after the last answer of the server the tasks show. */
const open = (page: Page, path: string) =>
  page.evaluate(async path => {
    const isAnswer = ({ name, responseEnd }: PerformanceResourceTiming) =>
      name.includes('/api/') && responseEnd <= shown
    const start = performance.now()
    history.pushState({}, '', path)
    dispatchEvent(new PopStateEvent('popstate', { state: {} }))
    await new Promise(requestAnimationFrame)
    while (!/\d/.test(document.querySelector('.task-table')?.textContent ?? ''))
      await new Promise(requestAnimationFrame)
    const shown = performance.now()
    await new Promise(resolve => setTimeout(resolve, 500)) // the browser tells of requests a little later
    const answers = (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).filter(isAnswer)
    return shown - Math.max(start, ...answers.map(({ responseEnd }) => responseEnd))
  }, path)

/** Opens a list of 10,000 tasks in each of its layouts, and a saved view of them. */
const measureLayouts: Piece = async ({ visit, settle, report }) => {
  const page = await visit('/Inbox')
  await settle(page)
  for (const layout of layouts) {
    const address = `/ListView?list_id=list-1&view=${layout}`
    await page.goto(address) // its code is there then, as after somebody has reached for it
    await page.locator('.task-table').first().waitFor()
    await settle(page)
    await page.evaluate(() => {
      history.pushState({}, '', '/Inbox')
      dispatchEvent(new PopStateEvent('popstate', { state: {} }))
    })
    await page.waitForTimeout(1000)
    report(`${layout}: 10,000 tasks show after the server's answer`, await open(page, address), 'ms', { atMost: 150 })
  }
}
export default measureLayouts
