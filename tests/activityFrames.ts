import { launchBrowser, openPage } from '#tests/app.ts'
import { longestFrame } from '#tests/sidebarFrames.ts'

/** Scrolls through a task with 1,000 entries in its activity, back to the first. */
export async function measureActivity(address: string, task = 'task-20') {
  const browser = await launchBrowser()
  const page = await openPage(browser, address, { person: 'ada' })
  await page.goto(`/TaskPermalink?task_id=${task}`)
  const feed = page.getByRole('log', { name: 'Activity' })
  await feed.getByText('Comment 500').hover()
  await page.waitForTimeout(5000) // until the page has loaded what it will need next
  const first = page.locator('[data-task-activity-comment-id=comment-1]') // a search for its text would take longest of all
  const scrolls = await longestFrame(page, async () => {
    const scroll = async (distance: number) => {
      await page.mouse.wheel(0, distance)
      await page.waitForTimeout(16)
    }
    while (!(await first.count())) await scroll(-600)
    for (let step = 0; step < 100; step++) await scroll(step % 50 < 25 ? 900 : -900)
  })
  await browser.close()
  return scrolls
}
