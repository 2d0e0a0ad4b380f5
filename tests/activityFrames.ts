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
  const first = feed.getByText('Comment 7', { exact: true })
  const scrolls = await longestFrame(page, async () => {
    while (!(await first.count())) await page.mouse.wheel(0, -600)
    for (let step = 0; step < 100; step++) await page.mouse.wheel(0, step % 50 < 25 ? 900 : -900)
  })
  await browser.close()
  return scrolls
}
