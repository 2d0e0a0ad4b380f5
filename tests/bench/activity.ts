import { longestFrame, type Piece } from '#tests/openBench.ts'

/** Scrolls through a task with 1,000 entries in its activity, back to the first. */
const measureActivity: Piece = async ({ visit, settle, count, report }) => {
  const page = await visit('/TaskPermalink?task_id=task-20')
  const feed = page.getByRole('log', { name: 'Activity' })
  await feed.getByText(`Comment ${count(500)}`).hover()
  await settle(page)
  const first = page.locator('[data-task-activity-comment-id=comment-1]') // a search for its text would take longest of all
  const scrolls = await longestFrame(page, async () => {
    const scroll = async (distance: number) => {
      await page.mouse.wheel(0, distance)
      await page.waitForTimeout(16)
    }
    while (!(await first.count())) await scroll(-600)
    for (let step = 0; step < count(100); step++) await scroll(step % 50 < 25 ? 900 : -900)
  })
  report('longest frame while scrolling', scrolls, 'ms', { atMost: 33 })
}
export default measureActivity
