import { openCalls } from '#tests/benchCalls.ts'
import { longestFrame, type Piece } from '#tests/openBench.ts'

/** By what people call them, with their type and id. */
const places = {
  'a list of 10,000 tasks': ['LIST', 'list-1'],
  'a workspace of 200,000': ['WORKSPACE', 'workspace'],
} as const

/** Opens saved views of many tasks, and scrolls through one. */
const measureViews: Piece = async ({ server, visit, settle, count, report }) => {
  const call = openCalls(server.address, 'ada')
  async function save(scope_type: string, scope_id: string) {
    const view = { workspace_id: 'workspace', scope_type, scope_id, type: 'LIST', name: 'Everything', config_json: {} }
    const { data } = JSON.parse(await call('POST', '/functions/createView', view)) as { data: { view: { id: string } } }
    return data.view.id
  }
  const page = await visit(`/ViewPage?view_id=${await save('LIST', 'list-2')}`) // so that the code is there
  await page.locator('.row-table-row').first().waitFor()
  await settle(page)
  for (const [name, [type, place]] of Object.entries(places)) {
    await page.evaluate(() => {
      history.pushState({}, '', '/Inbox')
      dispatchEvent(new PopStateEvent('popstate', { state: {} }))
    })
    await page.locator('.row-table-row').first().waitFor({ state: 'detached' })
    const { opens, answered } = await page.evaluate(
      async id => {
        const start = performance.now()
        history.pushState({}, '', `/ViewPage?view_id=${id}`)
        dispatchEvent(new PopStateEvent('popstate', { state: {} }))
        await new Promise(requestAnimationFrame)
        while (!document.querySelector('.row-table-title')) await new Promise(requestAnimationFrame)
        const shown = performance.now()
        await new Promise(resolve => setTimeout(resolve, 500)) // the browser tells of requests a little later
        const answers = (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
          .map(({ responseEnd }) => responseEnd)
          .filter(end => end > start && end <= shown)
        return { opens: shown - start, answered: Math.max(start, ...answers) - start }
      },
      await save(type, place),
    )
    report(`a saved view of ${name}`, opens, 'ms')
    report('… after the last answer', opens - answered, 'ms', { atMost: 150 })
    await page.locator('.row-table-row').nth(3).hover()
    const scroll = async () => {
      for (let turn = 0; turn < count(60); turn++) {
        await page.mouse.wheel(0, 3000)
        await page.waitForTimeout(30)
      }
    }
    report('… longest frame while scrolling, and more of them arrive', await longestFrame(page, scroll), 'ms', {
      atMost: 33,
    })
  }
}
export default measureViews
