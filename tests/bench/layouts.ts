import type { Piece } from '#tests/openBench.ts'

/** What shows first in each of them. */
const layouts = {
  dashboard: '.simple-priority',
  timeline: '.simple-timeline .simple-task',
  activity: '.simple-activity .simple-task',
  workload: '.simple-workload .simple-task',
  map: ':is(.simple-map, .rd-app-empty-state)',
  doc: '.simple-doc .simple-task',
  form: '.simple-panel .simple-task',
  team: '.row-table-head',
  mindmap: '.simple-mind-map .simple-task',
  whiteboard: '.simple-whiteboard .simple-task',
}

/** Goes from one layout of a list of 10,000 tasks to the next. */
const measureLayouts: Piece = async ({ visit, settle, count, report }) => {
  const page = await visit('/ListView?list_id=list-1')
  await settle(page)
  for (const [key, first] of Object.entries(layouts)) {
    const { opens, answered } = await page.evaluate(
      async ([key, first, late]) => {
        const start = performance.now()
        history.pushState({}, '', `/ListView?list_id=list-1&view=${key}`)
        dispatchEvent(new PopStateEvent('popstate', { state: {} }))
        while (!document.querySelector(first)) await new Promise(requestAnimationFrame)
        const shown = performance.now()
        await new Promise(resolve => setTimeout(resolve, late)) // the browser tells of requests a little later
        const answers = (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
          .map(({ responseEnd }) => responseEnd)
          .filter(end => end > start && end <= shown)
        return { opens: shown - start, answered: Math.max(start, ...answers) - start }
      },
      [key, first, count(1000)] as const,
    )
    report(`a list of 10,000 tasks as ${key}`, opens, 'ms')
    report('… after the last answer', opens - answered, 'ms', { atMost: 150 })
  }
}
export default measureLayouts
