import { longestFrame, type Piece } from '#tests/openBench.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** Opens a list of 10,000 tasks, changes a status, and scrolls on to its last row while somebody else changes tasks in it. */
const measureList: Piece = async ({ visit, settle, count, report }) => {
  const page = await visit('/Inbox')
  await settle(page)
  await page.evaluate(() => {
    const watch = { answered: 0, longestTask: 0 }
    Object.assign(window, { listWatch: watch })
    const isList = ({ name }: PerformanceEntry) => name.endsWith('/entities/Task/filter')
    new PerformanceObserver(entries => {
      const answer = entries.getEntries().find(isList) as PerformanceResourceTiming | undefined
      watch.answered ||= answer?.responseEnd ?? 0
    }).observe({ type: 'resource' })
    new PerformanceObserver(entries => {
      for (const { duration } of entries.getEntries()) watch.longestTask = Math.max(watch.longestTask, duration)
    }).observe({ type: 'longtask' })
  })
  const opens = await page.evaluate(async path => {
    history.pushState({}, '', path)
    dispatchEvent(new PopStateEvent('popstate', { state: {} }))
    while (!document.querySelector('.row-table-title')) await new Promise(requestAnimationFrame)
    const shown = performance.now()
    await new Promise(resolve => setTimeout(resolve, 500)) // the browser tells of requests a little later
    return shown - (window as never as { listWatch: { answered: number } }).listWatch.answered
  }, '/ListView?list_id=list-1')
  report("a list of 10,000 tasks shows after the server's answer", opens, 'ms')

  const status = page.locator('.row-table-row').first().getByRole('button', { name: 'Status' })
  await status.click()
  const done = page.getByRole('menuitemradio', { name: 'Done' })
  await done.waitFor()
  const changes = await done.evaluate(async option => {
    const start = performance.now()
    ;(option as HTMLElement).click()
    while (!document.querySelector('.row-group[aria-label=Done]')) await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
  report('… a changed status shows in the other section', changes, 'ms', { atMost: 50 })

  const palette = page.getByRole('combobox', { name: 'Search or jump to…' })
  await page.keyboard.press('Control+k') // it loads only now
  await palette.waitFor()
  await page.keyboard.press('Escape')
  await palette.waitFor({ state: 'detached' })
  const opensPalette = await page.evaluate(async () => {
    const start = performance.now()
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'k', code: 'KeyK', ctrlKey: true, bubbles: true }))
    while (!document.querySelector('.rd-palette')) await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
  report('… the command palette opens over it', opensPalette, 'ms', { atMost: 50 })
  const types = await longestFrame(page, () => palette.pressSequentially('customer', { delay: count(50) }))
  report('longest frame while somebody types there', types, 'ms', { atMost: 50 })
  await page.keyboard.press('Escape')

  let isScrolling = true
  async function disturb() {
    const headers = { authorization: 'Bearer bea', 'x-workspace-id': 'workspace' }
    for (let count = 1; isScrolling; count++) {
      const id = `task-${count * 20}`
      await page.request.post(`/api/tasks/${id}/edits`, { headers, data: taskEdit({ priority: 'high' }) })
      await page.waitForTimeout(50)
    }
  }
  const disturbing = disturb()
  await page.locator('.row-table-row').nth(5).hover()
  const scrolls = await longestFrame(page, async () => {
    for (let isEnd = false; !isEnd;) {
      await page.mouse.wheel(0, 3000)
      await page.waitForTimeout(30)
      isEnd = await page.evaluate(
        wanted => {
          const table = document.querySelector('.row-table')!
          const { height, bottom } = table.getBoundingClientRect()
          return height >= wanted && bottom <= innerHeight + 100
        },
        count(9000) * 36,
      )
    }
  })
  isScrolling = false
  await disturbing
  const longestTask = await page.evaluate(
    () => (window as never as { listWatch: { longestTask: number } }).listWatch.longestTask,
  )
  report('longest frame while scrolling, and others change tasks', scrolls, 'ms', { atMost: 33 })
  report('… longest task', longestTask, 'ms', { atMost: 50 })
}
export default measureList
