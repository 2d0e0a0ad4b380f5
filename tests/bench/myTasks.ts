import type { Piece } from '#tests/openBench.ts'

/** Goes through the tabs of somebody's own tasks, in a workspace of 200,000. */
const measureMyTasks: Piece = async ({ visit, settle, report }) => {
  const page = await visit('/Inbox')
  await settle(page)
  for (const tab of ['today-overdue', 'workspace']) {
    const { opens, answered } = await page.evaluate(async tab => {
      const start = performance.now()
      history.pushState({}, '', `/MyTasks?tab=${tab}`)
      dispatchEvent(new PopStateEvent('popstate', { state: {} }))
      while (!document.querySelector(`[aria-selected=true][id$="tab-${tab}"]`)) await new Promise(requestAnimationFrame)
      while (!document.querySelector('.row-table-title')) await new Promise(requestAnimationFrame)
      const shown = performance.now()
      await new Promise(resolve => setTimeout(resolve, 1000)) // the browser tells of requests a little later
      const answers = (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name }) => name.endsWith('/entities/Task/filter'))
        .map(({ responseEnd }) => responseEnd)
        .filter(end => end > start && end <= shown)
      return { opens: shown - start, answered: Math.max(start, ...answers) - start }
    }, tab)
    report(`the tab ${tab} of one's own tasks opens`, opens, 'ms')
    report("… after the server's answer", opens - answered, 'ms', { atMost: 150 })
  }
}
export default measureMyTasks
